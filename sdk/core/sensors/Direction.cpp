/*
 * Works out the brushing direction from the acceleration. A sample goes through the filter,
 * Classify turns the smoothed vector into an angle and finds the sector that holds it, and the
 * answer joins the recent ones, whose most frequent value is the result. The borders depend on the
 * region expected at that moment. Initialise has to come before the first packet, since Classify
 * reads its limit from the configuration.
 */
#include "sdk/core/sensors/Direction.h"

#include <cmath>
#include <cstddef>
#include <optional>

#include "sdk/core/sensors/MostFrequent.h"
#include "sdk/core/sensors/StatusPacket.h"

namespace Molarix::Mobile::SDK::Core {

namespace {

// In degrees. Up begins at the first border, Left at the second, Down at the third, and Right
// is what remains around 0.
struct Sectors {
    int Up;
    int Left;
    int Down;
    int Right;
};

// clang-format off
constexpr Sectors SectorsOfRegions[] = {
    //                        up  left  down  right
    /* None                */ {45, 135, 225, 315},
    /* InnerBottomRight    */ {45, 110, 225, 340},
    /* InnerBottomMiddle   */ {70, 110, 217, 324},
    /* InnerBottomLeft     */ {70, 135, 200, 315},
    /* InnerTopLeft        */ {45, 160, 225, 290},
    /* InnerTopMiddle      */ {36, 143, 250, 290},
    /* InnerTopRight       */ {20, 135, 250, 315},
    /* OuterTopRight       */ {70, 135, 225, 290},
    /* OuterTopMiddle      */ {55, 125, 235, 305},
    /* OuterTopLeft        */ {45, 110, 250, 315},
    /* OuterBottomLeft     */ {45, 110, 250, 315},
    /* OuterBottomMiddle   */ {55, 125, 235, 305},
    /* OuterBottomRight    */ {70, 135, 225, 290},
    /* SurfaceBottomLeft   */ {45, 135, 200, 340},
    /* SurfaceBottomRight  */ {45, 135, 200, 340},
    /* SurfaceTopLeft      */ {20, 160, 225, 315},
    /* SurfaceTopRight     */ {20, 160, 225, 315},
};
// clang-format on

// A region without sectors of its own uses those of None.
Sectors SectorsOf(BrushingRegion region) {
    const auto index = static_cast<std::size_t>(region);
    return SectorsOfRegions[index < std::size(SectorsOfRegions) ? index : 0];
}

// Enlarges the sector of the last answer at both ends, so that an angle wavering at a border does
// not flip the result. After Up, the borders 45 and 135 become 42 and 138, and 137 is still Up
// instead of Left.
void Widen(Sectors& sectors, BrushingDirection direction) {
    constexpr int hysteresis = 3;
    const auto widen = [](int& start, int& end) {
        start -= hysteresis;
        end += hysteresis;
    };
    switch (direction) {
        case BrushingDirection::Up:
            return widen(sectors.Up, sectors.Left);
        case BrushingDirection::Left:
            return widen(sectors.Left, sectors.Down);
        case BrushingDirection::Down:
            return widen(sectors.Down, sectors.Right);
        case BrushingDirection::Right:
            // Right runs across 0, so it ends where Up begins.
            return widen(sectors.Right, sectors.Up);
        case BrushingDirection::None:
            return;
    }
}

}  // namespace

void Direction::Initialise(const DeviceConfiguration& deviceConfiguration) {
    configuration = &deviceConfiguration.Peripherals.Speed;
}

void Direction::ProcessMeasurement(Engine::ByteView packet) {
    if (dropEveryOtherSample) {
        // Skips one of two packets before the filter, so neither the smoothing nor the vote sees
        // it.
        lastDropped = !lastDropped;
        if (lastDropped) return;
    }
    const std::optional<Engine::Vector3> counts = ReadVector(packet, PacketByte::Acceleration);
    if (!counts) return;
    filter.Feed(*counts * GPerCount);
    // Classify runs before the push, so inside it the newest entry is still the answer to the
    // previous sample.
    recent.Push(Classify());
    voted = MostFrequent(recent);
}

BrushingDirection Direction::Classify() {
    // Returns before the angle is computed, so angleDegrees keeps its old value. The None that is
    // pushed leaves the borders as they are for the next sample.
    if (GetDynamicsFiltered() * 1000 < configuration->TargetNoneLimit) return BrushingDirection::None;

    const Engine::Vector3& pull = filter.RawFiltered;
    // The angle is 0 along -Y and grows towards -X, so a pull of (-1, 0, 0) gives 90 degrees,
    // which is Up in the row of None. A negative result is moved up by one turn.
    float angle = static_cast<float>(std::atan2(-double(pull.X), -double(pull.Y)));
    if (angle < 0) angle += 2 * Engine::Pi;
    angleDegrees = angle * 57.29578f;

    Sectors sectors = SectorsOf(region.GetExpectedRegion());
    if (!recent.IsEmpty()) Widen(sectors, recent.Newest());
    // The tests need borders in rising order, as the first one above the angle decides. Right is
    // cut in two by 0: 10 degrees is caught here, 350 by the last return.
    if (angleDegrees < sectors.Up) return BrushingDirection::Right;
    if (angleDegrees < sectors.Left) return BrushingDirection::Up;
    if (angleDegrees < sectors.Down) return BrushingDirection::Left;
    if (angleDegrees < sectors.Right) return BrushingDirection::Down;
    return BrushingDirection::Right;
}

}  // namespace Molarix::Mobile::SDK::Core
