#include "sdk/core/sensors/OrientationEstimator.h"

#include <algorithm>
#include <cmath>

namespace Molarix::Mobile::SDK::Core {

using Engine::Quaternion;
using Engine::Vector3;

namespace {

// The level part of a field of length 1 with this part downwards.
float LevelPart(float down) {
    return std::sqrt(std::max(0.0f, 1 - down * down));
}

}  // namespace

Quaternion SaamEstimator(Vector3 a, Vector3 m) {
    a = a.Normalised();
    m = m.Normalised();
    if (a == Vector3() || m == Vector3()) return {};
    const float down = Dot(a, m);
    const float level = LevelPart(down);
    return Quaternion{a.X * (down - m.Z) + (a.Z - 1) * (m.X + level), (a.Z - 1) * m.Y + a.Y * (down - m.Z),
                      a.Z * down - a.X * level - m.Z, a.X * m.Y - a.Y * (m.X + level)}
        .Normalised();
}

// Of all rotations the one that brings the two vectors closest to where they belong; it solves a
// symmetric system of three equations, whose divisor can stay in the result.
Quaternion FamcEstimator(Vector3 a, Vector3 m) {
    a = a.Normalised();
    m = m.Normalised();
    if (a == Vector3() || m == Vector3()) return {};
    const float down = Dot(a, m);
    const Vector3 ahead = m * (LevelPart(down) * 0.5f);
    const Vector3 below = (m * down + a) * 0.5f;

    const Vector3 row0(ahead.X - below.Z - 1, ahead.Y, ahead.Z + below.X);
    const Vector3 row1(ahead.Y, -ahead.X - below.Z - 1, below.Y);
    const Vector3 row2(ahead.Z + below.X, below.Y, below.Z - ahead.X - 1);
    const Vector3 solution =
        Cross(row1, row2) * below.Y + Cross(row2, row0) * (ahead.Z - below.X) - Cross(row0, row1) * ahead.Y;
    return Quaternion{solution.X, solution.Y, solution.Z, -Dot(row0, Cross(row1, row2))}.Normalised();
}

// Levels the brush by roll and pitch, then turns it until the field points ahead.
Quaternion TiltEstimator(Vector3 a, Vector3 m) {
    if (a.Normalised() == Vector3()) return {};
    const float roll = std::atan2(a.Y, a.Z);
    const float pitch = std::atan2(-a.X, std::hypot(a.Y, a.Z));
    const Quaternion levelled = Quaternion::Around({0, 1, 0}, Engine::ToDegrees(pitch)) *
                                Quaternion::Around({1, 0, 0}, Engine::ToDegrees(roll));
    const Vector3 field = levelled * m.Normalised();
    return Quaternion::Flat(Engine::ToDegrees(std::atan2(-field.Y, field.X))) * levelled;
}

}  // namespace Molarix::Mobile::SDK::Core
