#pragma once

#include "engine/core/Bytes.h"
#include "engine/core/Geometry.h"
#include "engine/core/RingBuffer.h"
#include "sdk/core/device/DeviceConfiguration.h"
#include "sdk/core/host/SdkFeatureFlags.h"
#include "sdk/core/sensors/MotionFilter.h"

namespace Molarix::Mobile::SDK::Core {

// The magnetic field around the brush, in microteslas along the axes of the accelerometer.
//
// Only read where regions are detected. Which models have one is not known beforehand: the
// first packet that carries a field says so. A calibration that makes the field too strong or
// too weak to be the Earth's is dropped.
class Magnetometer {
public:
    explicit Magnetometer(const SdkFeatureFlags& features) : features(features) {}

    void Initialise(DeviceConfiguration& deviceConfiguration) { configuration = &deviceConfiguration; }
    void ProcessMeasurement(Engine::ByteView packet);

    Engine::Vector3 GetRaw() const { return raw; }
    // Where the calibrated field points, smoothed.
    Engine::Vector3 GetFiltered() const { return filter.GravityFiltered; }

    // Kept in the brush's configuration.
    void SetCalibrationData(const MagnetometerCalibrationData& calibrationData);

private:
    void CheckCalibration(float magnitude);

    const SdkFeatureFlags& features;
    DeviceConfiguration* configuration = nullptr;
    Engine::Vector3 raw;
    Engine::RingBuffer<float> magnitudes{60};
    MotionFilter filter;
};

}  // namespace Molarix::Mobile::SDK::Core
