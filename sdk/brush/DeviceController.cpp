/*
 * Creates devices on request, keeps them in one map by handle and passes calls on to them. A call
 * looks its device up together with the lowest connection state it can work in, and does nothing
 * or returns a default value when the lookup fails. Control also comes from two kinds of events: a
 * device's connection error may start a reconnection, depending on where the app is, and a change
 * of the app state stops pending work, cuts links or restarts the Bluetooth interface.
 */
#include "sdk/brush/DeviceController.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "engine/core/Loop.h"
#include "engine/core/Waits.h"
#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK {

using namespace std::chrono_literals;

using Core::AppState;
using Core::ConnectionState;
using Core::DeviceHandle;
using Core::LogDebug;

namespace {

constexpr Engine::Duration DeinitialisedPause = 200ms;

}  // namespace

DeviceController::DeviceController(const BrushEnvironment& environment, Core::AppStateTracker& appState,
                                   Core::UserInfoProvider& users, const Engine::Settings& settings)
    : environment(environment), appState(appState), users(users), settings(settings) {
    appState.AppStateChanged.Add(this, &DeviceController::OnAppStateChanged);
}

DeviceHandle DeviceController::GetDevice(BleWish preferred) {
    if (!IsUsable(environment.Gateway.GetInterfaceState())) {
        LogDebug("Bluetooth interface not initialised.");
        return {};
    }
    if (!appState.IsActive()) return {};

    // The device gets IsTaken as a callback, so that its search can pass over an address another
    // device holds.
    auto created =
        std::make_unique<Device>(environment, [this](const std::string& address) { return IsTaken(address); });
    Device& device = *created;
    device.Connection.Prefer(std::move(preferred));
    LogDebug("Device created.", {{"DeviceHandle", device.Handle}});
    // Only the pointer moves, so the reference stays valid. The entry must be in the map before
    // DeviceRegistered is raised, because a listener may look the handle up at once.
    devices.emplace(device.Handle, std::move(created));
    device.ConnectionStateChanged.Add(this, &DeviceController::OnConnectionStateChanged);
    users.SetUserInfo(device.Handle, users.GetUserInfo());
    DeviceRegistered.Raise(device);
    return device.Handle;
}

// Takes the device out of the map first, so that Find and IsTaken no longer see it. Its listeners
// go next, outside ones included; otherwise an error during the disconnect could reach
// OnConnectionStateChanged and start a reconnection of a device being given up. An unknown handle
// does nothing.
void DeviceController::ReleaseHandle(const DeviceHandle& handle) {
    const auto found = devices.find(handle);
    if (found == devices.end()) return;
    std::unique_ptr<Device> released = std::move(found->second);
    devices.erase(found);
    released->ConnectionStateChanged.Clear();
    released->Connection.StopPendingTasks();
    if (released->GetConnectionState() > ConnectionState::Connecting) released->Connection.Disconnect();
    // The loop takes ownership instead of the device being destroyed here, since the call may come
    // out of one of its own events.
    Engine::Loop::Current().Retire(std::move(released));
}

std::vector<DeviceHandle> DeviceController::GetHandles() const {
    const auto handles = devices | std::views::keys;
    return {handles.begin(), handles.end()};
}

// States are compared by their order in the enum, so a new one must be placed where these
// comparisons still hold. A device in Connecting is found with the default minimum, but gives
// nullptr when Ready is asked for. The map keeps ownership, so do not hold the pointer beyond
// ReleaseHandle.
Device* DeviceController::Find(const DeviceHandle& handle, ConnectionState minimum) const {
    const auto found = devices.find(handle);
    if (found == devices.end() || found->second->GetConnectionState() < minimum) return nullptr;
    return found->second.get();
}

// Two who look for a brush at the same moment do not both get the strongest one.
bool DeviceController::IsTaken(const std::string& address) const {
    // An address counts from Connecting on, not just once the link stands, because the device has
    // made its choice by then.
    return std::ranges::any_of(devices, [&address](const auto& entry) {
        const BleConnection& connection = entry.second->Connection;
        return connection.GetState() >= ConnectionState::Connecting && connection.GetAddress() == address;
    });
}

void DeviceController::Discover(const DeviceHandle& handle) {
    Device* device = Find(handle);
    if (device == nullptr || !appState.IsActive() || device->GetConnectionState() > ConnectionState::Disconnected)
        return;
    LogDebug("Discovering device.", {{"DeviceHandle", handle}});
    device->Connection.Discover();
}

void DeviceController::Disconnect(const DeviceHandle& handle) {
    Device* device = Find(handle, ConnectionState::Connected);
    if (device == nullptr) return;
    LogDebug("Disconnecting device.", {{"DeviceHandle", handle}});
    device->Connection.Disconnect();
}

bool DeviceController::AutoReconnectInProgress(const DeviceHandle& handle) const {
    const Device* device = Find(handle);
    if (device == nullptr) return false;
    const FirmwareUpdateState update = device->Bootloader.Status.State;
    const ConnectionState state = device->GetConnectionState();
    // Success and Rebooting count in every connection state, as the link may be gone while the
    // brush restarts. WillConnectSoon covers the wait before the next attempt, when the state
    // alone would look as if the device had given up.
    return update == FirmwareUpdateState::Success || update == FirmwareUpdateState::Rebooting ||
           (state >= ConnectionState::Scanning && state < ConnectionState::Ready) ||
           (state == ConnectionState::Bootloader && update == FirmwareUpdateState::Updating) ||
           device->Connection.WillConnectSoon();
}

