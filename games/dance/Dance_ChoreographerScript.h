#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <vector>

#include "app/shell/AppState.h"
#include "engine/core/Random.h"

namespace App {

// Decides which side the stage shows, and when that changes.
//
// The session is cut into equal intervals, as many for each side. One child is led to the sides that
// it has brushed least; two children, who brush differently, get every four sides in any order.
class Dance_ChoreographerScript {
public:
    // From those brushed least.
    using Ranking = std::array<Direction, SideCount>;

    Dance_ChoreographerScript(float playTime, float sidesTime, bool isSinglePlayer, std::uint64_t seed);

    // The first side.
    Direction Start(const Ranking& ranking);
    // The next side, when it is time for it. It counts as soon as the arrow has turned to it.
    std::optional<Direction> Step(float seconds, const Ranking& ranking);
    void ChangeDirection(Direction side);

    Direction GetCurrentDirection() const { return currentDirection; }
    float GetIntervalShare() const { return intervalTimer / intervalLength; }

private:
    Direction Announce(const Ranking& ranking);
    Direction ChooseForOne(const Ranking& ranking);
    Direction ChooseForTwo();
    // As often as the others, or less.
    bool IsBehind(Direction side) const;

    const bool isSinglePlayer;
    Random random;
    int arrowCountPerSide;
    float intervalLength;
    float intervalTimer = 0;
    bool isTurning = false;  // the arrow is under way to a new side
    Direction currentDirection = Direction::UP;
    Direction nextDirection = Direction::UP;
    std::array<int, SideCount> toCome{};  // intervals that are still to be handed out
    std::array<int, SideCount> directionsShown{};
    std::vector<Direction> directionSet;  // of two players: what is left of the present four
};

}  // namespace App
