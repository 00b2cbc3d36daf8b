/*
 * Keeps a queue of what the hand will do and plays it back as time passes. The Brush methods, the
 * pauses and the switching all end in Do, which appends a step; Pass takes time off the front and
 * tells the grip for it. Switching the motor is a step without duration, so it never delays what
 * follows.
 */
#include "sim/brush/Hand.h"

#include <algorithm>
#include <cstddef>

#include "engine/core/Random.h"

namespace Sim {

namespace {

struct Place {
    Sim::Direction Direction;
    float Heading;
};

// How a hand holds the brush in each region: nowhere as in another one, and in each direction as
// often as in the others.
constexpr Place Places[] = {
    /* InnerBottomRight   */ {Direction::Left, 60},
    /* InnerBottomMiddle  */ {Direction::Down, 0},
    /* InnerBottomLeft    */ {Direction::Down, -60},
    /* InnerTopLeft       */ {Direction::Right, -60},
    /* InnerTopMiddle     */ {Direction::Up, 0},
    /* InnerTopRight      */ {Direction::Up, 60},
    /* OuterTopRight      */ {Direction::Right, 70},
    /* OuterTopMiddle     */ {Direction::Right, 20},
    /* OuterTopLeft       */ {Direction::Left, -70},
    /* OuterBottomLeft    */ {Direction::Left, -110},
    /* OuterBottomMiddle  */ {Direction::Left, -20},
    /* OuterBottomRight   */ {Direction::Right, 110},
    /* SurfaceBottomLeft  */ {Direction::Down, -30},
    /* SurfaceBottomRight */ {Direction::Down, 30},
    /* SurfaceTopLeft     */ {Direction::Up, -30},
    /* SurfaceTopRight    */ {Direction::Up, 30},
};
// Also the number of regions, so the table needs one row for each, in the order of the enum.
constexpr int RegionCount = std::size(Places);

}  // namespace

Hand& Hand::Do(Grip grip, Duration time) {
    steps.push_back({grip, time});
    return *this;
}

Hand& Hand::Brush(Direction direction, Duration time, Stroke stroke) {
    return Do({.Direction = direction, .Stroke = stroke}, time);
}

Hand& Hand::Brush(Region region, Duration time, Stroke stroke) {
    // Regions count from 1, rows from 0.
    const Place& place = Places[static_cast<std::size_t>(region) - 1];
    return Do({.Direction = place.Direction, .Stroke = stroke, .Heading = place.Heading}, time);
}

Direction Hand::DirectionIn(Region region) {
    return Places[static_cast<std::size_t>(region) - 1].Direction;
}

Hand& Hand::BrushTeeth(Duration time) {
    SwitchOn();
    // Two minutes give each of the 16 regions 7.5 s.
    for (int region = 1; region <= RegionCount; ++region) Brush(static_cast<Region>(region), time / RegionCount);
    return SwitchOff();
}

Hand& Hand::BrushFreely(Duration time, std::uint64_t seed) {
    Engine::Random random(seed);
    SwitchOn();
    while (time > Duration::zero()) {
        // The last step is cut to what is left, so all together last exactly the time given.
        const Duration next = std::min<Duration>(time, random.Range(500, 8000) * 1ms);
        time -= next;
        if (random.Chance(0.1f)) {
            Pause(next);
            continue;
        }
        // Initializers in braces are evaluated from left to right, so the same seed gives the same
        // strokes.
        const Stroke stroke{.Speed = random.Chance(0.6f) ? Speed::Good : static_cast<Speed>(random.Range(0, 5)),
                            .Newtons = random.Chance(0.1f) ? Stroke::TooHard : random.Range(0.3f, 1.0f)};
        Brush(static_cast<Region>(random.Range(1, RegionCount + 1)), next, stroke);
    }
    return SwitchOff();
}

// Can be zero while IsDone is still false, if only switching is left.
Duration Hand::TimeLeft() const {
    Duration left{};
    for (const Step& step : steps) left += step.Left;
    return left;
}

// Drops the steps that end within the time and shortens the one that goes on. The grip is that of
// the first step with a duration, but the motor follows the last switch met. After SwitchOn and 10
// s of brushing, Pass(3s) returns the brushing with the motor on and leaves 7 s.
Grip Hand::Pass(Duration time) {
    Grip grip;
    std::optional<bool> motor;
    for (bool isChosen = false; !steps.empty(); steps.pop_front()) {
        Step& step = steps.front();
        if (step.Grip.Motor) motor = step.Grip.Motor;
        if (step.Left > Duration::zero() && !std::exchange(isChosen, true)) grip = step.Grip;
        if (step.Left > time) {
            step.Left -= time;
            // Leaves before pop_front, so the shortened step stays in front.
            break;
        }
        time -= step.Left;
    }
    grip.Motor = motor;
    return grip;
}

}  // namespace Sim
