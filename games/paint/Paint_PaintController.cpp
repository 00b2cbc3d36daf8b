/*
 * Builds a picture from its shapes and keeps, for each side, a queue of those still to be painted.
 * Paint works on the front shape of a queue and drops it once it reports that it is done, while
 * parts keeps the painted ones too, for colouring.
 */
#include "games/paint/Paint_PaintController.h"

#include <utility>

#include "engine/scene/GameObject.h"

namespace App {

using ToolPlaces = Paint_PaintObjectController::ToolPlaces;

void Paint_PaintController::OnCreated() {
    for (const PaintImage::Shape& shape : PaintImage::Find(number).Shapes) {
        GameObject& object = Object().AddChild();
        if (shape.Side == Direction::NONE) {
            object.Transform.Position = shape.Area.Center();
            object.Add<SpriteRenderer>(shape.Sprite);
            continue;
        }
        parts.push_back(&object.Add<Paint_PaintObjectController>(shape));
        ForSide(left, shape.Side).push_back(parts.back());
    }
    for (const Parts& group : left) {
        for (Paint_PaintObjectController* part : group) {
            // With a sidesTime of 30 and four shapes on a side, each gets (30 - 1) / 4 = 7.25
            // seconds.
            part->SetPaintTime((sidesTime - 1) / static_cast<float>(group.size()));
        }
    }
}

ToolPlaces Paint_PaintController::GetToolPosition(Direction side, Vector2 rest) const {
    return CanPaint(side) ? LeftOf(side).front()->GetToolPosition() : ToolPlaces{rest, rest, rest};
}

ToolPlaces Paint_PaintController::Paint(Direction side, float seconds, float sideSeconds, Vector2 rest) {
    // Read before painting, since a shape that finishes leaves the queue and the next one has its
    // edge elsewhere.
    const ToolPlaces places = GetToolPosition(side, rest);
    // Once the side's time is up, each call finishes one more shape, however little it was
    // painted.
    if (CanPaint(side) && LeftOf(side).front()->Paint(seconds, sideSeconds >= sidesTime)) {
        Parts& group = ForSide(left, side);
        group.erase(group.begin());
    }
    return places;
}

void Paint_PaintController::SetFinalColours(const Colours& colours) {
    for (Paint_PaintObjectController* part : parts) {
        part->SetPatternColour(ForSide(colours, part->GetSide()));
        part->SetBackgroundColour(Colors::White);
    }
}

void Paint_PaintController::Finish(Direction side) {
    for (Paint_PaintObjectController* part : std::exchange(ForSide(left, side), {})) part->Paint(0, true);
}

}  // namespace App
