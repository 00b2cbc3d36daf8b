#pragma once

namespace Molarix::Mobile::SDK {

// How the phone's Bluetooth fares.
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

// Brushes may be sought and connected.
constexpr bool IsUsable(BleInterfaceState state) {
    return state >= BleInterfaceState::Initialised;
}

}  // namespace Molarix::Mobile::SDK
