/*
 * Start announces the first side, and Step announces another once the interval has run out.
 * Between Announce and ChangeDirection isTurning holds Step back, so the caller must report each
 * finished turn or no further side comes. A single child's sides use up toCome, and Step stays
 * silent once it is empty.
 */
#include "games/dance/Dance_ChoreographerScript.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace App {

namespace {

constexpr float WishedInterval = 10;

}  // namespace

// A sidesTime of 30 gives 30 / 10 = 3 intervals per side; with four sides a playTime of 120 makes
// each 120 / 12 = 10 seconds. intervalLength is computed from arrowCountPerSide, which must stay
// declared before it.
Dance_ChoreographerScript::Dance_ChoreographerScript(float playTime, float sidesTime, bool isSinglePlayer,
                                                     std::uint64_t seed)
    : isSinglePlayer(isSinglePlayer),
      random(seed),
      arrowCountPerSide(static_cast<int>(std::nearbyint(sidesTime / WishedInterval))),
      intervalLength(playTime / static_cast<float>(SideCount * arrowCountPerSide)) {
    toCome.fill(arrowCountPerSide);
}

Direction Dance_ChoreographerScript::Start(const Ranking& ranking) {
    intervalTimer = 0;
    return Announce(ranking);
}

std::optional<Direction> Dance_ChoreographerScript::Step(float seconds, const Ranking& ranking) {
    intervalTimer += seconds;
    const bool isLastShown = std::ranges::all_of(toCome, [](int count) { return count == 0; });
    if (intervalTimer < intervalLength || isTurning || isLastShown) return std::nullopt;
    return Announce(ranking);
}

// Step goes on counting while the arrow turns: at 10.6 of 10 seconds the new interval starts at
// 0.6.
void Dance_ChoreographerScript::ChangeDirection(Direction side) {
    currentDirection = side;
    // The next interval began when the last one ran out, not now.
    if (intervalTimer > 1) intervalTimer = std::abs(intervalTimer - intervalLength);
    isTurning = false;
}

Direction Dance_ChoreographerScript::Announce(const Ranking& ranking) {
    nextDirection = isSinglePlayer ? ChooseForOne(ranking) : ChooseForTwo();
    ++directionsShown[static_cast<std::size_t>(nextDirection)];
    isTurning = true;
    return nextDirection;
}

// Takes the first ranked side that has intervals left, differs from the last one and is behind. If
// none does, the last side is repeated even with none left, so its count stops at 0.
Direction Dance_ChoreographerScript::ChooseForOne(const Ranking& ranking) {
    const auto found = std::ranges::find_if(ranking, [this](Direction side) {
        return ForSide(toCome, side) > 0 && side != nextDirection && IsBehind(side);
    });
    const Direction chosen = found != ranking.end() ? *found : nextDirection;
    int& left = toCome[static_cast<std::size_t>(chosen)];
    left = std::max(0, left - 1);
    return chosen;
}

Direction Dance_ChoreographerScript::ChooseForTwo() {
    if (directionSet.empty()) {
        directionSet = {Direction::UP, Direction::DOWN, Direction::LEFT, Direction::RIGHT};
        random.Shuffle(directionSet);
    }
    const Direction chosen = directionSet.back();
    directionSet.pop_back();
    return chosen;
}

// Compares with the rounded-down mean of the other sides: with counts 1, 1, 1, 0 a side with 1
// fails against 2 / 3 = 0, and the last passes against 3 / 3 = 1.
bool Dance_ChoreographerScript::IsBehind(Direction side) const {
    const int shown = ForSide(directionsShown, side);
    return shown <= (std::accumulate(directionsShown.begin(), directionsShown.end(), 0) - shown) / (SideCount - 1);
}

}  // namespace App
