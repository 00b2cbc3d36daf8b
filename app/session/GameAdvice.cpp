/*
 * Rates a brushing by its seconds on each side and picks the level and games to offer next.
 */
#include "app/session/GameAdvice.h"

#include <algorithm>

#include "app/shell/Chronos.h"

namespace App {

namespace {

using enum DifficultyLevel;

}  // namespace

DifficultyLevel PerformanceCheck(const std::array<float, SideCount>& secondsBrushed) {
    const float stretch = Chronos::GetRelativityMultiplier();
    int easy = 0;
    int medium = 0;
    int hard = 0;
    // With a stretch of 1.5 a side is hard from 30 seconds and medium from 15.
    for (const float seconds : secondsBrushed)
        ++(seconds >= 20 * stretch ? hard : seconds >= 10 * stretch ? medium : easy);
    // As many easy sides as hard ones give MEDIUM, even with none between. Other ties go to the
    // lower level.
    if (medium > std::max(easy, hard) || easy == hard) return MEDIUM;
    return easy >= std::max(medium, hard) ? EASY : medium >= hard ? MEDIUM : HARD;
}

// From an easy game a younger child goes up one level at most; from BigChild on it may go straight
// to HARD.
GameAdvice GameAdvice::For(DifficultyLevel played, DifficultyLevel wanted, int age) {
    const auto target = [&] {
        switch (played) {
            case HARD:
                return wanted == EASY ? MEDIUM : HARD;
            case MEDIUM:
                return wanted == EASY && age >= BigChild ? MEDIUM : wanted;
            case EASY:
                if (age >= BigChild) return wanted == HARD ? HARD : MEDIUM;
                return wanted == HARD ? MEDIUM : EASY;
            default:
                return wanted;
        }
    };
    return {target(), played < wanted};
}

std::vector<AppState> GameAdvice::GetChoice(const std::vector<Game>& games, AppState played) const {
    std::vector<AppState> choice;
    for (const Game& game : games) {
        const bool isOffered = IsMiniGame(game.State) && game.IsReady;
        if (isOffered && game.State != played && game.Difficulty == Target) choice.push_back(game.State);
    }
    return choice;
}

}  // namespace App
