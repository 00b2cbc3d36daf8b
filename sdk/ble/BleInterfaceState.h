#pragma once

namespace Molarix::Mobile::SDK {

// Callers compare the numbers: from Initialised on, the interface can be used.
enum class BleInterfaceState {
    None,
    Off,
    Restarting,
    On,
    Deinitialised,
    Deinitialising,
    Initialising,
    Initialised,
    Scanning,
    Connecting,
};

}  // namespace Molarix::Mobile::SDK
