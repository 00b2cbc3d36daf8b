#pragma once

#include <vector>

#include "engine/scene/Component.h"
#include "games/sky/SkyWorld.h"

namespace App {

// The row of mountains along the whole way. Only those around the picture are switched on.
class Sky_MountainManager final : public Component {
public:
    explicit Sky_MountainManager(const SkyWorld& world) : world(world) {}

    std::size_t Count() const { return mountains.size(); }

    void OnCreated() override;
    void OnFrame() override;

private:
    void Refresh();

    const SkyWorld& world;
    std::vector<GameObject*> mountains;  // still ahead or in view
    float updateTimer = 0;
};

}  // namespace App