ConnectionState DeviceController::GetConnectionState(const DeviceHandle& handle) const {
    const Device* device = Find(handle);
    return device != nullptr ? device->GetConnectionState() : ConnectionState::None;
}

Core::DeviceInfo DeviceController::GetDeviceInfo(const DeviceHandle& handle) const {
    const Device* device = Find(handle, ConnectionState::Connected);
    return device != nullptr ? device->GetDeviceInfo() : Core::DeviceInfo();
}

Core::DeviceStatus DeviceController::GetStatus(const DeviceHandle& handle) const {
    const Device* device = Find(handle, ConnectionState::Ready);
    return device != nullptr ? device->GetStatus() : Core::DeviceStatus();
}

bool DeviceController::IsFeatureAvailable(const DeviceHandle& handle, Core::DeviceFeatures feature) const {
    const Device* device = Find(handle, ConnectionState::Ready);
    const Core::DeviceConfiguration* configuration = device != nullptr ? device->GetConfiguration() : nullptr;
    return configuration != nullptr && Has(configuration->DeviceFeatures, feature);
}

Core::MotorMode DeviceController::GetMotorMode(const DeviceHandle& handle) const {
    const Device* device = Find(handle, ConnectionState::Ready);
    return device != nullptr ? device->Peripherals.Motor.GetMode() : Core::MotorMode::None;
}

void DeviceController::SetMotorMode(const DeviceHandle& handle, Core::MotorMode mode) {
    Device* device = Find(handle, ConnectionState::Ready);
    if (device == nullptr) return;
    if (device->Peripherals.Motor.GetMode() == mode) return LogDebug("Motor already in desired mode.");
    LogDebug("Setting motor mode.", {{"DeviceHandle", handle}, {"mode", mode}});
    device->Com.SetMotorMode(mode);
}

void DeviceController::SetOfflineNotifications(const DeviceHandle& handle, Core::OfflineNotifications notifications) {
    Device* device = Find(handle, ConnectionState::Ready);
    if (device == nullptr) return;
    LogDebug("Setting offline notifications.", {{"DeviceHandle", handle}, {"notifications", notifications}});
    device->Com.SetOfflineNotifications(notifications);
}

void DeviceController::SetOfflineTargetDuration(const DeviceHandle& handle, int seconds) {
    if (Device* device = Find(handle, ConnectionState::Ready)) device->Com.SetOfflineTargetDuration(seconds);
}

void DeviceController::ActivateAirplaneMode(const DeviceHandle& handle) {
    Device* device = Find(handle, ConnectionState::Ready);
    if (device == nullptr) return;
    LogDebug("Activating airplane mode.", {{"DeviceHandle", handle}});
    device->Com.ActivateAirplaneMode();
}

void DeviceController::OnConnectionStateChanged(Device& device, ConnectionState state) {
    if (state != ConnectionState::ConnectionError) return;
    const AppState app = appState.GetAppState();
    // An error starts a new attempt only in these two app states, and only below the limit. In the
    // background the limit is forced instead, and in the remaining states, such as Quitting,
    // nothing happens.
    if (app == AppState::Focused || app == AppState::Started) {
        if (device.Connection.IsReconnectionLimitReached()) {
            return LogDebug("Connection error, reconnection limit reached.");
        }
        LogDebug("Connection error, reconnecting.");
        device.Connection.ConnectSoon();
    } else if (app == AppState::Defocused || app == AppState::DelayingDefocus || app == AppState::Paused) {
        device.Connection.ForceReconnectionLimit();
    }
}

void DeviceController::OnAppStateChanged(const Core::AppStateChange& change) {
    if (change.AppState == AppState::Focused) RestartBluetooth();
    // DelayingDefocus and Paused keep the links. Pending tasks are stopped before the links are
    // cut, so that no waiting reconnection brings one back.
    if (change.AppState != AppState::Defocused && change.AppState != AppState::Quitting) return;
    for (const auto& [handle, device] : devices) device->Connection.StopPendingTasks();
    environment.Gateway.DisconnectAll();
}

// Other apps may have left the phone's Bluetooth in a bad state. The app says whether it is
// ours to restart; it connects its brushes again itself.
void DeviceController::RestartBluetooth() {
    if (settings.Get("BluetoothRefocusAllowed", 0) == 0) return;
    // A quick second return to the app drops the restart still waiting from the first, so that two
    // do not run side by side.
    bluetoothRestart.Clear();
    if (IsUsable(environment.Gateway.GetInterfaceState())) {
        environment.Gateway.Deinitialise();
        for (const auto& [handle, device] : devices) device->Connection.ForceReconnectionLimit();
    }
    // Runs even if the interface was not usable and so was not deinitialised above. The scope is
    // the last member and is destroyed first, so the task does not outlive the environment it
    // uses.
    bluetoothRestart.Start(InitialiseAgain());
}

Engine::Task<> DeviceController::InitialiseAgain() {
    LogDebug("Waiting for BLE interface to deinitialise.");
    co_await Engine::Until(
        [this] { return environment.Gateway.GetInterfaceState() != BleInterfaceState::Deinitialising; });
    co_await Engine::Delay(DeinitialisedPause);
    environment.Gateway.Initialise();
}

}  // namespace Molarix::Mobile::SDK
