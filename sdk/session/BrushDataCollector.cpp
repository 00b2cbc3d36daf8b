#include "sdk/session/BrushDataCollector.h"

#include <Protobufs/brush_data.pb.h>

#include <chrono>

#include "engine/core/Loop.h"
#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK {

namespace Proto = com::molarix::mobile::sdk;

using Core::LogDebug;
using Core::LogTrace;

namespace {

constexpr int SamplesPerSecond = 20;

// The schema numbers the readings as the SDK does.
template <typename ProtoEnum, typename Reading>
ProtoEnum ToProto(Reading reading) {
    return static_cast<ProtoEnum>(reading);
}
Proto::BrushingDirection ToProto(Core::BrushingDirection direction) {
    return ToProto<Proto::BrushingDirection>(direction);
}
Proto::BrushingRegion ToProto(Core::BrushingRegion region) {
    return ToProto<Proto::BrushingRegion>(region);
}
Proto::BrushingSpeed ToProto(Core::BrushingSpeed speed) {
    return ToProto<Proto::BrushingSpeed>(speed);
}
Proto::BrushingPressure ToProto(Core::BrushingPressure pressure) {
    return ToProto<Proto::BrushingPressure>(pressure);
}

// What a filter leaves of nothing is nothing.
float WithoutRest(float value) {
    return value < 0.000001f ? 0 : value;
}

template <typename Vector>
void Write(Vector& target, Engine::Vector3 vector) {
    target.set_x(vector.X);
    target.set_y(vector.Y);
    target.set_z(vector.Z);
}

template <typename Calibration>
void Write(Calibration& target, const Core::ImuCalibrationData& calibration) {
    for (const float offset : {calibration.Offset.X, calibration.Offset.Y, calibration.Offset.Z}) {
        target.add_offset(offset);
    }
    for (const float scale : {calibration.Scale.X, calibration.Scale.Y, calibration.Scale.Z}) target.add_scale(scale);
    target.set_is_valid(calibration.IsValid);
    target.set_version(calibration.Version);
}

void Write(google::protobuf::Timestamp& target, Engine::Instant instant) {
    const auto seconds = std::chrono::floor<std::chrono::seconds>(instant);
    target.set_seconds(seconds.time_since_epoch().count());
    target.set_nanos(static_cast<std::int32_t>(std::chrono::nanoseconds(instant - seconds).count()));
}

template <typename Stats, const auto& Readings>
void WriteScored(google::protobuf::RepeatedPtrField<Stats>& target, const ScoredTimes<Readings>& times) {
    for (const auto reading : Readings) {
        Stats& entry = *target.Add();
        entry.set_stat(ToProto(reading));
        entry.set_time(times.GetTime(reading));
        entry.set_ts(times.GetTechnicalScore(reading));
    }
}

template <typename Stats, const auto& Readings>
void WriteByDirection(Stats& target, const TimesByDirection<Readings>& times) {
    for (const auto reading : Readings) {
        auto& entry = *target.add_stat_times();
        entry.set_stat(ToProto(reading));
        entry.set_time(times.GetTime(reading));
    }
    for (const Core::BrushingDirection direction : Directions) {
        for (const auto reading : Readings) {
            auto& entry = *target.add_stat_times_by_direction();
            entry.set_stat(ToProto(reading));
            entry.set_time(times.GetTime(direction, reading));
            entry.set_direction(ToProto(direction));
        }
    }
}

}  // namespace

BrushDataCollector::BrushDataCollector(const Core::SdkFeatureFlags& features) : features(features) {}
BrushDataCollector::~BrushDataCollector() = default;

void BrushDataCollector::Start() {
    if (isCollecting) {
        LogDebug("Brush data collector already started.");
        return;
    }
    data = std::make_unique<Proto::BrushData>();
    DescribeSensors(*data->mutable_sensors_data_info());
    isCollecting = true;
    LogTrace("Brush data collection session started.");
}

void BrushDataCollector::DescribeSensors(Proto::SensorsDataInfo& info) const {
    info.set_samplerate(SamplesPerSecond);
    const auto add = [&info](const char* type) -> Proto::SensorsDataInfo::SensorMetadata& {
        info.add_sensors(type);
        auto& metadata = *info.add_sensors_metadata();
        metadata.set_type(type);
        return metadata;
    };
    auto& accelerometer = add("accelerometer");
    if (!HasMagnetometer()) return;

    const Core::PeripheralsConfiguration& sensors = configuration->Peripherals;
    Write(*accelerometer.mutable_accelerometer_metadata()->mutable_calibration_data(),
          sensors.Accelerometer.CalibrationData);
    Write(*add("magnetometer").mutable_magnetometer_metadata()->mutable_calibration_data(),
          sensors.Magnetometer.CalibrationData);
    auto& orientation = *add("orientation").mutable_orientation_metadata();
    const Engine::Quaternion& reference = sensors.Orientation.Reference;
    for (const float part : {reference.X, reference.Y, reference.Z, reference.W}) {
        orientation.add_reference_orientation(part);
    }
}

bool BrushDataCollector::HasMagnetometer() const {
    return configuration != nullptr && Has(configuration->DeviceFeatures, Core::DeviceFeatures::Magnetometer);
}

