#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/graphics/Color.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/Picture.h"

namespace Engine {

// The look of a band along a row of points: widths, colours and a texture stretched over it.
struct Ribbon {
    float StartWidth = 1;
    float EndWidth = 1;
    std::vector<Color> Colors = {{}};  // spread evenly from the first point to the last
    std::shared_ptr<const Engine::Picture> Picture;

    // Replaces the mesh; the memory is used again.
    void Build(std::span<const Vector3> points, Mesh& mesh) const;

private:
    Color ColorAt(float share) const;
};

}  // namespace Engine
