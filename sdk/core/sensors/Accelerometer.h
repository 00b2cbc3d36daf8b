#pragma once

#include <array>

#include "engine/core/Bytes.h"
#include "engine/core/Geometry.h"
#include "sdk/core/device/DeviceConfiguration.h"
#include "sdk/core/host/SdkFeatureFlags.h"
#include "sdk/core/sensors/MotionFilter.h"

namespace Molarix::Mobile::SDK::Core {

// How the brush is pulled, in g.
//
// Where regions are detected it also knows where down is: the vector is calibrated,
// normalised and smoothed.
class Accelerometer {
public:
    explicit Accelerometer(const SdkFeatureFlags& features) : features(features) {}

    void Initialise(DeviceConfiguration& deviceConfiguration);
    void ProcessMeasurement(Engine::ByteView packet);

    Core::AccelerometerType GetAccelerometerType() const { return type; }
    Engine::Vector3 GetRaw() const { return raw; }

    // These two change only where regions are detected.
    Engine::Vector3 GetGravity() const { return filter.GravityFiltered; }
    // Of the smoothed vector in the planes XY, XZ and YZ, in half turns.
    std::array<float, 3> GetAngles() const;

    // Kept in the brush's configuration.
    void SetCalibrationData(const AccelerometerCalibrationData& calibrationData);

private:
    void ReadType(Engine::ByteView packet);

    const SdkFeatureFlags& features;
    AccelerometerConfiguration* configuration = nullptr;
    Core::AccelerometerType type = AccelerometerType::Unavailable;
    Engine::Vector3 raw;
    MotionFilter filter;
};

}  // namespace Molarix::Mobile::SDK::Core
