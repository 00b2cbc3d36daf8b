#pragma once

#include <functional>

#include "sdk/core/device/DeviceEnums.h"

namespace Molarix::Mobile::UIKit {

// The parts of the mouth as the games go through them. The fronts count twice on the outside,
// once for each half.
enum class BrushArea {
    OUTER_TOP_RIGHT,
    INNER_TOP_RIGHT,
    SURFACE_TOP_RIGHT,
    OUTER_TOP_LEFT,
    INNER_TOP_LEFT,
    SURFACE_TOP_LEFT,
    OUTER_BOTTOM_RIGHT,
    INNER_BOTTOM_RIGHT,
    SURFACE_BOTTOM_RIGHT,
    OUTER_BOTTOM_LEFT,
    INNER_BOTTOM_LEFT,
    SURFACE_BOTTOM_LEFT,
    OUTER_TOP_CENTRE_Left,
    OUTER_TOP_CENTRE_Right,
    INNER_TOP_CENTRE,
    OUTER_BOTTOM_CENTRE_Left,
    OUTER_BOTTOM_CENTRE_Right,
    INNER_BOTTOM_CENTRE,
};

SDK::Core::BrushingRegion GetRegionFromArea(BrushArea area);

// Keys in place of a brush: 0 to 9 and A to F. The function tells whether a key is held.
using IsKeyHeld = std::function<bool(char key)>;
SDK::Core::BrushingDirection GetDirectionFromKeyboardInput(const IsKeyHeld& isHeld);
SDK::Core::BrushingRegion GetRegionFromKeyboardInput(const IsKeyHeld& isHeld);

}  // namespace Molarix::Mobile::UIKit
