#pragma once

#include <cstddef>

// Where a status packet holds what. A brush sends one many times a second; whole ones have 20
// bytes, but nothing warrants that, so every stage looks at the length first.
namespace Molarix::Mobile::SDK::Core::PacketByte {

inline constexpr std::size_t AccelerationX = 0;  // signed, 1/64 g per count
inline constexpr std::size_t AccelerationY = 1;
inline constexpr std::size_t AccelerationZ = 2;
inline constexpr std::size_t Dynamics = 5;   // hundredths; computed by the brush from the second generation on
inline constexpr std::size_t Voltage = 6;    // of the battery; see Battery::SetByteLocation
inline constexpr std::size_t RotationX = 6;  // brushes with a gyroscope use bytes 6 to 8 for it
inline constexpr std::size_t RotationY = 7;
inline constexpr std::size_t RotationZ = 8;
inline constexpr std::size_t Flags = 8;  // bits 0-3 battery status, 4 motor running, 5 magnetometer present
inline constexpr std::size_t MotorCurrent = 9;
inline constexpr std::size_t MotorPower = 10;
inline constexpr std::size_t ForceEstimate = 11;
inline constexpr std::size_t MagneticFieldX = 12;  // these three are unsigned, 16 bits, little-endian
inline constexpr std::size_t MagneticFieldY = 14;
inline constexpr std::size_t MagneticFieldZ = 16;
inline constexpr std::size_t Chips = 18;      // bits 0-5 charger, 6-7 accelerometer
inline constexpr std::size_t MotorMode = 19;  // as selected on the brush itself

}  // namespace Molarix::Mobile::SDK::Core::PacketByte
