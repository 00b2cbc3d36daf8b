#pragma once

#include <array>

#include "engine/core/Geometry.h"
#include "sdk/core/device/DeviceConfiguration.h"
#include "sdk/core/host/SdkFeatureFlags.h"
#include "sdk/core/sensors/Accelerometer.h"
#include "sdk/core/sensors/Magnetometer.h"
#include "sdk/core/sensors/OrientationEstimator.h"

namespace Molarix::Mobile::SDK::Core {

// Which way a reference orientation looks: from the face to the mirror, or back.
enum class OrientationReferenceType { Unknown, FaceToMirror, MirrorToFace };

// How the brush is turned, where regions are detected.
//
// Which part of the mouth a turned brush is in depends on where the face looks, so the
// orientation is also known relative to that.
class Orientation {
public:
    Orientation(const SdkFeatureFlags& features, const Accelerometer& accelerometer, const Magnetometer& magnetometer)
        : features(features), accelerometer(accelerometer), magnetometer(magnetometer) {}

    void Initialise(DeviceConfiguration& deviceConfiguration);
    void ProcessMeasurement();

    void SetEstimator(OrientationEstimator newEstimator) { estimator = newEstimator; }

    // Takes the way that the phone points, in degrees from north, for the way that the face looks.
    void SetReferenceOrientation(float magneticHeading);
    // Kept in the brush's configuration.
    void SetReferenceOrientation(Engine::Quaternion reference, OrientationReferenceType type);

    Engine::Quaternion GetAbsolute() const { return absolute; }
    Engine::Quaternion GetRelative() const { return relative; }

    // In half turns.
    static std::array<float, 3> ToRollPitchYaw(const Engine::Quaternion& rotation);

private:
    const SdkFeatureFlags& features;
    const Accelerometer& accelerometer;
    const Magnetometer& magnetometer;
    OrientationConfiguration* configuration = nullptr;
    OrientationEstimator estimator = SaamEstimator;
    Engine::Quaternion absolute;
    Engine::Quaternion relative;
};

}  // namespace Molarix::Mobile::SDK::Core
