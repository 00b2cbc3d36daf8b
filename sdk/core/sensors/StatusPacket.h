#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>

#include "engine/core/Bytes.h"
#include "engine/core/Geometry.h"

// With a status packet a brush tells its state, many times a second. Whole ones have 20 bytes,
// but nothing warrants that, so every stage looks first whether its bytes are there.
namespace Molarix::Mobile::SDK::Core {

// Where a status packet holds what.
namespace PacketByte {

inline constexpr std::size_t Acceleration = 0;  // X, Y, Z; signed, see GPerCount
inline constexpr std::size_t Dynamics = 5;      // hundredths; computed by the brush from the second generation on
inline constexpr std::size_t Voltage = 6;       // of the battery; see Battery::SetByteLocation
inline constexpr std::size_t Rotation = 6;      // X, Y, Z; signed; brushes with a gyroscope use these bytes for both
inline constexpr std::size_t Flags = 8;         // bits 0-3 battery status, 4 motor running, 5 magnetometer present
inline constexpr std::size_t MotorCurrent = 9;
inline constexpr std::size_t MotorPower = 10;
inline constexpr std::size_t ForceEstimate = 11;
inline constexpr std::size_t MagneticField = 12;  // X, Y, Z; unsigned, 16 bits, little-endian
inline constexpr std::size_t Chips = 18;          // bits 0-5 charger, 6-7 accelerometer
inline constexpr std::size_t MotorMode = 19;      // as selected on the brush itself

}  // namespace PacketByte

inline constexpr float GPerCount = 1 / 64.0f;

// Three signed bytes; nothing when the packet ends before.
inline std::optional<Engine::Vector3> ReadVector(Engine::ByteView packet, std::size_t first) {
    if (packet.size() < first + 3) return std::nullopt;
    const auto axis = [packet](std::size_t byte) { return static_cast<float>(static_cast<std::int8_t>(packet[byte])); };
    return Engine::Vector3(axis(first), axis(first + 1), axis(first + 2));
}

}  // namespace Molarix::Mobile::SDK::Core
