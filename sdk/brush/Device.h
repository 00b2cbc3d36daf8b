#pragma once

#include <optional>

#include "engine/core/Event.h"
#include "engine/core/Ref.h"
#include "sdk/brush/BleConnection.h"
#include "sdk/core/device/DeviceHandle.h"
#include "sdk/core/sensors/Peripherals.h"
#include "sdk/session/OnlineSessionsProvider.h"

namespace Molarix::Mobile::SDK {

// What all brushes share.
struct BrushEnvironment {
    BleGateway& Gateway;
    const ConnectionConfiguration& Connection;
    Core::DeviceConfigurationProvider& Configurations;
    const Core::SdkFeatureFlags& Features;
};

// One brush, with everything that belongs to it.
//
// Its parts do the work and are used directly; the brush joins them: it applies the model's
// configuration as soon as the brush has said who it is, and runs each status packet through
// the sensors before anybody hears of the new status.
class Device final : public Engine::Tracked {
public:
    Device(const BrushEnvironment& environment, BleConnection::IsTaken isTaken);

    // Raised with the brush, for those who listen to several.
    Engine::Event<Device&, Core::ConnectionState> ConnectionStateChanged;
    Engine::Event<Device&, Core::DeviceStatus> StatusUpdated;
    Engine::Event<Device&, OnlineSessionStateChange> OnlineSessionStateChanged;

    const Core::DeviceHandle Handle = Core::DeviceHandle::New();
    BleServiceDeviceInfo InfoService;
    BleServiceStatus StatusService;
    BleServiceCom Com;
    BleServiceBootloader Bootloader;
    BleConnection Connection;
    Core::Peripherals Peripherals;
    OnlineSessionsProvider OnlineSessions;

    Core::ConnectionState GetConnectionState() const { return Connection.GetState(); }
    const Core::DeviceInfo& GetDeviceInfo() const { return InfoService.GetDeviceInfo(); }
    const Core::DeviceStatus& GetStatus() const { return StatusService.GetStatus(); }
    // Nothing while the model is unknown.
    const Core::DeviceConfiguration* GetConfiguration() const { return configuration ? &*configuration : nullptr; }

    // Restarts it into its bootloader; the first two generations take that as a command.
    void StartBootloader();

private:
    void OnDeviceInfoRead(const Core::DeviceInfo& info);
    void OnStatusPacket(Engine::ByteView packet);
    void OnStatusUpdated(const Core::DeviceStatus& status);
    void OnMotorModeChanged(Core::MotorMode mode);
    void OnConnectionStateChanged(Core::ConnectionState state);
    void OnOnlineSessionStateChanged(const OnlineSessionStateChange& change);

    Core::DeviceConfigurationProvider& configurations;
    std::optional<Core::DeviceConfiguration> configuration;
};

}  // namespace Molarix::Mobile::SDK
