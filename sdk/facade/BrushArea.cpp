/*
 * Translates the areas of the games, and the keys that stand in for a brush, into the regions and
 * directions of the SDK. The functions keep no state and answer None where nothing fits.
 */
#include "sdk/facade/BrushArea.h"

#include <algorithm>
#include <string_view>

namespace Molarix::Mobile::UIKit {

using SDK::Core::BrushingDirection;
using SDK::Core::BrushingRegion;

BrushingRegion GetRegionFromArea(BrushArea area) {
    // In the order of BrushArea, whose value is the index; a change to one needs the same change
    // in the other. Both halves of an outer front give the same region.
    constexpr BrushingRegion regions[] = {
        BrushingRegion::OuterTopRight,     BrushingRegion::InnerTopRight,     BrushingRegion::SurfaceTopRight,
        BrushingRegion::OuterTopLeft,      BrushingRegion::InnerTopLeft,      BrushingRegion::SurfaceTopLeft,
        BrushingRegion::OuterBottomRight,  BrushingRegion::InnerBottomRight,  BrushingRegion::SurfaceBottomRight,
        BrushingRegion::OuterBottomLeft,   BrushingRegion::InnerBottomLeft,   BrushingRegion::SurfaceBottomLeft,
        BrushingRegion::OuterTopMiddle,    BrushingRegion::OuterTopMiddle,    BrushingRegion::InnerTopMiddle,
        BrushingRegion::OuterBottomMiddle, BrushingRegion::OuterBottomMiddle, BrushingRegion::InnerBottomMiddle,
    };
    // A negative value becomes a huge index here and so fails the range check too.
    const auto index = static_cast<std::size_t>(area);
    return index < std::size(regions) ? regions[index] : BrushingRegion::None;
}

BrushingDirection GetDirectionFromKeyboardInput(const IsKeyHeld& isHeld) {
    // With several keys held, the first group that matches wins, in the order Up, Down, Right,
    // Left. GetRegionFromKeyboardInput goes by the lowest key instead: 4 and B together give Up,
    // but OuterTopRight.
    if (std::ranges::any_of(std::string_view("02B"), isHeld)) return BrushingDirection::Up;
    if (std::ranges::any_of(std::string_view("13E"), isHeld)) return BrushingDirection::Down;
    if (std::ranges::any_of(std::string_view("4578CF"), isHeld)) return BrushingDirection::Right;
    if (std::ranges::any_of(std::string_view("69AD"), isHeld)) return BrushingDirection::Left;
    return BrushingDirection::None;
}

BrushingRegion GetRegionFromKeyboardInput(const IsKeyHeld& isHeld) {
    constexpr std::string_view keys = "0123456789ABCDEF";
    constexpr BrushingRegion regions[] = {
        BrushingRegion::SurfaceTopRight,   BrushingRegion::SurfaceBottomRight, BrushingRegion::SurfaceTopLeft,
        BrushingRegion::SurfaceBottomLeft, BrushingRegion::OuterTopRight,      BrushingRegion::OuterTopMiddle,
        BrushingRegion::OuterTopLeft,      BrushingRegion::OuterBottomRight,   BrushingRegion::OuterBottomMiddle,
        BrushingRegion::OuterBottomLeft,   BrushingRegion::InnerTopRight,      BrushingRegion::InnerTopMiddle,
        BrushingRegion::InnerTopLeft,      BrushingRegion::InnerBottomRight,   BrushingRegion::InnerBottomMiddle,
        BrushingRegion::InnerBottomLeft,
    };
    const auto held = std::ranges::find_if(keys, isHeld);
    // The position of the key is the index of its region, so B, at 11, gives InnerTopMiddle.
    return held != keys.end() ? regions[held - keys.begin()] : BrushingRegion::None;
}

}  // namespace Molarix::Mobile::UIKit
