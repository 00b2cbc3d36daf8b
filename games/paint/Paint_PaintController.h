#pragma once

#include <array>
#include <vector>

#include "games/paint/Paint_PaintObjectController.h"

namespace App {

// The picture of a level. The shapes of a side are painted one after the other, so that all are done a
// second before the side has had its share of the brushing.
class Paint_PaintController final : public Component {
public:
    using Colours = std::array<Color, SideCount>;  // by side

    Paint_PaintController(int number, float sidesTime) : number(number), sidesTime(sidesTime) {}

    // There is such a picture.
    bool IsSound() const { return !parts.empty(); }
    bool CanPaint(Direction side) const { return !LeftOf(side).empty(); }
    // One frame on a side that has been brushed that long so far. Returns where the tool was before.
    Paint_PaintObjectController::ToolPlaces Paint(Direction side, float seconds, float sideSeconds, Vector2 rest);
    Paint_PaintObjectController::ToolPlaces GetToolPosition(Direction side, Vector2 rest) const;

    // All white, to be painted in these colours.
    void SetFinalColours(const Colours& colours);

    // Whatever is still white on that side takes its colour.
    void Finish(Direction side);

    void OnCreated() override;

private:
    using Parts = std::vector<Paint_PaintObjectController*>;
    const Parts& LeftOf(Direction side) const { return ForSide(left, side); }

    const int number;
    const float sidesTime;  // the share of a side, in seconds
    Parts parts;
    std::array<Parts, SideCount> left;  // by side, not yet painted
};

}  // namespace App
