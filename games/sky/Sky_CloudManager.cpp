/*
 * Keeps a fixed set of cloud objects going round between two lists: cloudStore for those that
 * wait, switched off, and cloudActive for those in the sky. OnStart makes them all and spreads
 * some over the view; OnFrame moves the active ones left, stores those that have left, and
 * releases others on the right until activeNumber is reached. That number is drawn anew at each
 * interval.
 */
#include "games/sky/Sky_CloudManager.h"

#include <fmt/format.h>

#include <cmath>

#include "engine/core/Loop.h"
#include "engine/motion/SpriteSequence.h"
#include "engine/scene/GameObject.h"

namespace App {

namespace {

constexpr int SpriteCount = 4;
constexpr float ShareAtStart = 0.66f;
// The mountains are drawn with that order, and no cloud that is there from the beginning between them.
constexpr int OrderKeptFree = 39;

}  // namespace

void Sky_CloudManager::OnStart() {
    cloudSprites = GetFrames(fmt::format("sky-{}/cloud-", world.Light()), SpriteCount);
    for (int i = 0; i < MaxActiveClouds; ++i) {
        GameObject& object = Object().AddChild("CloudObject");
        cloudStore.push_back(&object.Add<SpriteRenderer>());
        object.SetActive(false);
    }
    UpdateActiveCloudNumber();
    // About two thirds are there at once: 5 of 8, or 8 of 12. The rest drift in from the right.
    const auto first = static_cast<int>(std::nearbyint(static_cast<float>(activeNumber) * ShareAtStart));
    const Bounds bounds = FindBounds();
    for (int i = 0; i < first; ++i) Release({bounds.DownLeftFar.X, bounds.UpRightFar.X}, bounds, true);
}

void Sky_CloudManager::UpdateActiveCloudNumber() {
    // The upper end is left out, hence the + 1 to make 12 possible. A smaller number removes no
    // cloud: the surplus drifts out and isn't replaced.
    activeNumber = Loop::Current().GetRandom().Range(MinActiveClouds, MaxActiveClouds + 1);
}

Sky_CloudManager::Bounds Sky_CloudManager::FindBounds() const {
    const float eye = camera.Object().WorldPosition().Z;
    const Rect far = camera.SeenArea(Layers.back().Z - eye);
    const Rect near = camera.SeenArea(-eye);
    // Takes shares of an area: -0.1 lies a tenth of its width beyond the left edge, 1.1 to 1.7
    // beyond the right one. The sides come from the farthest layer and serve all three.
    const auto at = [](const Rect& area, float x, float y) { return area.Position + area.Size * Vector2(x, y); };
    return {at(near, -0.1f, 0.5f), at(far, -0.1f, 0.5f), at(far, 1.1f, 1), at(far, 1.7f, 1)};
}

void Sky_CloudManager::Release(Vector2 rangeX, const Bounds& bounds, bool isWarmUp) {
    if (cloudStore.empty()) return;
    Random& random = Loop::Current().GetRandom();
    const float x = random.Range(rangeX.X, rangeX.Y);
    const float y = random.Range(bounds.DownLeftNear.Y, bounds.UpRightFar.Y);
    const Layer& layer = Layers[static_cast<std::size_t>(random.Range(0, 3))];
    int order = orderIndex + layer.SortOrder;
    // Only the middle layer gets there: 36 with an index of 3 makes 39, which becomes 38.
    if (isWarmUp && order == OrderKeptFree) --order;
    orderIndex = (orderIndex + 1) % 10;

    // Taken from the front and returned to the back, so the cloud that has waited longest comes
    // next.
    SpriteRenderer& cloud = *cloudStore.front();
    cloudStore.erase(cloudStore.begin());
    cloud.Sprite = cloudSprites[static_cast<std::size_t>(random.Range(0, SpriteCount))];
    cloud.OrderInLayer = order;
    cloud.Tint.A = layer.Alpha;
    cloud.Object().Transform.Position = {x, y, layer.Z};
    cloud.Object().Transform.SetScale(layer.Scale);
    cloud.Object().SetActive(true);
    cloudActive.push_back(&cloud);
}

void Sky_CloudManager::OnFrame() {
    const Bounds bounds = FindBounds();
    timer += FrameSeconds();
    if (timer > Interval) {
        // Takes off one interval instead of starting from zero, so the time beyond it isn't lost.
        timer -= Interval;
        UpdateActiveCloudNumber();
    }
    const Vector3 way = CloudVelocity * FrameSeconds();
    // The test also moves the cloud, so each one must pass through it exactly once a frame.
    std::erase_if(cloudActive, [&](SpriteRenderer* cloud) {
        cloud->Object().Transform.Position += way;
        if (cloud->Object().Transform.Position.X >= bounds.DownLeftFar.X) return false;
        cloud->Object().SetActive(false);
        cloudStore.push_back(cloud);
        return true;
    });
    while (static_cast<int>(cloudActive.size()) < activeNumber && !cloudStore.empty()) {
        Release({bounds.UpRightFar.X, bounds.UpRightFarWide.X}, bounds, false);
    }
}

}  // namespace App
