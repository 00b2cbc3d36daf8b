#include "sdk/brush/Device.h"

#include <utility>

#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK {

using Core::ConnectionState;
using Core::DeviceModel;
using Core::LogDebug;
using Engine::Version;

Device::Device(const BrushEnvironment& environment, BleConnection::IsTaken isTaken)
    : InfoService(environment.Gateway),
      StatusService(environment.Gateway),
      Com(environment.Gateway, environment.Features),
      Bootloader(environment.Gateway),
      Connection(environment.Gateway, environment.Connection, {InfoService, StatusService, Com, Bootloader},
                 std::move(isTaken)),
      Peripherals(environment.Features),
      OnlineSessions(environment.Features),
      configurations(environment.Configurations) {
    LogDebug("New device created.");
    Connection.StateChanged.Add(this, &Device::OnConnectionStateChanged);
    InfoService.DeviceInfoRead.Add(this, [this](const Core::DeviceInfo& info, auto) { OnDeviceInfoRead(info); });
    StatusService.NotificationReceived.Add(this, &Device::OnStatusPacket);
    StatusService.StatusUpdated.Add(this, &Device::OnStatusUpdated);
    Com.MotorModeChanged.Add(this, [this](Core::MotorMode mode, auto) { OnMotorModeChanged(mode); });
    Peripherals.Motor.MotorModeChangedByButton.Add(this, &Device::OnMotorModeChanged);
    OnlineSessions.OnlineSessionStateChanged.Add(this, &Device::OnOnlineSessionStateChanged);
}

void Device::StartBootloader() {
    if (GetDeviceInfo().DeviceGeneration < Core::DeviceGeneration::Gen3) {
        Com.StartBootloader();
    } else {
        Bootloader.StartBootloader();
    }
}

void Device::OnDeviceInfoRead(const Core::DeviceInfo& info) {
    LogDebug("Device info read.", {{"DeviceHandle", Handle}});
    const Core::DeviceConfiguration* model = configurations.GetConfiguration(info);
    if (model == nullptr) return;
    if (!configuration || configuration->DeviceModel != info.DeviceModel) configuration = *model;
    // Avocets from this firmware on change their mode with the button.
    if (info.DeviceModel == DeviceModel::Avocet && info.FirmwareVersion >= Version(1, 2, 0)) {
        configuration->DeviceFeatures = configuration->DeviceFeatures | Core::DeviceFeatures::ModeChangeWithButton;
    }
    Peripherals.Initialise(*configuration);
    Com.SetDeviceConfiguration(*configuration, info.SerialNumber);
    Bootloader.SetDeviceConfiguration(*configuration);

    // The first Egrets measured twice as often and had the battery's byte elsewhere.
    const bool isOldEgret = info.DeviceModel == DeviceModel::Egret && info.FirmwareVersion <= Version(1, 1);
    Peripherals.Direction.SetDropEveryOtherSample(isOldEgret);
    Peripherals.Battery.SetByteLocation(isOldEgret ? 7 : 6);
}

void Device::OnStatusPacket(Engine::ByteView packet) {
    if (GetConnectionState() < ConnectionState::Connected) return;  // lost, and now with another player
    Peripherals.ProcessIncomingPacket(packet);
    StatusService.UpdateStatus(Peripherals);
}

void Device::OnStatusUpdated(const Core::DeviceStatus& status) {
    StatusUpdated.Raise(*this, status);
}

void Device::OnMotorModeChanged(Core::MotorMode mode) {
    LogDebug("Changing motor mode.", {{"DeviceHandle", Handle}, {"MotorMode", mode}});
    if (configuration) configuration->SetMotorMode(mode);
    if (mode == Core::MotorMode::Power) Peripherals.Pressure.Enable();
}

void Device::OnConnectionStateChanged(ConnectionState state) {
    LogDebug("Connection state changed.", {{"DeviceHandle", Handle}, {"ConnectionState", state}});
    ConnectionStateChanged.Raise(*this, state);
}

void Device::OnOnlineSessionStateChanged(const OnlineSessionStateChange& change) {
    LogDebug("Online session state changed.",
             {{"DeviceHandle", Handle}, {"PreviousState", change.PreviousState}, {"State", change.State}});
    change.Session.GetDataCollector().Initialise(GetConfiguration());
    OnlineSessionStateChanged.Raise(*this, change);
}

}  // namespace Molarix::Mobile::SDK
