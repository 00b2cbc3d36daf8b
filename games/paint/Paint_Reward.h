#pragma once

#include <array>
#include <vector>

#include "games/frame/LevelRules.h"
#include "games/frame/SideTimes.h"
#include "games/paint/Paint_PlayerInfo.h"

namespace App::Paint_Reward {

// What leads from chapter to chapter: brushing on enough days, enough rounds in which every side was
// brushed, one a day at most, and all four pictures of the chapter.
const LevelRules& Rules();
// Which of the nine rewards a goal brings.
constexpr int RewardOf(LevelRules::Goal goal) {
    return std::array{2, 4, 8}[goal];
}

struct Outcome {
    bool HasNewChapter = false;
    std::vector<int> NewRewards;  // that the page of goals shows
    int Rewards = 0;              // of the nine, as the score page shows them
};

struct Level {
    SideTimes::Seconds Seconds{};  // that count
    float SidesTime = 30;          // that a side takes
    float Played = 0;
};

// Books a level that has ended now.
Outcome Book(Paint_PlayerInfo& child, const Level& level, WallTime now);

}  // namespace App::Paint_Reward
