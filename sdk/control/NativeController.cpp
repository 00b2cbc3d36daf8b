/*
 * Turns the gateway's reports into one event for the app, and decides whether a failed start is
 * tried again. OnError counts the retries, and OnAppStateChanged sets the count back when the app
 * gets the focus.
 */
#include "sdk/control/NativeController.h"

#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK {

using Core::AppState;

NativeController::NativeController(BleGateway& gateway, Core::AppStateTracker& appState)
    : gateway(gateway), appState(appState) {
    appState.AppStateChanged.Add(this, &NativeController::OnAppStateChanged);
}

void NativeController::Initialise() {
    // Subscribes before the start, so that a report raised during it is heard.
    gateway.Initialised.Add(this, &NativeController::OnInitialised);
    gateway.Deinitialised.Add(this, &NativeController::OnDeinitialised);
    gateway.Error.Add(this, &NativeController::OnError);
    gateway.Initialise();
}

void NativeController::Enable() {
    gateway.Enable();
    // Relies on the order of the enum: a gateway that is already starting or further on is not
    // started again.
    if (gateway.GetInterfaceState() < BleInterfaceState::Initialising) gateway.Initialise();
}

void NativeController::ChangeInterfaceState(NativeInterfaceState interfaceState) {
    Core::LogDebug("Native interface state changed.", {{"interfaceState", interfaceState}});
    InterfaceStateChanged.Raise(interfaceState);
}

void NativeController::OnError(BleErrorType error) {
    if (error == BleErrorType::PermissionDenied) ChangeInterfaceState(NativeInterfaceState::PermissionDenied);
    if (error != BleErrorType::BluetoothOff || appState.GetAppState() < AppState::Started ||
        gateway.GetInterfaceState() >= BleInterfaceState::Initialised || retryCount >= MaxBleInitialisationRetryCount) {
        return;
    }
    Core::LogDebug("Retrying BLE initialisation.",
                   {{"BleInitialisationRetryCounter", retryCount},
                    {"MaxBleInitialisationRetryCount", MaxBleInitialisationRetryCount}});
    // Counted before the start, so an error raised within it would meet the new count. With a
    // limit of 2, counts 0 and 1 retry and report Off; at 2 the error is passed over silently.
    ++retryCount;
    gateway.Initialise();
    ChangeInterfaceState(NativeInterfaceState::Off);
}

void NativeController::OnAppStateChanged(const Core::AppStateChange& change) {
    if (change.AppState == AppState::Focused) retryCount = 0;
}

}  // namespace Molarix::Mobile::SDK
