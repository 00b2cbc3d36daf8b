#pragma once

#include <array>
#include <string>
#include <vector>

#include "app/shell/WallClock.h"
#include "games/frame/SideTimes.h"

namespace App {

// A number for each level, from 1 on; the last one serves all levels above.
class LevelTable {
public:
    LevelTable(std::vector<int> values) : values(std::move(values)) {}
    int At(int level) const;

private:
    std::vector<int> values;
};

// What a child has reached within its level, as its record keeps it.
struct LevelProgress {
    int level = 1;
    std::vector<int> rewards;    // a flag for each
    std::vector<int> brushDays;  // see DayWindow
    int thoroughRounds = 0;
    int goodDays = 0;
    int twiceDays = 0;
    WallTime lastBrushDay{};
    WallTime lastGoodDay{};
    WallTime lastTwiceDay{};
    WallTime lastThoroughDay{};
    WallTime firstToday{};
    bool isSecondAwaited = true;
};

// How far a goal has come, for pages.
struct GoalProgress {
    int Reached = 0;
    int Needed = 1;

    bool IsReached() const { return Reached >= Needed; }
    float Share() const;       // 0 to 1
    std::string Text() const;  // "2 / 3"
};

// What leads from one level to the next: brushing on enough days, enough rounds in which every side
// was brushed, and a third goal of the game's own, such as beaten enemies. When all rewards of a
// level are there, the next one begins, and its counts begin anew.
//
// All other rewards come with the first round of a level.
class LevelRules {
public:
    enum Goal { Days, Rounds, Own, GoalCount };

    struct Setting {
        int RewardCount = 9;
        std::array<int, GoalCount> Rewards;  // which of them each goal brings
        int Window = 100;                    // days that a brushed day counts
        LevelTable DaysNeeded;
        LevelTable RoundsNeeded;
        LevelTable SecondsNeeded;  // on every side, for a thorough round
        LevelTable OwnNeeded;
        int TopLevel = 1;
        bool HasOneThoroughRoundADay = false;
        // A day with little brushing makes the good days begin anew.
        bool DoesGoodnessBreak = false;
        bool CountsTwiceDays = false;
        bool ShowsMoreThanNeeded = false;  // else pages stop counting at the goal
    };

    explicit LevelRules(Setting setting) : setting(std::move(setting)) {}

    struct Round {
        SideTimes::Seconds SideSeconds{};  // as the game wants it brushed
        float AllSeconds = 0;              // at any speed
    };
    struct Outcome {
        bool HasLevelRisen = false;
        std::vector<int> NewRewards;
    };

    // Books a round that has ended now. The third goal has come as far as `own` says; without it the
    // good days count.
    Outcome Book(LevelProgress& progress, const Round& round, WallTime now, int own = -1) const;
    // Gives what is due without a round, such as to a child that comes from another phone.
    Outcome Review(LevelProgress& progress, int own = -1) const;

    GoalProgress GetProgress(Goal goal, const LevelProgress& progress, int own = -1) const;
    // Those of the rewards that a goal brings: pages show no others.
    std::vector<int> OfGoals(std::vector<int> rewards) const;
    int GetSecondsNeeded(int level) const { return setting.SecondsNeeded.At(level); }

private:
    void CountDays(LevelProgress& progress, const Round& round, WallTime now) const;
    void CountThoroughRound(LevelProgress& progress, const Round& round, WallTime now) const;

    Setting setting;
};

}  // namespace App
