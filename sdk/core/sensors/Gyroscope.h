#pragma once

#include "engine/core/Bytes.h"
#include "engine/core/Geometry.h"
#include "sdk/core/host/SdkFeatureFlags.h"
#include "sdk/core/sensors/StatusPacket.h"

namespace Molarix::Mobile::SDK::Core {

// How fast the brush turns, in degrees per second; only where regions are detected.
class Gyroscope {
public:
    explicit Gyroscope(const SdkFeatureFlags& features) : features(features) {}

    void ProcessMeasurement(Engine::ByteView packet) {
        if (!features.RegionDetection) return;
        if (const auto counts = ReadVector(packet, PacketByte::Rotation)) raw = *counts * 15.624999f;
    }

    Engine::Vector3 GetRaw() const { return raw; }

private:
    const SdkFeatureFlags& features;
    Engine::Vector3 raw;
};

}  // namespace Molarix::Mobile::SDK::Core
