/*
 * Runs the rules of the hunt without drawing anything: one state machine for the tongue and one
 * for each insect. Step first flies the insects, then moves the tongue on by at most one state,
 * and reports what happened in that step alone, so a caller has to look at each result. The usual
 * round is resting, aiming, catching, returning and chewing. The two machines meet in the target,
 * whose insect the tongue takes over when it is caught and hands back as Away at the mouth.
 */
#include "games/minigames/frog/FrogHunt.h"

#include <algorithm>

#include "engine/core/MoveTowards.h"

namespace App {

namespace {

// Units per second, and seconds.
constexpr float WanderSpeed = 0.04f;
constexpr float LeavingSpeed = WanderSpeed * 14;
constexpr float AimingSpeed = 1;
constexpr float SnapSpeed = 14;
constexpr float ReturnSpeed = 26;
constexpr float AimingSeconds = 3;
constexpr float ChewingSeconds = 1.6f;
constexpr float AwaySeconds = 1.6f;

constexpr float LongestAim = 1.15f;   // how far the tongue hangs out while it aims
constexpr float BeyondScreen = 3.7f;  // from an insect's home

Vector2 HomeOf(Direction side) {
    return ForSide(FrogHunt::Homes, side);
}

}  // namespace

FrogHunt::FrogHunt(Random& random, bool areFlakes) : random(random), areFlakes(areFlakes) {
    for (const Direction side : AllSides) Arrive(side);
}

FrogHunt::Moment FrogHunt::Step(Direction side, bool isTooFast, const std::array<bool, SideCount>& isDone,
                                float seconds) {
    const auto done = [&](Direction direction) { return ForSide(isDone, direction); };
    for (const Direction each : AllSides) Fly(each, done(each), seconds);

    Moment moment;
    switch (tongue) {
        case TongueState::Resting:
            // Aiming starts only with the tongue fully in and at a fit speed. After a change of
            // side this delay is short: 1.15 units at 14 per second take 0.08 s.
            if (!MoveTowards(tip, {}, SnapSpeed * seconds) || side == Direction::NONE || isTooFast) break;
            tongue = TongueState::Aiming;
            target = side;
            stateSeconds = 0;
            break;
        case TongueState::Aiming:
            // Without a side nothing happens here, so a pause keeps the seconds already aimed.
            // Another side sends the tongue back to rest, where the count starts at 0. Shaking
            // keeps both target and count: after 2.5 s of aiming, 0.5 s are left when it ends.
            if (isTooFast) {
                tongue = TongueState::Shaking;
            } else if (side != Direction::NONE && side != target) {
                tongue = TongueState::Resting;
            } else if (side != Direction::NONE) {
                Aim(seconds);
                if (At(target).IsThere() && (stateSeconds >= AimingSeconds || done(target))) {
                    tongue = TongueState::Catching;
                }
            }
            break;
        case TongueState::Shaking:
            if (!isTooFast) tongue = TongueState::Aiming;
            break;
        case TongueState::Catching:
            // From here on the brushed side no longer matters to the tongue: a catch that has
            // begun is finished and swallowed.
            if (!MoveTowards(tip, At(target).Place, SnapSpeed * seconds)) break;
            At(target).State = Insect::State::OnTongue;
            tongue = TongueState::Returning;
            moment.Caught = target;
            break;
        case TongueState::Returning: {
            const bool isHome = MoveTowards(tip, {}, ReturnSpeed * seconds);
            // Fly leaves an insect on the tongue alone, so it has to be carried along here.
            At(target).Place = tip;
            if (!isHome) break;
            At(target).State = Insect::State::Away;
            At(target).SecondsAway = 0;
            tongue = TongueState::Chewing;
            stateSeconds = 0;
            moment.Swallowed = target;
            break;
        }
        case TongueState::Chewing:
            stateSeconds += seconds;
            if (stateSeconds >= ChewingSeconds) tongue = TongueState::Resting;
            break;
    }

    // While the frog is busy, an insect whose side is done understands that it is next, and leaves.
    const bool isBusy = tongue >= TongueState::Catching;
    // Busy is a comparison in the order of the enum, so Catching, Returning and Chewing must
    // remain its last values. The target is exempt, as the tongue is still dealing with it.
    if (isBusy && side != Direction::NONE && side != target && done(side) && At(side).IsThere()) {
        At(side).State = areFlakes ? Insect::State::Gone : Insect::State::Leaving;
        if (areFlakes) moment.Burst = side;
        At(side).Target = HomeOf(side) + Towards(side) * BeyondScreen;
    }
    return moment;
}

void FrogHunt::Wait(float seconds) {
    // The tongue isn't touched, so its state and its count of seconds stand still until the next
    // Step.
    for (const Direction side : AllSides) Fly(side, false, seconds);
}

void FrogHunt::Aim(float seconds) {
    stateSeconds += seconds;
    const Vector2 way = HomeOf(target);
    // The way home is cut to a length of 1.15: for (0, 2.7) the tip goes to (0, 1.15). It is there
    // after about 1.15 s and hangs out for the rest of the aiming.
    MoveTowards(tip, way * (LongestAim / way.Length()), AimingSpeed * seconds);
}

void FrogHunt::Arrive(Direction side) {
    Insect& insect = At(side);
    const Vector2 out = Towards(side);
    const float aside = random.Range(-BeyondScreen, BeyondScreen);
    // Swapping X and Y of a straight direction gives the one across it: (0, 1) becomes (1, 0). The
    // insect starts 3.7 outside its home and up to 3.7 to either side.
    insect.Place = HomeOf(side) + out * BeyondScreen + Vector2(out.Y, out.X) * aside;
    insect.Target = WanderFrom(HomeOf(side));
    insect.State = Insect::State::Arriving;
}

void FrogHunt::Fly(Direction side, bool isDone, float seconds) {
    Insect& insect = At(side);
    switch (insect.State) {
        case Insect::State::Arriving: {
            const bool comesFromAside = side == Direction::LEFT || side == Direction::RIGHT;
            // Each step covers a share of what is left, so the flight slows down near the end:
            // 3.8% for a side insect at 0.02 s. The limit of 1 keeps a long frame from
            // overshooting. As the rest never quite vanishes, 0.01 counts as arrived.
            const float share = std::min(1.0f, (comesFromAside ? 1.9f : 1.3f) * seconds);
            insect.Place += (insect.Target - insect.Place) * share;
            if ((insect.Target - insect.Place).Length() < 0.01f) insect.State = Insect::State::Hovering;
            break;
        }
        case Insect::State::Hovering:
            if (MoveTowards(insect.Place, insect.Target, WanderSpeed * seconds))
                insect.Target = WanderFrom(HomeOf(side));
            break;
        case Insect::State::Leaving:
            if (MoveTowards(insect.Place, insect.Target, LeavingSpeed * seconds)) insect.State = Insect::State::Gone;
            break;
        case Insect::State::Away:
            insect.SecondsAway += seconds;
            if (insect.SecondsAway < AwaySeconds) break;
            // Only a side that isn't done gets another insect. Gone has no way back.
            if (isDone) {
                insect.State = Insect::State::Gone;
            } else {
                Arrive(side);
            }
            break;
        case Insect::State::OnTongue:
        case Insect::State::Gone:
            break;
    }
}

Vector2 FrogHunt::WanderFrom(Vector2 home) {
    return home + Vector2(random.Range(-WanderRange, WanderRange), random.Range(-WanderRange, WanderRange));
}

}  // namespace App
