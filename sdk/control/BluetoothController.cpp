/*
 * Passes the gateway's reports on to the app, and starts the gateway again when it reports that
 * Bluetooth is off. Initialise subscribes to these reports before it starts the gateway, so that
 * none of that start is missed. A counter limits the restarts until the app is focused again.
 */
#include "sdk/control/BluetoothController.h"

#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK {

using Core::AppState;

BluetoothController::BluetoothController(BleGateway& gateway, Core::AppStateTracker& appState)
    : gateway(gateway), appState(appState) {
    appState.AppStateChanged.Add(this, &BluetoothController::OnAppStateChanged);
}

void BluetoothController::Initialise() {
    gateway.Initialised.Add(this, &BluetoothController::OnInitialised);
    gateway.Deinitialised.Add(this, &BluetoothController::OnDeinitialised);
    gateway.Error.Add(this, &BluetoothController::OnError);
    gateway.Initialise();
}

void BluetoothController::Enable() {
    gateway.Enable();
    const BleInterfaceState state = gateway.GetInterfaceState();
    // The state is read after the gateway's Enable, so that an interface which is already starting
    // by then isn't started a second time.
    if (!IsUsable(state) && state != BleInterfaceState::Initialising) gateway.Initialise();
}

void BluetoothController::ChangeInterfaceState(BleInterfaceState interfaceState) {
    Core::LogDebug("Native interface state changed.", {{"interfaceState", interfaceState}});
    InterfaceStateChanged.Raise(interfaceState);
}

void BluetoothController::OnError(BleErrorType error) {
    if (error == BleErrorType::PermissionDenied) PermissionDenied.Raise();
    if (error != BleErrorType::BluetoothOff || appState.GetAppState() < AppState::Started ||
        IsUsable(gateway.GetInterfaceState()) || retryCount >= MaxBleInitialisationRetryCount) {
        return;
    }
    Core::LogDebug("Retrying BLE initialisation.",
                   {{"BleInitialisationRetryCounter", retryCount},
                    {"MaxBleInitialisationRetryCount", MaxBleInitialisationRetryCount}});
    // Counted before the gateway starts, so that an error raised during that call meets the new
    // count. At a count of 2 a further error returns above, without another Off.
    ++retryCount;
    gateway.Initialise();
    ChangeInterfaceState(BleInterfaceState::Off);
}

void BluetoothController::OnAppStateChanged(const Core::AppStateChange& change) {
    if (change.AppState == AppState::Focused) retryCount = 0;
}

}  // namespace Molarix::Mobile::SDK