void BrushDataCollector::AddDataPoint(const Core::Peripherals& peripherals) {
    if (!isCollecting) return;
    Proto::BrushDataPoint& point = *data->mutable_sensors_data_info()->add_sensors_data();
    point.set_expected_direction(ToProto(expectedDirection));
    point.set_expected_region(ToProto(expectedRegion));
    point.set_predicted_direction(ToProto(peripherals.Direction.GetBrushingDirection()));
    point.set_predicted_region(ToProto(peripherals.Region.GetBrushingRegion()));
    point.set_angle(peripherals.Direction.GetBrushingAngle());

    auto& accelerometer = *point.mutable_accelerometer();
    Write(accelerometer, peripherals.Accelerometer.GetRaw());
    accelerometer.set_dyn(WithoutRest(peripherals.Speed.GetDynamicsFiltered()));
    accelerometer.set_ts(peripherals.Speed.GetCurrentTechnicalScore());

    auto& motor = *point.mutable_motor();
    motor.set_current(peripherals.Motor.GetCurrentRaw());
    motor.set_voltage(peripherals.Battery.GetVoltageRaw());
    motor.set_power(peripherals.Motor.GetPowerLevel());
    motor.set_fe(WithoutRest(peripherals.Pressure.GetForceEstimateFiltered()));

    if (features.RegionDetection && HasMagnetometer()) {
        Write(*point.mutable_magnetometer(), peripherals.Magnetometer.GetRaw());
    }
}

void BrushDataCollector::SetAppInfo(const Core::AppInfo& info) {
    if (data == nullptr) return;
    auto& target = *data->mutable_app_info();
    target.set_app_id(info.AppId);
    target.set_app_version(info.AppVersion);
    target.set_app_region(info.AppRegion);
    target.set_mini_game_name(info.MiniGameName);
    target.set_brush_sdk_version(info.BrushSdkVersion);
}

void BrushDataCollector::SetUserInfo(const Core::UserInfo& info) {
    if (data == nullptr) return;
    auto& target = *data->mutable_user_info();
    target.set_user_id(info.UserId);
    target.set_profile_id(info.ProfileId);
}

void BrushDataCollector::SetDeviceInfo(const Core::DeviceInfo& info) {
    if (data == nullptr) return;
    auto& target = *data->mutable_device_info();
    target.set_serial_number(info.SerialNumber);
    target.set_hardware_version(info.HardwareVersion);
    target.set_bootlaoder_version(info.BootloaderVersion.ToString());
    target.set_firmware_version(info.FirmwareVersion.ToString());
}

void BrushDataCollector::SetSessionInfo(const BrushingSession& session,
                                        const std::optional<Core::PressureCalibrationData>& calibrationData) {
    if (data == nullptr) return;
    data->clear_session_info();
    auto& target = *data->mutable_session_info();
    target.set_session_id(session.Id);
    target.set_session_type(ToProto<Proto::SessionType>(session.Type));
    Write(*target.mutable_start_time(), session.StartTime);
    Write(*target.mutable_end_time(), session.EndTime);
    target.mutable_local_utc_offset()->set_seconds(Engine::Loop::Current().ToLocal(session.StartTime).Offset.count());
    target.set_target_duration(session.TargetDuration);
    target.set_timestamp_valid(session.TimestampValid);
    target.set_time_since_boot(session.TimeSinceBoot);

    auto& calibration = *target.mutable_calibration_data();
    if (calibrationData) {
        calibration.set_unloaded_current(static_cast<float>(calibrationData->UnloadedCurrent));
        calibration.set_loaded_current(static_cast<float>(calibrationData->LoadedCurrent));
        calibration.set_unloaded_voltage(static_cast<float>(calibrationData->UnloadedVoltage));
        calibration.set_loaded_voltage(static_cast<float>(calibrationData->LoadedVoltage));
        calibration.set_is_valid(calibrationData->IsValid);
    }

    auto& stats = *target.mutable_session_stats();
    WriteScored(*stats.mutable_direction_stats()->mutable_stat_times(), session.Stats.Direction);
    WriteByDirection(*stats.mutable_speed_stats(), session.Stats.Speed);
    WriteByDirection(*stats.mutable_pressure_stats(), session.Stats.Pressure);
    WriteScored(*stats.mutable_region_stats()->mutable_stat_entries(), session.Stats.Region);
}

void BrushDataCollector::Finish() {
    if (!isCollecting) {
        LogDebug("Cannot finish, data collecting not started.");
        return;
    }
    isCollecting = false;
    if (data->session_info().session_type() == Proto::SESSION_TYPE_OFFLINE) {
        data->mutable_app_info()->clear_mini_game_name();
        data->mutable_user_info()->clear_profile_id();
        data->clear_sensors_data_info();
    }
    LogTrace("Brush data collection session finished.");
}

void BrushDataCollector::Abort() {
    LogDebug(isCollecting ? "Data collecting aborted." : "Cannot abort, data collecting not started.");
    isCollecting = false;
}

Engine::Bytes BrushDataCollector::GetBrushDataBytes() const {
    if (data == nullptr) return {};
    Engine::Bytes bytes(data->ByteSizeLong());
    data->SerializeWithCachedSizesToArray(bytes.data());
    return bytes;
}

std::string ReadUserId(Engine::ByteView brushData) {
    Proto::BrushData data;
    const bool isRead = data.ParseFromArray(brushData.data(), static_cast<int>(brushData.size()));
    return isRead ? data.user_info().user_id() : "";
}

}  // namespace Molarix::Mobile::SDK
