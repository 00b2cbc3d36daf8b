#pragma once

#include "engine/graphics/Camera.h"
#include "engine/scene/Component.h"
#include "games/sky/SkyWorld.h"

namespace Engine {
class SpriteRenderer;
}

namespace App {

// The sky itself: one picture behind everything, a little wider than the camera's view.
class Sky_SkyController final : public Component {
public:
    Sky_SkyController(const SkyWorld& world, const Camera& camera) : world(world), camera(camera) {}

    void OnStart() override;
    void OnLateFrame() override;  // after the camera has moved

private:
    const SkyWorld& world;
    const Camera& camera;
    SpriteRenderer* sky = nullptr;
};

}  // namespace App
