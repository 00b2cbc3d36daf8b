#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/core/Gate.h"
#include "engine/core/Pending.h"
#include "sdk/ble/BleService.h"
#include "sdk/command/Memory.h"
#include "sdk/command/OfflineRetrieval.h"
#include "sdk/command/ServiceComLowLevel.h"
#include "sdk/core/device/DeviceConfiguration.h"
#include "sdk/core/host/SdkFeatureFlags.h"

namespace Molarix::Mobile::SDK {

// The command service of one brush: whatever a brush is to do or to tell goes through here.
//
// Every command returns at once and begins after the present event. What comes of it shows in
// the events, the memory and the status of the offline sessions; what fails is logged. Who has
// to go on only after a command awaits what it returns, which never throws. Commands that run
// at the same time take turns frame by frame.
class BleServiceCom final : public BleService {
public:
    BleServiceCom(BleGateway& gateway, const Core::SdkFeatureFlags& features);

    Engine::Event<Core::MotorMode, Core::MotorModeChangeSource> MotorModeChanged;

    const Memory& GetMemory() const { return memory; }
    const OfflineSessionsStatus& GetOfflineSessionsStatus() const { return offline.GetStatus(); }

    // Comes before the first command: the model decides even where the service is found.
    void SetDeviceConfiguration(const Core::DeviceConfiguration& newConfiguration, std::string newSerialNumber);

    // Begins a new attempt to link up: ends the commands of the last one and lets new ones run.
    void AcceptCommands();
    // Until the next AcceptCommands, commands end without having sent anything.
    void StopPendingTasks() { cancelSource.Cancel(); }

    // Brings a brush that has just been linked to the SDK's settings.
    Engine::Pending<> SetDefaultParameters() { return Start(&BleServiceCom::SetDefaultParametersTask); }

    Engine::Pending<> GetMotorMode() { return Start(&BleServiceCom::GetMotorModeTask); }
    // For good: also after the brush has restarted.
    Engine::Pending<> SetMotorMode(Core::MotorMode mode) { return Start(&BleServiceCom::SetMotorModeTask, mode, true); }
    // Some brushes left the factory with wrong settings; these get the motor mode of their model.
    Engine::Pending<> FixDefaultMotorMode() { return Start(&BleServiceCom::FixDefaultMotorModeTask); }

    // For the sessions that the brush records on its own.
    Engine::Pending<> GetOfflineTargetDuration() { return Start(&BleServiceCom::GetOfflineTargetDurationTask); }
    Engine::Pending<> SetOfflineTargetDuration(int seconds);
    Engine::Pending<> GetOfflineNotifications();
    Engine::Pending<> SetOfflineNotifications(Core::OfflineNotifications notifications) {
        return Start(&BleServiceCom::SetOfflineNotificationsTask, notifications);
    }
    Engine::Pending<> SetOfflineThreshold(int threshold);

    Engine::Pending<> CheckOfflineSessionsAvailability() { return Start(&BleServiceCom::CheckOfflineSessionsTask); }
    // Once they are stored, empties the brush's memory and sets its clock.
    Engine::Pending<> RetrieveOfflineSessions(OfflineRetrieval::Store store) {
        return Start(&BleServiceCom::RetrieveOfflineSessionsTask, std::move(store));
    }

    // A pulse lasts so many milliseconds, its "on" the share pulseDuty of them. Powers are
    // shares of the motor's full power.
    Engine::Pending<> SetLedsPattern(int pulseLength, int pulseCount, float pulseDuty, Core::LedColor colorOn,
                                     Core::LedColor colorOff) {
        return Start(&BleServiceCom::SetLedsPatternTask, pulseLength, pulseCount, pulseDuty, colorOn, colorOff);
    }
    Engine::Pending<> SetVibrationPattern(int pulseLength, int pulseCount, float pulseDuty, float powerOn,
                                          float powerOff) {
        return Start(&BleServiceCom::SetVibrationPatternTask, pulseLength, pulseCount, pulseDuty, powerOn, powerOff);
    }
    Engine::Pending<> SetSectorLedsIntensity(Engine::Byte left, Engine::Byte bottom, Engine::Byte top,
                                             Engine::Byte right) {
        return Start(&BleServiceCom::SetSectorLedsIntensityTask, left, bottom, top, right);
    }

