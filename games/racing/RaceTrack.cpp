#include "games/racing/RaceTrack.h"

#include <algorithm>

namespace App {

namespace {

constexpr std::array Pattern{Direction::LEFT, Direction::DOWN, Direction::RIGHT, Direction::UP};
constexpr float Start = -1;  // the car stands in the first chunk

}  // namespace

RaceTrack::RaceTrack(float seconds, int players) : count(static_cast<int>(seconds / 5)) {
    const int rounds = count / SideCount + 1;
    for (int round = 0; round < rounds; ++round) {
        for (const Direction side : Pattern) sides.push_back(players > 1 || round == 0 ? side : Direction::NONE);
    }
    const auto obstacles = static_cast<float>(std::ranges::count(sides, Direction::DOWN));
    const float afterJump = sides.back() == Direction::UP ? 6 : 0;
    firstFinish = 21 * static_cast<float>(sides.size()) + Start - 20 * obstacles + afterJump;
}

float RaceTrack::GetBegin(int chunk) const {
    float begin = Start;
    for (int i = 0; i < chunk; ++i) begin += LengthOf(GetSide(i));
    return begin;
}

void RaceTrack::Decide(int chunk, const std::array<float, SideCount>& brushedSeconds, float secondsForEachSide) {
    if (GetSide(chunk) != Direction::NONE) return;
    // Of those brushed for the same time the first one.
    constexpr std::array order{Direction::LEFT, Direction::UP, Direction::RIGHT, Direction::DOWN};
    const int end = std::min(chunk + 2, static_cast<int>(sides.size()));
    for (int decided = chunk; decided < end; ++decided) {
        std::array<int, SideCount> seconds{};
        std::ranges::transform(brushedSeconds, seconds.begin(), [](float side) { return static_cast<int>(side); });
        for (const int before : {decided - 1, decided - 2}) {
            seconds[static_cast<std::size_t>(GetSide(before))] = static_cast<int>(secondsForEachSide) * 2;
        }
        sides[static_cast<std::size_t>(decided)] =
            *std::ranges::min_element(order, {}, [&](Direction side) { return ForSide(seconds, side); });
    }
}

// Where no chunk follows, it stands past the end of the last one. Nobody has to clear an obstacle
// that is only just ahead.
float RaceTrack::GetFinishAfter(int leadersChunk) const {
    const int next = leadersChunk + 1;
    if (next >= count) return GetEnd(count - 1) + 10;
    if (GetSide(next) == Direction::DOWN) return GetBegin(next);
    return GetBegin(next) + (GetSide(next) == Direction::UP ? 15 : 10);
}

}  // namespace App
