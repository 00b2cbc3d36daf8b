#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Bytes.h"
#include "engine/core/Geometry.h"
#include "sdk/core/device/DeviceEnums.h"
#include "sdk/core/device/DeviceInfo.h"
#include "sdk/core/device/UserInfo.h"

// What the sensor stages know about the individual brush. Some of it is measured in the
// factory or on the phone, some is computed by the backend from earlier sessions.

namespace Molarix::Mobile::SDK::Core {

// Versions are eight hexadecimal digits, the larger number being the newer one. This is the
// version of data that did not come from the backend.
inline constexpr const char* NoCalibrationVersion = "00000000";

// The number of a version; 0 for a text that is no version.
std::uint32_t GetVersionUInt(std::string_view version);

// Maps a raw vector to (raw - Offset) * Scale.
struct ImuCalibrationData {
    Engine::Vector3 Offset;
    Engine::Vector3 Scale{1, 1, 1};
    std::string Version = NoCalibrationVersion;
    bool IsValid = false;

    ImuCalibrationData() = default;
    explicit ImuCalibrationData(std::string version);
    ImuCalibrationData(Engine::Vector3 offset, Engine::Vector3 scale, std::string version);

    // Changes nothing, so that it counts as no calibration.
    bool IsPerfect() const { return Offset == Engine::Vector3() && Scale == Engine::Vector3(1, 1, 1); }

    Engine::Vector3 Apply(Engine::Vector3 raw) const { return (raw - Offset) * Scale; }

    std::string ToString() const;
};

struct AccelerometerCalibrationData : ImuCalibrationData {
    using ImuCalibrationData::ImuCalibrationData;
};

struct MagnetometerCalibrationData : ImuCalibrationData {
    using ImuCalibrationData::ImuCalibrationData;
};

// The motor current and battery voltage of a brush that is pressed with a known force and of
// one that is not, in the brush's raw units.
struct PressureCalibrationData {
    int UnloadedCurrent = 0;
    int LoadedCurrent = 0;
    int UnloadedVoltage = 0;
    int LoadedVoltage = 0;
    float CalibrationForce = 0;         // newtons
    int OnlineCalibrationProgress = 0;  // known to the backend only
    bool IsValid = false;
    std::string Version = NoCalibrationVersion;

    PressureCalibrationData() = default;

    // From the answer of a brush: its four values, with or without the opcode in front. A
    // shorter answer is not valid.
    PressureCalibrationData(Engine::ByteView data, bool isAdults, std::string version);

    std::string ToString() const;
};

// How much of the calibration force counts as too much in each brushing direction; 0 where
// pressure is not judged.
struct DirectionModifiers {
    float None = 0;
    float Up = 1;
    float Down = 0.97f;
    float Left = 0.98f;
    float Right = 0.93f;

    float operator[](BrushingDirection direction) const;
};

// Tunes the pressure sensing of adults' brushes.
struct PressureCoefficients {
    float ThresholdForce = 3.2f;
    Core::DirectionModifiers DirectionModifiers;
    float FilterAlpha = 0.9f;
    float VoltageSlope = 0.55f;
    int PastSamplesCount = 30;
    int PastSamplesThreshold = 10;
    float TimeoutSeconds = 2.5f;
};

struct LogisticRegressionModel {
    std::vector<std::vector<float>> Coefficients;
    std::vector<float> Intercept;
};

// The model that tells the region of the mouth for one user with one brush.
struct RegionCalibrationData {
    Engine::Bytes OnnxModel;  // empty when there is none
    std::optional<Core::LogisticRegressionModel> LogisticRegressionModel;
    std::string Version = NoCalibrationVersion;
    bool IsValid = false;
};

// A stored calibration, with the brush and the user that it belongs to.
template <typename Data>
struct OnlineCalibrationData {
    Core::UserInfo UserInfo;
    Core::DeviceInfo DeviceInfo;
    Data CalibrationData;

    OnlineCalibrationData() = default;
    explicit OnlineCalibrationData(std::string serialNumber) { DeviceInfo.SerialNumber = std::move(serialNumber); }

    const std::string& Id() const { return DeviceInfo.SerialNumber; }
    const std::string& Version() const { return CalibrationData.Version; }
};

using OnlineAccelerometerCalibrationData = OnlineCalibrationData<AccelerometerCalibrationData>;
using OnlineMagnetometerCalibrationData = OnlineCalibrationData<MagnetometerCalibrationData>;
using OnlineRegionCalibrationData = OnlineCalibrationData<RegionCalibrationData>;

struct OnlinePressureCalibrationData : OnlineCalibrationData<PressureCalibrationData> {
    PressureCoefficients Coefficients;

    using OnlineCalibrationData::OnlineCalibrationData;

    // Whether a brush can be judged by it: it comes from outside.
    bool IsUsable(bool isAdults) const;
};

}  // namespace Molarix::Mobile::SDK::Core
