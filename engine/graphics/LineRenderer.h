#pragma once

#include <vector>

#include "engine/graphics/Renderer.h"
#include "engine/graphics/Ribbon.h"

namespace Engine {

// A line through points in its object's own space.
class LineRenderer final : public Renderer {
public:
    std::vector<Vector3> Points;
    Ribbon Look;

    void Draw(Painter& painter) override;

private:
    Mesh mesh;
};

}  // namespace Engine
