#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/storage/Settings.h"
#include "sdk/brush/Device.h"
#include "sdk/core/host/AppState.h"
#include "sdk/core/host/UserInfoProvider.h"

namespace Molarix::Mobile::SDK {

// Knows all brushes of the run by their handles.
//
// What the app asks of a brush goes through here and needs a certain connection state; of a
// brush that is missing or not that far, it gets a neutral answer. The registry also keeps
// brushes connected: it reconnects after an error while the app is in front, and restarts
// Bluetooth when the app comes back.
class DeviceController final : public Engine::Tracked {
public:
    DeviceController(const BrushEnvironment& environment, Core::AppStateTracker& appState,
                     Core::UserInfoProvider& users, const Engine::Settings& settings);

    Engine::Event<Device&> DeviceRegistered;

    // A new brush, not yet sought; an empty handle while Bluetooth or the app is not ready.
    Core::DeviceHandle GetDevice(BleWish preferred = {});
    // Ends its link and its reconnecting, so that the next handle can find the brush.
    void ReleaseHandle(const Core::DeviceHandle& handle);

    std::vector<Core::DeviceHandle> GetHandles() const;

    void Discover(const Core::DeviceHandle& handle);
    void Disconnect(const Core::DeviceHandle& handle);
    // Whether the brush is on its way back by itself, or in an update.
    bool AutoReconnectInProgress(const Core::DeviceHandle& handle) const;
    Core::ConnectionState GetConnectionState(const Core::DeviceHandle& handle) const;

    Core::DeviceInfo GetDeviceInfo(const Core::DeviceHandle& handle) const;
    Core::DeviceStatus GetStatus(const Core::DeviceHandle& handle) const;
    bool IsFeatureAvailable(const Core::DeviceHandle& handle, Core::DeviceFeatures feature) const;
    Core::MotorMode GetMotorMode(const Core::DeviceHandle& handle) const;
    void SetMotorMode(const Core::DeviceHandle& handle, Core::MotorMode mode);
    void SetOfflineNotifications(const Core::DeviceHandle& handle, Core::OfflineNotifications notifications);
    void SetOfflineTargetDuration(const Core::DeviceHandle& handle, int seconds);
    void ActivateAirplaneMode(const Core::DeviceHandle& handle);

    // The brush if it exists and has come at least that far.
    Device* Find(const Core::DeviceHandle& handle, Core::ConnectionState minimum = Core::ConnectionState::None) const;

private:
    bool IsTaken(const std::string& address) const;
    void OnConnectionStateChanged(Device& device, Core::ConnectionState state);
    void OnAppStateChanged(const Core::AppStateChange& change);
    void RestartBluetooth();
    Engine::Task<> InitialiseAgain();

    const BrushEnvironment environment;
    Core::AppStateTracker& appState;
    Core::UserInfoProvider& users;
    const Engine::Settings& settings;
    std::map<Core::DeviceHandle, std::unique_ptr<Device>> devices;
    Engine::TaskScope bluetoothRestart;
};

}  // namespace Molarix::Mobile::SDK
