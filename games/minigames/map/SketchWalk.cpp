#include "games/minigames/map/SketchWalk.h"

#include <algorithm>
#include <cmath>

namespace App {

namespace {

// As near to a node counts as being there.
constexpr float NodeRadius = 0.2f;

Vector2 StepTowards(Direction side) {
    constexpr std::array<Vector2, SideCount> steps{{{0, 1}, {0, -1}, {-1, 0}, {1, 0}}};
    return steps[static_cast<std::size_t>(side)];
}

}  // namespace

bool SketchWalk::Walk(Direction side, float seconds) {
    const Vector2 step = StepTowards(side);
    const bool staysOnLine = step == StepTowards(heading) || step == -StepTowards(heading);
    const bool isAtNode = (place - lastNode.Place()).Length() <= NodeRadius;
    if (!staysOnLine) place = lastNode.Place();
    if (!staysOnLine && !isAtNode) return false;
    heading = side;

    const auto inGrid = [](float value) { return std::clamp(value, 0.0f, static_cast<float>(GridWidth - 1)); };
    place += step * (seconds / SecondsPerStep);
    place = {inGrid(place.X), inGrid(place.Y)};

    const Node nearest{static_cast<int>(std::lround(place.X)), static_cast<int>(std::lround(place.Y))};
    if (nearest == lastNode || (place - nearest.Place()).Length() > NodeRadius) return false;
    lastNode = nearest;
    lines.push_back({nearest, side});
    return true;
}

}  // namespace App
