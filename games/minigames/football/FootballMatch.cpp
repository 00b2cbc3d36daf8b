/*
 * Counts the seconds of an interval and how long the asked side is brushed in it, and turns that
 * into points; AskNext has to come first, as it sets the side.
 */
#include "games/minigames/football/FootballMatch.h"

#include <algorithm>
#include <cmath>

namespace App {

void FootballMatch::AskNext(const std::array<bool, SideCount>& isDone) {
    if (next >= order.size()) {
        random.Shuffle(order);
        next = 0;
    }
    // The limit ends the search when all sides are done.
    for (int i = 0; i < SideCount && isDone[static_cast<std::size_t>(order[next])]; ++i) next = (next + 1) % SideCount;
    asked = order[next++];
    time = std::max(0.0f, time - IntervalSeconds);  // so that the last shot still comes within the time
    brushedSeconds = 0;
}

bool FootballMatch::Play(Direction brushed, float seconds) {
    if (brushed == asked) brushedSeconds += seconds;
    const float before = time;
    time += seconds;
    constexpr float shot = IntervalSeconds - ShotSeconds;
    return before < shot && time >= shot;
}

int FootballMatch::CountPoints() const {
    if (brushedSeconds < SecondsForGoal) return 0;
    // Halves round to even by default: 8.5 gives 8 * 5 - 20 = 20.
    return static_cast<int>(std::nearbyint(brushedSeconds)) * 5 - 20;
}

}  // namespace App
