/*
 * Fills a pool of randomly chosen, inactive pictures at the start and sends them out one at a time
 * as the world's origin moves on. Each comes in ahead of the view, drifts by its own velocity and
 * is switched off once it is far enough behind. It doesn't return to the pool, so after PoolSize
 * of them the sky stays empty.
 */
#include "games/sky/Sky_SkyDecorationManager.h"

#include <fmt/format.h>

#include "engine/core/Loop.h"
#include "engine/graphics/Pictures.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/GameObject.h"

namespace App {

namespace {

constexpr int SpriteCount = 6;
constexpr Vector2 Distances{10, 20};
constexpr float Depth = 5;
constexpr float UpdateDelay = 1;

}  // namespace

void Sky_SkyDecorationManager::OnStart() {
    Random& random = Loop::Current().GetRandom();
    for (int i = 0; i < PoolSize; ++i) {
        GameObject& object = Object().AddChild();
        object.Add<SpriteRenderer>(GetPicture(fmt::format("sky/flyer-{}", random.Range(0, SpriteCount)))).OrderInLayer =
            DecorSortOrder;
        object.Transform.SetScale(random.Range(DecorMinScale, DecorMaxScale));
        object.SetActive(false);
        // The sideways speed is below zero throughout, so they drift left and only the left side
        // has to be checked for leaving.
        objectList.push_back({&object, {random.Range(-1.75f, -0.25f), random.Range(-0.25f, 0.5f)}});
    }
    SetNextDistance();
}

void Sky_SkyDecorationManager::SetNextDistance() {
    // Counted from where the origin is now: at 100 the next one is due between 110 and 120.
    decorDist = world.Origin.X + Loop::Current().GetRandom().Range(Distances.X, Distances.Y);
}

void Sky_SkyDecorationManager::OnFrame() {
    for (const Decoration& decoration : activeList) {
        decoration.Object->Transform.Position += decoration.VelocityVect * FrameSeconds();
    }
    if (world.Origin.X >= decorDist) {
        SetNextDistance();
        if (!objectList.empty()) {
            // This has to be a copy, since erasing the front would leave a reference dangling.
            const Decoration next = objectList.front();
            objectList.erase(objectList.begin());
            const float y = Loop::Current().GetRandom().Range(world.SkyAltitude * 0.5f, world.SkyAltitude);
            next.Object->Transform.Position = {world.Origin.X + world.ScreenSize.X, y, Depth};
            next.Object->SetActive(true);
            activeList.push_back(next);
        }
    }
    updateTimer += FrameSeconds();
    if (updateTimer < UpdateDelay) return;
    // Keeps what is left over, so the checks stay a second apart on average.
    updateTimer -= UpdateDelay;
    std::erase_if(activeList, [this](const Decoration& decoration) {
        if (decoration.Object->Transform.Position.X >= world.Origin.X - world.ScreenSize.X) return false;
        decoration.Object->SetActive(false);
        return true;
    });
}

}  // namespace App