    Engine::Pending<> GetPressureCalibrationData() { return Start(&BleServiceCom::GetPressureCalibrationDataTask); }
    // Sends it to a brush that holds an older one.
    Engine::Pending<> SendMagnetometerCalibration(Core::MagnetometerCalibrationData calibrationData) {
        return Start(&BleServiceCom::SendMagnetometerCalibrationTask, std::move(calibrationData));
    }

    // Fast for long transfers; the default spares the brush's battery.
    Engine::Pending<> SetFastConnectionInterval();
    Engine::Pending<> SetDefaultConnectionInterval();
    // The brush sleeps until it is put on its charger.
    Engine::Pending<> ActivateAirplaneMode() { return Start(&BleServiceCom::ActivateAirplaneModeTask); }
    // The brush drops the link and comes back as a bootloader.
    Engine::Pending<> StartBootloader() { return Start(&BleServiceCom::StartBootloaderTask); }

private:
    // The commands. One may be a step of another; a cancelled one throws.
    Engine::Task<std::optional<int>> ReadParameterTask(PersistentParameter id, Engine::CancelToken token);
    Engine::Task<bool> GetSetParamTask(PersistentParameter id, int targetValue, Engine::CancelToken token);
    Engine::Task<> SaveParametersTask(Engine::CancelToken token);
    Engine::Task<> SetDefaultParametersTask(Engine::CancelToken token);

    Engine::Task<> GetMotorModeTask(Engine::CancelToken token);
    Engine::Task<Core::MotorMode> ReadMotorModeTask(Engine::CancelToken token);
    Engine::Task<bool> SetMotorModeTask(Core::MotorMode mode, bool apply, Engine::CancelToken token);
    Engine::Task<> FixDefaultMotorModeTask(Engine::CancelToken token);

    Engine::Task<> GetOfflineTargetDurationTask(Engine::CancelToken token);
    Engine::Task<bool> SetOfflineNotificationsTask(Core::OfflineNotifications notifications, Engine::CancelToken token);
    Engine::Task<> CheckOfflineSessionsTask(Engine::CancelToken token) { return offline.CheckAvailability(token); }
    Engine::Task<> RetrieveOfflineSessionsTask(OfflineRetrieval::Store store, Engine::CancelToken token) {
        return offline.Retrieve(std::move(store), token);
    }

    Engine::Task<> SetLedsPatternTask(int pulseLength, int pulseCount, float pulseDuty, Core::LedColor colorOn,
                                      Core::LedColor colorOff, Engine::CancelToken token);
    Engine::Task<> SetVibrationPatternTask(int pulseLength, int pulseCount, float pulseDuty, float powerOn,
                                           float powerOff, Engine::CancelToken token);
    Engine::Task<> SetSectorLedsIntensityTask(Engine::Byte left, Engine::Byte bottom, Engine::Byte top,
                                              Engine::Byte right, Engine::CancelToken token);

    Engine::Task<> GetPressureCalibrationDataTask(Engine::CancelToken token);
    Engine::Task<> SendMagnetometerCalibrationTask(Core::MagnetometerCalibrationData calibrationData,
                                                   Engine::CancelToken token);

    Engine::Task<> SetConnectionIntervalTask(std::uint16_t interval, Engine::CancelToken token);
    Engine::Task<> ActivateAirplaneModeTask(Engine::CancelToken token);
    Engine::Task<> StartBootloaderTask(Engine::CancelToken token);

    template <typename Command, typename... Arguments>
    Engine::Pending<> Start(Command command, Arguments... arguments) {
        return Engine::RunIn(commands, Run(cancelSource.Token(), command, std::move(arguments)...));
    }
    template <typename Command, typename... Arguments>
    Engine::Task<> Run(Engine::CancelToken token, Command command, Arguments... arguments) {
        co_await Engine::Delay({});
        try {
            co_await (this->*command)(std::move(arguments)..., token);
        } catch (const Engine::Cancelled&) {
            // The command has said so.
        }
    }

    void OnWritten() { lowLevel.OnWritten(); }
    void OnNotification(Engine::ByteView data) { lowLevel.OnNotification(data); }

    Core::LogContext AddressContext() const { return {{"deviceAddress", DeviceAddress()}}; }

    const Core::SdkFeatureFlags& features;
    const Core::DeviceConfiguration* configuration;
    ServiceComLowLevel lowLevel;
    OfflineRetrieval offline;
    Memory memory;
    Engine::Gate motorModeChange;
    Engine::CancelSource cancelSource;
    Engine::TaskScope commands;
};

}  // namespace Molarix::Mobile::SDK
