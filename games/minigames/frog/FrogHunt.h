#pragma once

#include <array>
#include <optional>

#include "app/shell/AppState.h"
#include "engine/core/Geometry.h"
#include "engine/core/Random.h"

namespace App {

// A frog, four insects around it, and a tongue that hunts the one on the side being brushed.
//
// It aims for 3 s, or not at all once the side is done; then it snaps. A new insect comes for each
// that was eaten, until the side is done. Places are in world units, with the frog's mouth at the
// origin.
class FrogHunt {
public:
    enum class TongueState { Resting, Aiming, Shaking, Catching, Returning, Chewing };
    static constexpr std::array<Vector2, SideCount> Homes{{{0, 2.7f}, {0, -2.5f}, {-1.95f, 0.5f}, {1.95f, 0.5f}}};

    static constexpr float WanderRange = 0.2f;  // from there

    struct Insect {
        enum class State { Arriving, Hovering, OnTongue, Away, Leaving, Gone };

        Insect::State State = State::Arriving;
        Vector2 Place;
        Vector2 Target;
        float SecondsAway = 0;

        bool IsThere() const { return State == State::Arriving || State == State::Hovering; }
        bool IsShown() const { return State != State::Away && State != State::Gone; }
    };

    struct Moment {
        std::optional<Direction> Caught;     // the tongue has reached it
        std::optional<Direction> Swallowed;  // it is in the mouth
        std::optional<Direction> Burst;      // instead of flying off
    };

    // Snowflakes have no wings: those that are not needed any longer burst.
    explicit FrogHunt(Random& random, bool areFlakes = false);

    Moment Step(Direction side, bool isTooFast, const std::array<bool, SideCount>& isDone, float seconds);

    // Before and after the hunt the insects fly about.
    void Wait(float seconds);

    TongueState GetTongueState() const { return tongue; }
    Vector2 GetTongueTip() const { return tip; }
    // The side of the insect that the frog has in mind.
    Direction GetTarget() const { return target; }
    const Insect& GetInsect(Direction side) const { return ForSide(insects, side); }

private:
    Insect& At(Direction side) { return ForSide(insects, side); }
    void Arrive(Direction side);
    void Fly(Direction side, bool isDone, float seconds);
    Vector2 WanderFrom(Vector2 home);
    void Aim(float seconds);

    Random& random;
    const bool areFlakes;
    std::array<Insect, SideCount> insects;
    TongueState tongue = TongueState::Resting;
    Vector2 tip;
    Direction target = Direction::NONE;
    float stateSeconds = 0;  // of aiming or chewing
};

}  // namespace App
