/*
 * Turns requests to a brush into reads and writes of numbered parameters, and reports the motor
 * mode that results. Public calls start a coroutine and return a Pending; the coroutines share
 * lowLevel for the traffic and memory for the last known value of each parameter. A read clears a
 * parameter's ValueChanged and a write sets it, and these flags decide whether the brush has to
 * save to flash, so they must be looked at before the same parameter is read again.
 * Model-dependent work uses the configuration, which has to be set first to be of use.
 */
#include "sdk/command/BleServiceCom.h"

#include <algorithm>
#include <bit>
#include <utility>

#include "engine/core/Since.h"
#include "sdk/command/ConnectionInterval.h"
#include "sdk/command/LogIfCancelled.h"
#include "sdk/command/MotorModeParameters.h"

namespace Molarix::Mobile::SDK {

using namespace std::chrono_literals;

using Core::DeviceModel;
using Core::LogContext;
using Core::LogDebug;
using Core::MotorMode;
using Core::OfflineNotifications;
using Engine::Byte;
using Engine::Bytes;
using Engine::CancelToken;
using Engine::Delay;
using Engine::Pending;
using Engine::Task;

namespace {

// The command service of the first two generations; later ones have UUIDs of the maker's own.
constexpr const char* ComServiceUuid = "00002806-0000-1000-8000-00805f9b34fb";
constexpr const char* ComReadUuid = "00000000-0000-1000-8000-00805f9b34fb";

// A change of one of these is worth saving in the brush's flash.
constexpr PersistentParameter MotorParameters[] = {
    PersistentParameter::MotorMode,
    PersistentParameter::DefaultMotorPower,
    PersistentParameter::PressureSensorThreshold,
    PersistentParameter::MotorModulationType,
    PersistentParameter::MotorModulationScaling,
    PersistentParameter::OverActivityThreshold,
    PersistentParameter::LeftRightPressureFactor,
};

const Core::DeviceConfiguration UnknownModel;

// What a brush gives may name a mode that does not exist.
MotorMode ToMotorMode(int value) {
    // UltraSensitive is taken as the highest mode, so one added behind it must change this bound.
    // The -1 that ReadParameterTask stores after a failed read becomes None.
    const bool exists = value >= 0 && value <= std::to_underlying(MotorMode::UltraSensitive);
    return exists ? static_cast<MotorMode>(value) : MotorMode::None;
}

Byte ToPercent(float share) {
    // The cast cuts off the fraction: 0.5 gives 50 and 0.999 gives 99. Shares outside the range
    // are clamped first, so 1.7 gives 100.
    return static_cast<Byte>(std::clamp(share, 0.0f, 1.0f) * 100);
}

}  // namespace

BleServiceCom::BleServiceCom(BleGateway& gateway, const Core::SdkFeatureFlags& features)
    : BleService(gateway),
      features(features),
      configuration(&UnknownModel),
      lowLevel([this](Engine::ByteView frame) { WriteCharacteristic(ReadUuid(), frame); }),
      offline(*this, lowLevel) {
    offline.SetBrush(UnknownModel, {});
    SetServiceUuid(ComServiceUuid);
    SetReadUuid(ComReadUuid);
    CharacteristicWritten.Add(this, &BleServiceCom::OnWritten);
    NotificationReceived.Add(this, &BleServiceCom::OnNotification);
}

void BleServiceCom::SetDeviceConfiguration(const Core::DeviceConfiguration& newConfiguration,
                                           std::string newSerialNumber) {
    LogDebug("Setting device configuration.");
    // Only the address is kept, so the configuration must outlive its use here. Until the first
    // call the pointer leads to UnknownModel and is never null.
    configuration = &newConfiguration;
    offline.SetBrush(newConfiguration, std::move(newSerialNumber));
    const bool isRecent = configuration->DeviceGeneration > Core::DeviceGeneration::Gen2;
    SetServiceUuid(isRecent ? FullUuid("2806") : ComServiceUuid);
    SetReadUuid(isRecent ? FullUuid("e629") : ComReadUuid);
    lowLevel.SetFlashTime(isRecent ? 200ms : 0ms);
}

void BleServiceCom::AcceptCommands() {
    // Tasks holding a token of the old source are cancelled; the new source gives later commands
    // tokens that are not.
    cancelSource.Cancel();
    cancelSource = {};
}

Pending<> BleServiceCom::GetOfflineNotifications() {
    LogDebug("Getting offline notifications.", AddressContext());
    // The caller gets no value back, only the end of the read; the value itself lands in memory.
    return Start(&BleServiceCom::ReadParameterTask, PersistentParameter::OfflineNotifications);
}

Pending<> BleServiceCom::SetOfflineTargetDuration(int seconds) {
    LogDebug("Setting offline target duration.");
    return Start(&BleServiceCom::GetSetParamTask, PersistentParameter::TargetSessionDuration, seconds);
}

Pending<> BleServiceCom::SetOfflineThreshold(int threshold) {
    LogDebug("Setting offline threshold.");
    return Start(&BleServiceCom::GetSetParamTask, PersistentParameter::OfflineThreshold, threshold);
}

Pending<> BleServiceCom::SetFastConnectionInterval() {
    LogDebug("Setting fast connection interval.", AddressContext());
    return Start(&BleServiceCom::SetConnectionIntervalTask, FastInterval);
}

Pending<> BleServiceCom::SetDefaultConnectionInterval() {
    LogDebug("Setting default connection interval.", AddressContext());
    return Start(&BleServiceCom::SetConnectionIntervalTask, DefaultInterval);
}

Task<std::optional<int>> BleServiceCom::ReadParameterTask(PersistentParameter id, CancelToken token) {
    Core::DeviceParameter& parameter = memory[id];
    LogContext context{{"parameterIndex", std::to_underlying(id)}, {"Name", parameter.GetName()}};
    const LogIfCancelled cancelled(token, "Reading parameter task cancelled.", context);
    LogDebug("Reading parameter.", context);
    const std::optional<int> value = co_await lowLevel.ReadParameter(id, token);
    // A failed read overwrites the old value with -1, so that memory does not pass off an outdated
    // value as current. The caller can tell failure by the empty result.
    parameter.SetValue(value.value_or(-1));
    parameter.ValueChanged = false;
    context.Add("Value", parameter.GetValue());
    LogDebug(value ? "Reading parameter succeed." : "Reading parameter failed.", context);
    co_return value;
}

// Writes only what the brush does not hold already. Whether it then holds the value.
Task<bool> BleServiceCom::GetSetParamTask(PersistentParameter id, int targetValue, CancelToken token) {
    Core::DeviceParameter& parameter = memory[id];
    const LogContext context{
        {"parameterIndex", std::to_underlying(id)}, {"Name", parameter.GetName()}, {"targetValue", targetValue}};
    const LogIfCancelled cancelled(token, "Get set param task cancelled.", context);
    // A failed read is empty and so never equals the target: the value is then written anyway. If
    // the brush holds 5 and 5 is wanted, nothing is written and ValueChanged stays false, as the
    // read left it.
    if (co_await ReadParameterTask(id, token) == targetValue) co_return true;
    // Set before the write, so that an attempt that fails or is cancelled still counts as a
    // change. Only a confirmed write updates the value in memory.
    parameter.ValueChanged = true;
    const bool isWritten = co_await lowLevel.WriteParameter(id, targetValue, token);
    if (isWritten) parameter.SetValue(targetValue);
    LogDebug(isWritten ? "Writing parameter succeed." : "Writing parameter failed.", context);
    co_return isWritten;
}

Task<> BleServiceCom::SaveParametersTask(CancelToken token) {
    // Some models need a slow connection interval while they write to flash; afterwards the
    // default interval is set again.
    const bool needsSlowness = NeedsSlownessToSave(configuration->DeviceModel);
    if (needsSlowness) co_await SetConnectionIntervalTask(SlowInterval, token);
    LogDebug("Apply enabled, writing to flash.");
    co_await lowLevel.SaveParameters(token);
    if (needsSlowness) co_await SetConnectionIntervalTask(DefaultInterval, token);
}

Task<> BleServiceCom::SetDefaultParametersTask(CancelToken token) {
    const LogIfCancelled cancelled(token, "Set default parameters task cancelled.", AddressContext());
    LogDebug("Setting default parameters.", AddressContext());
    const DeviceModel model = configuration->DeviceModel;
    if (features.OrtivoSdk && (model == DeviceModel::Gannet || model == DeviceModel::Shrike)) {
        co_await lowLevel.SetOfflineMode(7, token);
    }
    // Collects over all steps whether anything was written, so that flash is written once at the
    // end or not at all. Each flag is read right after its own step.
    bool changed = false;
    if (Has(configuration->DeviceType, Core::DeviceType::Kids)) {
        changed |= co_await SetOfflineNotificationsTask(
            OfflineNotifications::EnableOverActivity | OfflineNotifications::DisableVibrationNotification, token);
    }
    co_await GetSetParamTask(PersistentParameter::OfflineStopTime, configuration->OfflineSession.OfflineStopTime,
                             token);
    changed |= memory[PersistentParameter::OfflineStopTime].ValueChanged;
    if (features.OrtivoSdk && model == DeviceModel::Gannet) {
        // Limits above 255 are sent as 255: 300 becomes 255, while 40 stays 40.
        const int noneLimit = std::min(configuration->Peripherals.Speed.CleanModeNoneLimit, 255);
        co_await GetSetParamTask(PersistentParameter::ClusteringThreshold, noneLimit, token);
        changed |= memory[PersistentParameter::ClusteringThreshold].ValueChanged;
    }
    if (configuration->IsElectric()) {
        // The mode comes from memory, not from the brush, so it must have been read before, as
        // GetMotorModeTask does. With apply false the saving is left to the end of this task.
        const MotorMode mode = ToMotorMode(memory[PersistentParameter::MotorMode].GetValue());
        changed |= co_await SetMotorModeTask(mode, false, token);
    }
    if (changed) co_await SaveParametersTask(token);
}

Task<> BleServiceCom::GetMotorModeTask(CancelToken token) {
    LogDebug("Getting motor mode.", AddressContext());
    const MotorMode mode = co_await ReadMotorModeTask(token);
    LogDebug("Motor mode changed.", {{"DeviceAddress", DeviceAddress()}, {"MotorMode", mode}});
    MotorModeChanged.Raise(mode, Core::MotorModeChangeSource::Initial);
}

// A brush that was never told a mode is in the one that its motor's power belongs to.
Task<MotorMode> BleServiceCom::ReadMotorModeTask(CancelToken token) {
    const std::optional<int> stored = co_await ReadParameterTask(PersistentParameter::MotorMode, token);
    // An empty result also differs from 0, so a failed read returns here, as mode value 0, and
    // does not go on to guess from the power.
    if (stored != 0) co_return ToMotorMode(stored.value_or(0));
    const std::optional<int> power = co_await ReadParameterTask(PersistentParameter::DefaultMotorPower, token);
    if (!power) co_return MotorMode::None;

    const Core::MotorConfiguration& motor = configuration->Peripherals.Motor;
    const std::pair<int, MotorMode> powers[] = {
        {motor.SensitiveModePower, MotorMode::Sensitive},
        {motor.UltraSensitiveModePower, MotorMode::UltraSensitive},
        {motor.CleanModePower, MotorMode::Power},
        {motor.MassageModePower, MotorMode::Massage},
    };
    // The first match wins: if two modes share a power, the one higher up in the list is reported.
    const auto* found = std::ranges::find(powers, *power, &std::pair<int, MotorMode>::first);
    if (found == std::end(powers)) {
        LogDebug("Motor power set to custom value.", AddressContext().Add("Value", *power));
        co_return MotorMode::None;
    }
    // Kept in memory only; the brush itself still holds 0. SetDefaultParametersTask later picks
    // the mode up from here.
    memory[PersistentParameter::MotorMode].SetValue(std::to_underlying(found->second));
    co_return found->second;
}

// Whether anything had to be changed; saves it in the brush's flash if told to.
Task<bool> BleServiceCom::SetMotorModeTask(MotorMode mode, bool apply, CancelToken token) {
    // A change during another one is dropped, not queued, and false then means that this call
    // changed nothing. The pass taken below is held until the coroutine ends, however it ends.
    if (!motorModeChange.IsFree()) {
        LogDebug("Set motor mode task already in progress.");
        co_return false;
    }
    const Engine::Gate::Pass turn = co_await motorModeChange.Enter();
    const LogIfCancelled cancelled(token, "Set motor mode task cancelled.");
    const Engine::SteadyTime start = Engine::Loop::Current().Now();
    LogDebug("Setting motor mode.");
    bool isInMode = true;
    for (const auto& [id, value] : GetMotorModeParameters(*configuration, mode)) {
        const bool isSet = co_await GetSetParamTask(id, value, token);
        // Only the mode parameter decides whether the brush is in the wanted mode; a failure of
        // the other parameters does not.
        if (id == PersistentParameter::MotorMode) isInMode = isSet;
    }
    // Must be worked out before ReadMotorModeTask below, which reads the mode parameter again and
    // clears its flag.
    const bool changed =
        std::ranges::any_of(MotorParameters, [this](PersistentParameter id) { return memory[id].ValueChanged; });
    if (changed && apply) co_await SaveParametersTask(token);
    // If the mode could not be written, listeners are told what the brush really holds and not
    // what was asked for.
    if (!isInMode) mode = co_await ReadMotorModeTask(token);
    // A cancelled change must not be announced.
    token.ThrowIfCancelled();
    LogDebug("Motor mode changed.", {{"mode", mode}, {"modeChangedInMs", Engine::Milliseconds(Engine::Since(start))}});
    MotorModeChanged.Raise(mode, Core::MotorModeChangeSource::App);
    co_return changed;
}

Task<> BleServiceCom::FixDefaultMotorModeTask(CancelToken token) {
    constexpr int wrongStopTime = 100;  // what betrays such a brush
    const LogIfCancelled cancelled(token, "Fix default motor mode task cancelled.", AddressContext());
    LogDebug("Fixing default motor mode.", AddressContext());
    // SetDefaultParametersTask writes the configured stop time over this sign, so the check has to
    // run before it. A failed read also ends here and changes nothing.
    if (co_await ReadParameterTask(PersistentParameter::OfflineStopTime, token) != wrongStopTime) co_return;
    LogDebug("Fixing wrong default motor mode.");
    co_await SetMotorModeTask(configuration->Peripherals.Motor.FactoryMotorMode, true, token);
}

Task<> BleServiceCom::GetOfflineTargetDurationTask(CancelToken token) {
    LogDebug("Getting offline target duration.", AddressContext());
    const std::optional<int> duration = co_await ReadParameterTask(PersistentParameter::TargetSessionDuration, token);
    // After a failed read the offline part keeps the duration it had.
    if (duration) offline.SetTargetDuration(*duration);
}

// Whether anything had to be changed.
Task<bool> BleServiceCom::SetOfflineNotificationsTask(OfflineNotifications notifications, CancelToken token) {
    const LogIfCancelled cancelled(token, "Set offline notifications task cancelled.");
    co_await GetSetParamTask(PersistentParameter::OfflineNotifications, std::to_underlying(notifications), token);
    // The flag and not the result of GetSetParamTask is used, because that result is also true
    // when the brush held the value already.
    const bool changed = memory[PersistentParameter::OfflineNotifications].ValueChanged;
    if (changed) LogDebug("Offline notifications parameter changed.");
    co_return changed;
}

Task<> BleServiceCom::SetLedsPatternTask(int pulseLength, int pulseCount, float pulseDuty, Core::LedColor colorOn,
                                         Core::LedColor colorOff, CancelToken token) {
    LogDebug("Setting LEDs pattern.", AddressContext());
    co_await lowLevel.SetLEDEffect(pulseLength, pulseCount, ToPercent(pulseDuty), colorOn, colorOff, token);
}

Task<> BleServiceCom::SetVibrationPatternTask(int pulseLength, int pulseCount, float pulseDuty, float powerOn,
                                              float powerOff, CancelToken token) {
    const LogIfCancelled cancelled(token, "Set vibration pattern task cancelled.", AddressContext());
    LogDebug("Setting vibration pattern.", AddressContext());
    co_await lowLevel.SetMotorEffect(pulseLength, pulseCount, ToPercent(pulseDuty), ToPercent(powerOn),
                                     ToPercent(powerOff), token);
}

Task<> BleServiceCom::SetSectorLedsIntensityTask(Byte left, Byte bottom, Byte top, Byte right, CancelToken token) {
    const LogIfCancelled cancelled(token, "Set sector LEDs intensity task cancelled.", AddressContext());
    LogDebug("Setting sector LEDs intensity.", AddressContext());
    co_await lowLevel.SetSectorLEDDuty(left, bottom, top, right, token);
}

Task<> BleServiceCom::GetPressureCalibrationDataTask(CancelToken token) {
    const LogIfCancelled cancelled(token, "Get pressure calibration data task cancelled.", AddressContext());
    LogDebug("Retrieving calibration data.", AddressContext());
    const std::optional<Bytes> values = co_await lowLevel.ReadCalibrationValues(token);
    // A failed read leaves earlier calibration data in place.
    if (!values) co_return;
    const auto& data =
        memory.PressureCalibrationData.emplace(*values, configuration->IsAdults(), Core::NoCalibrationVersion);
    LogDebug("Calibration values obtained.", {{"deviceAddress", DeviceAddress()},
                                              {"UnloadedCurrent", data.UnloadedCurrent},
                                              {"LoadedCurrent", data.LoadedCurrent},
                                              {"UnloadedVoltage", data.UnloadedVoltage},
                                              {"LoadedVoltage", data.LoadedVoltage}});
}

Task<> BleServiceCom::SendMagnetometerCalibrationTask(Core::MagnetometerCalibrationData calibrationData,
                                                      CancelToken token) {
    constexpr auto kind = RegionCalibrationDataType::MagnetometerCalibration;
    if (calibrationData.IsPerfect()) co_return;  // it says nothing, and would replace one that does
    const LogIfCancelled cancelled(token, "Set magnetometer calibration task cancelled.");
    const std::optional<std::uint32_t> existingVersion = co_await lowLevel.ReadMlDataVersion(kind, token);
    if (!existingVersion) {
        LogDebug("Firmware version doesn't support ML.");
        co_return;
    }
    const std::uint32_t newVersion = Core::GetVersionUInt(calibrationData.Version);
    const LogContext versions{{"existingCalibrationVersion", *existingVersion}, {"newCalibrationVersion", newVersion}};
    LogDebug("Comparing magnetometer calibration versions.", versions);
    // Only a newer version is sent: with 3 in the brush, 3 is skipped and 4 is written. This
    // spares the flash a write on repeated calls.
    if (*existingVersion >= newVersion) co_return;

    Engine::ByteWriter record;
    // The record is seven 32-bit values, 28 bytes in all: the version, then X, Y and Z of the
    // offset, then of the scale. Floats go out as their raw bits.
    record.Little(newVersion);
    for (const Engine::Vector3& vector : {calibrationData.Offset, calibrationData.Scale}) {
        for (const float value : {vector.X, vector.Y, vector.Z}) record.Little(std::bit_cast<std::uint32_t>(value));
    }
    if (!co_await lowLevel.WriteRegionCalibrationData(kind, 0, record.Take(), token)) {
        LogDebug("Firmware version doesn't support ML.", versions);
        co_return;
    }
    // Reached only after a successful write, so nothing is saved for firmware that refuses the
    // data.
    co_await SaveParametersTask(token);
}

Task<> BleServiceCom::SetConnectionIntervalTask(std::uint16_t interval, CancelToken token) {
    const LogContext context = AddressContext().Add("interval", interval).Add("timeout", UsualTimeout);
    const LogIfCancelled cancelled(token, "Set connection interval task cancelled.", context);
    LogDebug("Setting connection interval.", context);
    co_await lowLevel.SetConnectionInterval(interval, UsualTimeout, token);
}

Task<> BleServiceCom::ActivateAirplaneModeTask(CancelToken token) {
    const LogIfCancelled cancelled(token, "Activate airplane mode task cancelled.", AddressContext());
    LogDebug("Activating airplane mode.", AddressContext());
    // Has to come first: once travel mode is on, the brush can no longer be counted on to take
    // commands over this link.
    co_await lowLevel.SetConnectionInterval(DefaultInterval, TimeoutBeforeLeaving, token);
    co_await lowLevel.EnableTravelMode(token);
}

Task<> BleServiceCom::StartBootloaderTask(CancelToken token) {
    LogDebug("Rebooting into bootloader.", AddressContext());
    // As with airplane mode, the link is prepared before the command that makes the brush leave
    // it.
    co_await lowLevel.SetConnectionInterval(DefaultInterval, TimeoutBeforeLeaving, token);
    co_await lowLevel.StartBootloader(token);
}

}  // namespace Molarix::Mobile::SDK
