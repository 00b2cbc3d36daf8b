/*
 * Turns frames of brushing into a direction to dance, points and a super meter. Step first takes
 * in the brushed side, through Charge or Rest, then runs down a super move or lets an idle dancer
 * stop, and last looks whether the meter is full. isSuperComplete locks the meter from then until
 * the move is over.
 */
#include "games/dance/Dance_LogicSystem.h"

#include <algorithm>
#include <utility>

namespace App {

namespace {

constexpr std::array PlacesClockwise{0, 2, 3, 1};
constexpr float IdleThreshold = 1;
constexpr float HoldSeconds = 0.125f;  // so that a hand between two sides doesn't make the dancer flicker

}  // namespace

bool Dance_LogicSystem::Step(float seconds, Direction brushed, Direction shown) {
    const Direction before = direction;
    if (brushed == Direction::NONE) {
        idleSeconds += seconds;
        Rest(seconds);
    } else if (brushed == direction || heldSeconds >= HoldSeconds) {
        direction = brushed;
        idleSeconds = 0;
        sideSeconds[static_cast<std::size_t>(brushed)] += seconds;
        if (brushed == shown) {
            Charge(seconds);
        } else {
            wrongSeconds += seconds;
            state = SuccessState::OK;
        }
    }

    if (superPlaying > 0) {
        superPlaying -= seconds;
        if (superPlaying <= 0) {
            superCount = 0;
            isSuperComplete = false;
        }
    } else if (idleSeconds >= IdleThreshold) {
        direction = Direction::NONE;
    }

    // Charge can carry the meter past its top, say from 9.99 to 10.01, and sets it to exactly 10
    // on the next good frame, so comparing for equality works. isSuperComplete keeps this true for
    // a single frame.
    const bool isSuperDue = superCount == GetMaxSuper() && !isSuperComplete;
    if (isSuperDue) {
        isSuperComplete = true;
        superPlaying = SuperSeconds;
        direction = Direction::NONE;
    }
    // After a change, another side is ignored until 0.125 seconds have passed, and its frames add
    // nothing. The count starts at 1, so the very first side is taken at once.
    heldSeconds = direction == before ? heldSeconds + seconds : 0;
    return isSuperDue;
}

void Dance_LogicSystem::Charge(float seconds) {
    state = SuccessState::GOOD;
    wrongSeconds = 0;
    AddPoints(seconds);
    // Points go on growing during a super move, but the meter waits.
    if (isSuperComplete) return;
    superCount = superCount < GetMaxSuper() ? superCount + seconds : GetMaxSuper();
}

// The meter drains at half the speed, and only once the dancer stands still.
void Dance_LogicSystem::Rest(float seconds) {
    if (isSuperComplete || direction != Direction::NONE) return;
    state = SuccessState::BAD;
    superCount = std::max(0.0f, superCount - 0.5f * seconds);
}

void Dance_LogicSystem::Mirror(float seconds, Direction brushed) {
    if (brushed != Direction::NONE) {
        direction = brushed;
        idleSeconds = 0;
        return;
    }
    idleSeconds += seconds;
    if (idleSeconds >= IdleThreshold) direction = Direction::NONE;
}

std::array<Direction, SideCount> Dance_LogicSystem::SortDirections() const {
    std::array sides{Direction::UP, Direction::DOWN, Direction::LEFT, Direction::RIGHT};
    // Equal times are settled by the places, which all differ: times of 3, 1, 1, 0 give the
    // indices 3, 1, 2, 0.
    std::ranges::sort(sides, {}, [this](Direction side) {
        const auto index = static_cast<std::size_t>(side);
        return std::pair(sideSeconds[index], PlacesClockwise[index]);
    });
    return sides;
}

}  // namespace App
