#pragma once

#include <cstdint>
#include <deque>
#include <optional>

#include "engine/core/Time.h"

namespace Sim {

using Engine::Duration;
using namespace std::chrono_literals;

enum class Direction { None, Up, Down, Left, Right };

enum class Region {
    InnerBottomRight = 1,
    InnerBottomMiddle,
    InnerBottomLeft,
    InnerTopLeft,
    InnerTopMiddle,
    InnerTopRight,
    OuterTopRight,
    OuterTopMiddle,
    OuterTopLeft,
    OuterBottomLeft,
    OuterBottomMiddle,
    OuterBottomRight,
    SurfaceBottomLeft,
    SurfaceBottomRight,
    SurfaceTopLeft,
    SurfaceTopRight,
};

enum class Speed { VerySlow, Slow, Good, Fast, VeryFast };

struct Stroke {
    static constexpr float Gentle = 0.8f;
    static constexpr float TooHard = 8;

    Sim::Speed Speed = Speed::Good;
    float Newtons = Gentle;  // how hard it presses on the teeth
};

// What the hand does with the brush at one moment.
struct Grip {
    Sim::Direction Direction = Direction::None;  // None: it does not brush
    Sim::Stroke Stroke = {};
    float Heading = 0;               // where the head of the brush points, in degrees from north
    std::optional<bool> Motor = {};  // presses the button if it finds the motor otherwise
};

// The hand of a child, which does one thing after the other.
//
//     brush.Hand().SwitchOn().Brush(Direction::Up, 10s).Brush(Region::OuterTopLeft, 8s, {.Speed = Speed::Fast});
//     loop.RunFor(brush.Hand().TimeLeft());
class Hand {
public:
    Hand& SwitchOn() { return Do({.Motor = true}); }
    Hand& SwitchOff() { return Do({.Motor = false}); }
    Hand& Brush(Direction direction, Duration time, Stroke stroke = {});
    Hand& Brush(Region region, Duration time, Stroke stroke = {});
    // How it holds the brush there.
    static Direction DirectionIn(Region region);
    Hand& Pause(Duration time) { return Do({}, time); }
    // Forgets what was still to come.
    Hand& Stop() {
        steps.clear();
        return *this;
    }

    // A whole brushing: all regions, each for the same time, the motor on.
    Hand& BrushTeeth(Duration time = 2min);
    // As it comes: any direction and speed, now and then too hard, with little pauses.
    Hand& BrushFreely(Duration time, std::uint64_t seed);

    Duration TimeLeft() const;
    bool IsDone() const { return steps.empty(); }

    // What it does now; the time is over after that.
    Grip Pass(Duration time);

private:
    struct Step {
        Sim::Grip Grip;
        Duration Left;
    };
    Hand& Do(Grip grip, Duration time = {});

    std::deque<Step> steps;
};

}  // namespace Sim
