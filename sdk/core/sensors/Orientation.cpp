/*
 * Combines gravity and the smoothed magnetic field into the brush's orientation, both absolute and
 * relative to a reference kept in the device configuration. Initialise must come before any other
 * call that touches the configuration, and both sensors must have taken the packet before
 * ProcessMeasurement reads them.
 */
#include "sdk/core/sensors/Orientation.h"

#include <algorithm>
#include <cmath>

#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK::Core {

using Engine::Quaternion;

namespace {

// Of the two quaternions of a rotation, the one that turns by less than a whole half turn.
Quaternion Shorter(const Quaternion& q) {
    // W is the cosine of half the angle: 200 degrees has a W of about -0.17, and negated it is 160
    // degrees the other way.
    return q.W < 0 ? Quaternion{-q.X, -q.Y, -q.Z, -q.W} : q;
}

}  // namespace

void Orientation::Initialise(DeviceConfiguration& deviceConfiguration) {
    configuration = &deviceConfiguration.Peripherals.Orientation;
}

void Orientation::ProcessMeasurement() {
    if (!features.RegionDetection) return;
    const Quaternion estimate = estimator(accelerometer.GetGravity(), magnetometer.GetFiltered());
    absolute = Shorter(estimate);
    // The inverse stands on the left, so an estimate equal to the reference gives the identity.
    relative = Shorter(configuration->Reference.Inverse() * estimate);
}

void Orientation::SetReferenceOrientation(float magneticHeading) {
    if (!features.RegionDetection) return;
    const Quaternion reference = Quaternion::Flat(magneticHeading);
    LogDebug("Setting reference orientation.",
             {{"magneticHeading", magneticHeading}, {"referenceOrientation", reference}});
    SetReferenceOrientation(reference, OrientationReferenceType::FaceToMirror);
}

void Orientation::SetReferenceOrientation(Quaternion reference, OrientationReferenceType type) {
    if (!features.RegionDetection) return;
    if (type == OrientationReferenceType::MirrorToFace) reference = Quaternion::Flat(180) * reference;
    // The relative orientation follows with the next measurement, not here.
    configuration->Reference = reference;
}

std::array<float, 3> Orientation::ToRollPitchYaw(const Quaternion& q) {
    const float roll = std::atan2(2 * (q.W * q.X + q.Y * q.Z), 1 - 2 * (q.X * q.X + q.Y * q.Y));
    // Rounding can push the product just past 1, where asin would give NaN.
    const float pitch = std::asin(std::clamp(2 * (q.W * q.Y - q.Z * q.X), -1.0f, 1.0f));
    const float yaw = std::atan2(2 * (q.W * q.Z + q.X * q.Y), 1 - 2 * (q.Y * q.Y + q.Z * q.Z));
    // 90 degrees come out as 0.5; pitch stays within half a unit of zero, roll and yaw within one.
    return {roll / Engine::Pi, pitch / Engine::Pi, yaw / Engine::Pi};
}

}  // namespace Molarix::Mobile::SDK::Core
