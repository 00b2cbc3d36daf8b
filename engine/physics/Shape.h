#pragma once

#include <variant>
#include <vector>

#include "engine/core/Geometry.h"

namespace Engine {

// What a collider covers, in the units of its object.
struct CircleShape {
    float Radius = 0.5f;
    Vector2 Offset = {};
};
struct BoxShape {
    Vector2 Size{1, 1};
    Vector2 Offset = {};
};
// Convex, with at most eight corners; what is missing to that is filled in.
struct PolygonShape {
    std::vector<Vector2> Corners;
};
// A line without an inside, such as the ground.
struct EdgeShape {
    std::vector<Vector2> Points;
};

using Shape = std::variant<CircleShape, BoxShape, PolygonShape, EdgeShape>;

}  // namespace Engine
