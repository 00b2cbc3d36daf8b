#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/graphics/Color.h"

namespace Engine {

// Triangles to be filled with a picture, a colour, or both.
struct Mesh {
    std::vector<Vector3> Vertices;
    std::vector<std::uint32_t> Triangles;  // three vertices each
    std::vector<Vector2> Uv;               // places in the picture, from (0, 0) at the lower left; may be empty
    std::vector<Color> Colors;             // may be empty
    bool IsSoft = false;                   // its colours fade out at the edges, which needs no smoothing

    // Keeps the memory, for shapes that change in every frame.
    void Clear() {
        Vertices.clear();
        Triangles.clear();
        Uv.clear();
        Colors.clear();
    }
};

}  // namespace Engine
