#pragma once

#include <array>

#include "app/shell/AppState.h"
#include "engine/core/Random.h"

namespace App {

// Ten seconds, one shot, again and again: each time the scoreboard asks for a side, and how long
// that is brushed decides whether the shot goes in.
class FootballMatch {
public:
    static constexpr float IntervalSeconds = 10;
    static constexpr float ShotSeconds = 1;  // before the end of the interval
    static constexpr float SecondsForGoal = 6;

    explicit FootballMatch(Random& random) : random(random) {}

    // Each side once, in any order. Those that are done are left out, unless all are.
    void AskNext(const std::array<bool, SideCount>& isDone);
    Direction GetAskedSide() const { return asked; }

    // True in the frame in which the shot is taken.
    bool Play(Direction brushed, float seconds);
    bool IsIntervalOver() const { return time >= IntervalSeconds; }
    float GetSecondsLeft() const { return IntervalSeconds - time; }
    float GetBrushedShare() const { return brushedSeconds / IntervalSeconds; }

    // What a shot is worth now, in a brushing of two minutes; 0 is a save.
    int CountPoints() const;

private:
    Random& random;
    std::array<Direction, SideCount> order = AllSides;
    std::size_t next = SideCount;
    Direction asked = Direction::NONE;
    float time = 0;  // in the interval
    float brushedSeconds = 0;
};

}  // namespace App
