/*
 * Records where the object has been and draws a band through those points. Draw shows what
 * OnLateFrame last left in them.
 */
#include "engine/graphics/TrailRenderer.h"

#include <algorithm>

#include "engine/core/Loop.h"
#include "engine/graphics/Painter.h"
#include "engine/scene/GameObject.h"

namespace Engine {

void TrailRenderer::OnLateFrame() {
    const Duration now = Loop::Current().GameTime();
    if (IsEmitting) {
        const Vector3 place = Object().WorldPosition();
        // The last point follows the object, so the distance is taken from the one before it,
        // which stands still.
        const bool isNew = points.size() < 2 || (place - points[points.size() - 2]).Length() >= SmallestStep;
        if (isNew) {
            points.push_back(place);
            times.push_back(now);
        } else {
            points.back() = place;
            times.back() = now;
        }
    }
    const auto fresh = std::ranges::find_if(times, [&](Duration time) { return time > now - Time; });
    // fresh points into times, so the points are cut first, while it is still valid.
    points.erase(points.begin(), points.begin() + (fresh - times.begin()));
    times.erase(times.begin(), fresh);
}

void TrailRenderer::Draw(Painter& painter) {
    backwards.assign(points.rbegin(), points.rend());
    Look.Build(backwards, mesh);
    painter.Draw({}, mesh, Look.Picture.get(), {}, Material);
}

}  // namespace Engine
