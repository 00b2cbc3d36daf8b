#pragma once

#include <cstdint>

#include "engine/core/Bytes.h"
#include "engine/core/Geometry.h"
#include "sdk/core/host/SdkFeatureFlags.h"
#include "sdk/core/sensors/PacketByte.h"

namespace Molarix::Mobile::SDK::Core {

// How fast the brush turns, in degrees per second; only where regions are detected.
class Gyroscope {
public:
    explicit Gyroscope(const SdkFeatureFlags& features) : features(features) {}

    void ProcessMeasurement(Engine::ByteView packet) {
        if (!features.RegionDetection || packet.size() <= PacketByte::RotationZ) return;
        const auto axis = [packet](std::size_t byte) { return static_cast<std::int8_t>(packet[byte]) * 15.624999f; };
        raw = {axis(PacketByte::RotationX), axis(PacketByte::RotationY), axis(PacketByte::RotationZ)};
    }

    Engine::Vector3 GetRaw() const { return raw; }

private:
    const SdkFeatureFlags& features;
    Engine::Vector3 raw;
};

}  // namespace Molarix::Mobile::SDK::Core
