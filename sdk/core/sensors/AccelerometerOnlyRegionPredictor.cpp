/*
 * Confirms or rejects the region that the game expects. Predict asks Region for it, looks up which
 * directions fit there and tests the current direction against them. Region and Direction are held
 * by reference, so they have to outlive the predictor.
 */
#include "sdk/core/sensors/AccelerometerOnlyRegionPredictor.h"

#include <cstddef>

#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK::Core {

namespace {

// Gives each direction a bit of its own, so that a set of them fits into one int.
constexpr int Bit(BrushingDirection direction) {
    return 1 << static_cast<int>(direction);
}
constexpr int Up = Bit(BrushingDirection::Up);
constexpr int Down = Bit(BrushingDirection::Down);
constexpr int Left = Bit(BrushingDirection::Left);
constexpr int Right = Bit(BrushingDirection::Right);

// Indexed by the value of BrushingRegion, so the rows have to follow the enum's order, and a new
// region needs a row. With 0 no direction fits.
constexpr int DirectionsOfRegions[] = {
    /* None               */ 0,
    /* InnerBottomRight   */ Down | Left,
    /* InnerBottomMiddle  */ Down | Left | Right,
    /* InnerBottomLeft    */ Down | Right,
    /* InnerTopLeft       */ Up | Right,
    /* InnerTopMiddle     */ Up | Left | Right,
    /* InnerTopRight      */ Up | Left,
    /* OuterTopRight      */ Right,
    /* OuterTopMiddle     */ Left | Right,
    /* OuterTopLeft       */ Left,
    /* OuterBottomLeft    */ Left,
    /* OuterBottomMiddle  */ Left | Right,
    /* OuterBottomRight   */ Right,
    /* SurfaceBottomLeft  */ Down,
    /* SurfaceBottomRight */ Down,
    /* SurfaceTopLeft     */ Up,
    /* SurfaceTopRight    */ Up,
    /* Transition         */ 0,
};

}  // namespace

AccelerometerOnlyRegionPredictor::AccelerometerOnlyRegionPredictor(const Region& region, const Direction& direction)
    : region(region), direction(direction) {
    LogDebug("Using AccelerometerOnly region predictor.");
}

std::optional<BrushingRegion> AccelerometerOnlyRegionPredictor::Predict() {
    const BrushingRegion expected = region.GetExpectedRegion();
    const int directions = DirectionsOfRegions[static_cast<std::size_t>(expected)];
    // If InnerBottomRight is expected, Left is in Down | Left and confirms it, while Up gives
    // None. A misfit is reported as None, not as an empty optional.
    return (directions & Bit(direction.GetBrushingDirection())) != 0 ? expected : BrushingRegion::None;
}

}  // namespace Molarix::Mobile::SDK::Core
