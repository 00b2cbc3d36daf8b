#pragma once

#include "engine/core/Bytes.h"
#include "engine/core/Geometry.h"
#include "sdk/core/device/DeviceConfiguration.h"
#include "sdk/core/host/SdkFeatureFlags.h"

namespace Molarix::Mobile::SDK::Core {

// The magnetic field around the brush, in microteslas along the axes of the accelerometer.
//
// Only read where regions are detected. Which models have one is not known beforehand: the
// first packet that carries a field says so.
class Magnetometer {
public:
    explicit Magnetometer(const SdkFeatureFlags& features) : features(features) {}

    void Initialise(DeviceConfiguration& deviceConfiguration) { configuration = &deviceConfiguration; }
    void ProcessMeasurement(Engine::ByteView packet);

    Engine::Vector3 GetRaw() const { return raw; }

private:
    const SdkFeatureFlags& features;
    DeviceConfiguration* configuration = nullptr;
    Engine::Vector3 raw;
};

}  // namespace Molarix::Mobile::SDK::Core
