/*
 * Hangs pictures from a fixed pool on strips of ground and takes them back. OnCreated fills the
 * stores with hidden renderers, DecorateGround moves them from Stored to Active at points picked
 * by GetDecorPos, and CleanGround returns them. No renderer is made after OnCreated, so a strip
 * gets fewer pictures when a pool runs dry.
 */
#include "games/sky/Sky_TerrainDecorator.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/core/Loop.h"
#include "engine/motion/SpriteSequence.h"
#include "engine/scene/GameObject.h"

namespace App {

namespace {

constexpr int StripsInPool = 10;

}  // namespace

void Sky_TerrainDecorator::OnCreated() {
    for (Store& store : stores) {
        const Group& group = store.Settings;
        store.Sprites = GetFrames(fmt::format("sky-{}/{}-", world.Mood(), group.Name), group.SpriteCount);
        for (int i = 0; i < StripsInPool * group.MaxGroundObj; ++i) {
            GameObject& object = Object().AddChild();
            store.Stored.push_back(&object.Add<SpriteRenderer>());
            object.SetActive(false);
        }
    }
}

std::vector<Vector3> Sky_TerrainDecorator::GetDecorPos(std::span<const Vector3> path, int count) {
    const std::size_t places = std::min(static_cast<std::size_t>(count), path.size() / 2);
    std::vector<Vector3> found;
    if (places == 0) return found;
    // With 201 points and 5 places the step is 40 and the middle 20, which picks points 20, 60,
    // 100, 140 and 180. The step is at least 2, since places is at most half the points, so the
    // last index stays inside the path.
    const std::size_t step = path.size() / places;
    const auto middle = static_cast<std::size_t>(std::nearbyint(static_cast<float>(step) * 0.5f));
    for (std::size_t i = 0; i < places; ++i) found.push_back(path[i * step + middle]);
    return found;
}

void Sky_TerrainDecorator::DecorateGround(std::span<const Vector3> path) {
    std::vector<Vector3> left(path.begin(), path.end());
    Random& random = Loop::Current().GetRandom();
    for (Store& store : stores) {
        const Group& group = store.Settings;
        for (const Vector3 place : GetDecorPos(left, random.Range(group.MinGroundObj, group.MaxGroundObj + 1))) {
            // A place is used up even if it stays bare, so no later group is offered it. The loop
            // runs over copies, which is why left may shrink meanwhile.
            left.erase(std::ranges::find(left, place));
            const Sprite& sprite = store.Sprites[static_cast<std::size_t>(random.Range(0, group.SpriteCount))];
            if (group.ThresholdGround <= random.Unit() || store.Stored.empty()) continue;
            SpriteRenderer& picture = *store.Stored.front();
            store.Stored.erase(store.Stored.begin());
            picture.Sprite = sprite;
            picture.OrderInLayer = group.GroundSortOrder + (store.TicTac ? 1 : 0);
            store.TicTac = !store.TicTac;
            // Lifts the picture's middle so that its ground line meets the surface: a line at 0.06
            // in a picture 2 high gives 0.88, one at 0.97 gives -0.94 and hangs it below.
            const float rise = (0.5f - group.GroundLine) * sprite.Size().Y;
            picture.Object().Transform.Position = place + Vector3(0, rise);
            picture.Object().SetActive(true);
            store.Active.push_back(&picture);
        }
    }
}

void Sky_TerrainDecorator::CleanGround(std::span<const Vector3> path) {
    for (Store& store : stores) {
        std::erase_if(store.Active, [&](SpriteRenderer* picture) {
            // Only the right end of the strip counts, so pictures left over from further left go
            // back too. The path must not be empty.
            if (picture->Object().Transform.Position.X >= path.back().X) return false;
            picture->Object().SetActive(false);
            store.Stored.push_back(picture);
            return true;
        });
    }
}

}  // namespace App
