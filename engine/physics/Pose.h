#pragma once

#include <box2d/b2_math.h>

#include <cmath>

#include "engine/core/Geometry.h"
#include "engine/scene/GameObject.h"

namespace Engine {

inline b2Vec2 ToBox(Vector2 vector) {
    return {vector.X, vector.Y};
}
inline Vector2 FromBox(const b2Vec2& vector) {
    return {vector.x, vector.y};
}

// Where an object is in the world, taken apart; a mirrored one has a negative width.
struct Pose {
    explicit Pose(const Matrix& place) {
        const Vector2 x{place.At(0, 0), place.At(1, 0)};
        const Vector2 y{place.At(0, 1), place.At(1, 1)};
        const float side = x.X * y.Y - x.Y * y.X < 0 ? -1.0f : 1.0f;
        Position = {place.At(0, 3), place.At(1, 3)};
        Angle = std::atan2(x.Y * side, x.X * side);
        Scale = {x.Length() * side, y.Length()};
    }

    Vector2 Position;
    float Angle;  // radians
    Vector2 Scale;
};

}  // namespace Engine
