#pragma once

#include "engine/core/Event.h"
#include "sdk/ble/BleGateway.h"
#include "sdk/core/host/AppState.h"

namespace Molarix::Mobile::SDK {

// Starts the phone's Bluetooth for the app, and tells the app how it fares.
//
// Bluetooth that is off while the app is in front is started again, but only twice until the
// app comes to the front anew.
//
// When it goes off while somebody brushes, every brush is reported as lost. The session stays open
// and its clock stands still (OnlineSession::StopClock); nobody looks for brushes meanwhile. Once
// Bluetooth is back,
//  - SessionController connects the brush of a session in progress again, and its clock goes on;
//  - the facade looks for the brush of player 1's paused session, or for any brush if there is none;
//  - an update of a brush's firmware ends where it was, and goes on when the brush is connected.
class BluetoothController final : public Engine::Tracked {
public:
    static constexpr int MaxBleInitialisationRetryCount = 2;

    BluetoothController(BleGateway& gateway, Core::AppStateTracker& appState);

    // Initialised, Deinitialised or Off. Raised for every report, also for one that repeats the last.
    Engine::Event<BleInterfaceState> InterfaceStateChanged;
    Engine::Event<> PermissionDenied;

    void Initialise();
    void Enable();  // also switches the adapter on

private:
    void ChangeInterfaceState(BleInterfaceState interfaceState);
    void OnInitialised() { ChangeInterfaceState(BleInterfaceState::Initialised); }
    void OnDeinitialised() { ChangeInterfaceState(BleInterfaceState::Deinitialised); }
    void OnError(BleErrorType error);
    void OnAppStateChanged(const Core::AppStateChange& change);

    BleGateway& gateway;
    const Core::AppStateTracker& appState;
    int retryCount = 0;
};

}  // namespace Molarix::Mobile::SDK
