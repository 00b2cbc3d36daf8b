#pragma once

#include <vector>

#include "engine/scene/Component.h"
#include "games/sky/SkyWorld.h"

namespace App {

// Now and then something else floats through the upper sky: a balloon, a kite, a flying cow.
class Sky_SkyDecorationManager final : public Component {
public:
    static constexpr int PoolSize = 100;

    explicit Sky_SkyDecorationManager(const SkyWorld& world) : world(world) {}

    int DecorSortOrder = 45;
    float DecorMinScale = 0.6f;
    float DecorMaxScale = 1.2f;

    void OnStart() override;
    void OnFrame() override;

private:
    struct Decoration {
        GameObject* Object;
        Vector3 VelocityVect;
    };

    void SetNextDistance();

    const SkyWorld& world;
    std::vector<Decoration> objectList;  // each is seen once
    std::vector<Decoration> activeList;
    float decorDist = 0;  // where the next one comes
    float updateTimer = 0;
};

}  // namespace App
