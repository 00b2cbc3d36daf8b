#pragma once

#include "engine/core/Event.h"
#include "sdk/ble/BleGateway.h"
#include "sdk/core/host/AppState.h"

namespace Molarix::Mobile::SDK {

enum class NativeInterfaceState { Unknown, PermissionDenied, Off, On, Deinitialised, Initialised };

// Starts the phone's Bluetooth for the app, and tells the app how it fares.
//
// Bluetooth that is off while the app is in front is started again, but only twice until the
// app comes to the front anew.
class NativeController final : public Engine::Tracked {
public:
    static constexpr int MaxBleInitialisationRetryCount = 2;

    NativeController(BleGateway& gateway, Core::AppStateTracker& appState);

    // Raised for every report, also for one that repeats the last.
    Engine::Event<NativeInterfaceState> InterfaceStateChanged;

    void Initialise();
    void Enable();  // also switches the adapter on

private:
    void ChangeInterfaceState(NativeInterfaceState interfaceState);
    void OnInitialised() { ChangeInterfaceState(NativeInterfaceState::Initialised); }
    void OnDeinitialised() { ChangeInterfaceState(NativeInterfaceState::Deinitialised); }
    void OnError(BleErrorType error);
    void OnAppStateChanged(const Core::AppStateChange& change);

    BleGateway& gateway;
    const Core::AppStateTracker& appState;
    int retryCount = 0;
};

}  // namespace Molarix::Mobile::SDK
