/*
 * Turns the magnetic field bytes of a packet into a calibrated, smoothed direction. Each packet
 * with a field is decoded, turned to the accelerometer's axes, corrected by the calibration in the
 * shared device configuration, checked for a plausible strength and then fed to the filter.
 * Initialise has to come first, since the configuration is used without a null check.
 */
#include "sdk/core/sensors/Magnetometer.h"

#include <numeric>

#include "sdk/core/logging/Logger.h"
#include "sdk/core/sensors/StatusPacket.h"

namespace Molarix::Mobile::SDK::Core {

namespace {

// The chip is mounted differently in these models.
Engine::Vector3 TurnToAccelerometer(Engine::Vector3 field, DeviceModel model) {
    switch (model) {
        case DeviceModel::Gannet:
            return {field.Z, field.X, field.Y};
        case DeviceModel::Avocet:
            return {field.Z, field.Y, -field.X};
        default:
            return field;
    }
}

}  // namespace

void Magnetometer::ProcessMeasurement(Engine::ByteView packet) {
    // Three axes of two bytes each, hence the 6.
    if (!features.RegionDetection || packet.size() < PacketByte::MagneticField + 6) return;
    if ((packet[PacketByte::Flags] & 0x20) == 0) return;
    configuration->DeviceFeatures = configuration->DeviceFeatures | DeviceFeatures::Magnetometer;

    const auto axis = [packet](std::size_t index) {
        const std::size_t byte = PacketByte::MagneticField + 2 * index;
        // Low byte first, with 32767 as zero: the bytes 0x64 0x80 make 32868, so 101 counts or
        // about 9.25 microteslas.
        return ((packet[byte] | packet[byte + 1] << 8) - 32767) * 0.09155273f;
    };
    raw = TurnToAccelerometer({axis(0), axis(1), axis(2)}, configuration->DeviceModel);
    // The calibration is applied after the turn, so its data must be in the accelerometer's axes
    // too.
    const Engine::Vector3 field = configuration->Peripherals.Magnetometer.CalibrationData.Apply(raw);
    CheckCalibration(field.Length());
    filter.FeedDirection(field);
}

void Magnetometer::CheckCalibration(float magnitude) {
    const MagnetometerCalibrationData& calibration = configuration->Peripherals.Magnetometer.CalibrationData;
    if (!calibration.IsValid || calibration.IsPerfect()) return;
    magnitudes.Push(magnitude);
    // The push above keeps the count from being zero. The mean covers whatever is there, so a
    // first magnitude of 80 drops a calibration at once.
    const float filteredMagnitude = std::accumulate(magnitudes.begin(), magnitudes.end(), 0.0f) / magnitudes.Count();
    if (filteredMagnitude > 25 && filteredMagnitude < 70) return;
    LogDebug("Magnetometer magnitude invalid.", {{"filteredMagnitude", filteredMagnitude}});
    SetCalibrationData({});
}

void Magnetometer::SetCalibrationData(const MagnetometerCalibrationData& calibrationData) {
    LogDebug("Setting magnetometer calibration data.", {{"calibrationData", calibrationData}});
    configuration->Peripherals.Magnetometer.CalibrationData = calibrationData;
    // Magnitudes measured under the old calibration would otherwise count against the new one.
    magnitudes.Clear();
}

}  // namespace Molarix::Mobile::SDK::Core
