#pragma once

#include "engine/scene/Component.h"
#include "games/sky/SkyWorld.h"

namespace Engine {
class SpriteRenderer;
}

namespace App {

// A sign on the ground that says how far one has come.
class Sky_DistBillboard final : public Component {
public:
    explicit Sky_DistBillboard(const SkyWorld& world) : world(world) {}

    // From 0 to 999.
    void SetDistanceBillboard(int distance);

    void OnCreated() override;

private:
    const SkyWorld& world;
    std::array<SpriteRenderer*, 3> digits{};
};

}  // namespace App
