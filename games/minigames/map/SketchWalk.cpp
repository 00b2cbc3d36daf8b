/*
 * Keeps a place on the grid and the lines walked so far, and finds the fields they enclose. Walk
 * moves the place and records a line whenever another node is reached; TakeClosedFields then
 * floods the grid from outside, stopped by those lines, and gives back what stayed dry and was not
 * given before.
 */
#include "games/minigames/map/SketchWalk.h"

#include <algorithm>
#include <cmath>

namespace App {

namespace {

// As near to a node counts as being there.
constexpr float NodeRadius = 0.2f;

Vector2 WithinGrid(Vector2 place) {
    const auto limit = [](float value) {
        return std::clamp(value, 0.0f, static_cast<float>(SketchWalk::GridWidth - 1));
    };
    return {limit(place.X), limit(place.Y)};
}

}  // namespace

bool SketchWalk::Walk(Direction side, float seconds) {
    const Vector2 step = Towards(side);
    const bool staysOnLine = step == Towards(heading) || step == -Towards(heading);
    // Measured before the next line puts the place back, or each turn would seem to start at a
    // node.
    const bool isAtNode = (place - lastNode.Place()).Length() <= NodeRadius;
    if (!staysOnLine) place = lastNode.Place();
    if (!staysOnLine && !isAtNode) return false;
    heading = side;

    place = WithinGrid(place + step * (seconds / SecondsPerStep));

    const Node nearest{static_cast<int>(std::lround(place.X)), static_cast<int>(std::lround(place.Y))};
    if (nearest == lastNode || (place - nearest.Place()).Length() > NodeRadius) return false;
    // Sorted, so that a line is the same one in both directions. The insertion copies both nodes
    // before lastNode changes.
    walked.insert(std::minmax(lastNode, nearest));
    lastNode = nearest;
    lines.push_back({nearest, side});
    return true;
}

// Limiting changes only places off the grid: right of (9, 4) is (10, 4), which becomes (9, 4)
// again, so the answer is false.
bool SketchWalk::LeadsOn(Direction side) const {
    const Vector2 next = lastNode.Place() + Towards(side);
    return next == WithinGrid(next);
}

// What cannot be reached from outside without crossing a line.
std::vector<SketchWalk::Node> SketchWalk::TakeClosedFields() {
    constexpr int outside = -1;  // around the grid there is a ring of fields
    std::set<Node> open{{outside, outside}};
    std::vector<Node> toVisit(open.begin(), open.end());
    while (!toVisit.empty()) {
        const auto [x, y] = toVisit.back();
        toVisit.pop_back();
        // Each neighbour, and the ends of the line between.
        const struct {
            Node Field;
            Node From;
            Node To;
        } neighbours[] = {{{x, y + 1}, {x, y + 1}, {x + 1, y + 1}},
                          {{x, y - 1}, {x, y}, {x + 1, y}},
                          {{x - 1, y}, {x, y}, {x, y + 1}},
                          {{x + 1, y}, {x + 1, y}, {x + 1, y + 1}}};
        for (const auto& [field, from, to] : neighbours) {
            const bool exists =
                std::min(field.Column, field.Row) >= outside && std::max(field.Column, field.Row) < GridWidth;
            if (exists && !HasLine(from, to) && open.insert(field).second) toVisit.push_back(field);
        }
    }
    std::vector<Node> found;
    for (int column = 0; column + 1 < GridWidth; ++column) {
        for (int row = 0; row + 1 < GridWidth; ++row) {
            const Node field{column, row};
            // insert tells whether the field is new, which keeps fields of earlier calls out.
            if (!open.contains(field) && closed.insert(field).second) found.push_back(field);
        }
    }
    return found;
}

}  // namespace App
