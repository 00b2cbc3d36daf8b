#pragma once

#include <vector>

#include "app/shell/Namespace.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/scene/Component.h"

namespace Engine {
class Collider;
}

namespace App {

class Sky_TerrainEditor2D;

// Digs into strips of ground under a finger, and raises them under a second one. No page
// uses it: it is for trying out hills.
class Sky_Terrain2DRealtimeDeformer final : public Component {
public:
    enum class DeformMode { Dig, Raise };

    Sky_Terrain2DRealtimeDeformer(Camera& camera, float radius) : camera(camera), radius(radius) {}

    float DeformerHardness = 0.25f;
    float DeformerNoise = 0;

    void OnCreated() override;

private:
    void Follow(const Touch& touch);
    void Deform(DeformMode mode);

    Camera& camera;
    const float radius;
    std::vector<Sky_TerrainEditor2D*> strips;  // that it overlaps
};

}  // namespace App
