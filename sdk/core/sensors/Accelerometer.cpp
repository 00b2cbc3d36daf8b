/*
 * Reads the acceleration from a packet, scales it to g and, where regions are detected, calibrates
 * it and feeds the filter behind GetGravity and GetAngles. The same packet tells which chip is
 * fitted. Initialise has to come first, and the configuration it gets has to outlive this object,
 * which reads and writes the calibration through a pointer into it.
 */
#include "sdk/core/sensors/Accelerometer.h"

#include <cmath>
#include <optional>

#include "sdk/core/logging/Logger.h"
#include "sdk/core/sensors/StatusPacket.h"

namespace Molarix::Mobile::SDK::Core {

void Accelerometer::Initialise(DeviceConfiguration& deviceConfiguration) {
    configuration = &deviceConfiguration.Peripherals.Accelerometer;
}

void Accelerometer::ProcessMeasurement(Engine::ByteView packet) {
    const std::optional<Engine::Vector3> counts = ReadVector(packet, PacketByte::Acceleration);
    if (!counts) return;
    // Z changes its sign here, while Direction scales all three axes alike.
    raw = *counts * Engine::Vector3(GPerCount, GPerCount, -GPerCount);
    ReadType(packet);
    if (features.RegionDetection) filter.FeedDirection(configuration->CalibrationData.Apply(raw));
}

void Accelerometer::ReadType(Engine::ByteView packet) {
    if (packet.size() <= PacketByte::Chips) {
        type = AccelerometerType::Unknown;
        return;
    }
    using enum AccelerometerType;
    constexpr Core::AccelerometerType types[] = {KXTJ3, KX003, LIS2DS12, LIS2DH12};
    // The top two bits make an index from 0 to 3, so 0x80 gives 2, LIS2DS12.
    const Core::AccelerometerType accTypeRead = types[packet[PacketByte::Chips] >> 6];
    if (accTypeRead == type) return;
    LogDebug("Accelerometer type read.", {{"accTypeRead", accTypeRead}});
    type = accTypeRead;
}

std::array<float, 3> Accelerometer::GetAngles() const {
    const Engine::Vector3& v = filter.RawFiltered;
    // The angles run from -1 to 1: a vector of (0, 1, 0) gives 0.5, 0 and 0.
    return {std::atan2(v.Y, v.X) / Engine::Pi, std::atan2(v.Z, v.X) / Engine::Pi, std::atan2(v.Z, v.Y) / Engine::Pi};
}

void Accelerometer::SetCalibrationData(const AccelerometerCalibrationData& calibrationData) {
    LogDebug("Setting accelerometer calibration data.", {{"calibrationData", calibrationData}});
    configuration->CalibrationData = calibrationData;
}

}  // namespace Molarix::Mobile::SDK::Core
