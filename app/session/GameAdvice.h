#pragma once

#include <array>
#include <vector>

#include "app/shell/Game.h"

namespace App {

inline constexpr int BigChild = 6;  // years: from then on a child is offered other games first

// By the seconds on each side: HARD is a thorough brushing.
DifficultyLevel PerformanceCheck(const std::array<float, SideCount>& secondsBrushed);

// Which game a child should try next.
struct GameAdvice {
    DifficultyLevel Target = DifficultyLevel::NONE;
    bool WasTooEasy = false;  // the game just played

    // For a child of that age, who has played such a game and could master the wanted level.
    static GameAdvice For(DifficultyLevel played, DifficultyLevel wanted, int age);

    // The small games of the target's level, without the one just played.
    std::vector<AppState> GetChoice(const std::vector<Game>& games, AppState played) const;
};

}  // namespace App
