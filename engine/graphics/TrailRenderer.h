#pragma once

#include <vector>

#include "engine/core/Time.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/Ribbon.h"

namespace Engine {

// The band that a moving object leaves behind for a while. The look begins at the object.
class TrailRenderer final : public Renderer {
public:
    Duration Time = 1s;         // until a part of it vanishes
    float SmallestStep = 0.1f;  // in world units
    Ribbon Look;
    bool IsEmitting = true;

    void OnLateFrame() override;
    void Draw(Painter& painter) override;

private:
    // The oldest first; the last one moves along with the object.
    std::vector<Vector3> points;
    std::vector<Duration> times;
    std::vector<Vector3> backwards;
    Mesh mesh;
};

}  // namespace Engine
