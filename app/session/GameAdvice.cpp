#include "app/session/GameAdvice.h"

#include <algorithm>

#include "app/shell/Chronos.h"

namespace App {

namespace {

using enum DifficultyLevel;

constexpr int BigChild = 6;  // years

}  // namespace

DifficultyLevel GetDifficultyLevel(AppState game) {
    switch (game) {
        case AppState::Game4:  // map
        case AppState::Game8:  // frog
        case AppState::Sky:
        case AppState::Paint:
            return EASY;
        case AppState::Game2:  // mix
        case AppState::Game3:  // runner
        case AppState::Game5:  // music
        case AppState::Game9:  // the race
        case AppState::Magic:
            return MEDIUM;
        case AppState::Game1:  // block
        case AppState::Game7:  // football
        case AppState::Glimmora:
        case AppState::Dance:
            return HARD;
        default:
            return NONE;
    }
}

DifficultyLevel PerformanceCheck(const std::array<float, SideCount>& secondsBrushed) {
    const float stretch = Chronos::GetRelativityMultiplier();
    int easy = 0;
    int medium = 0;
    int hard = 0;
    for (const float seconds : secondsBrushed)
        ++(seconds >= 20 * stretch ? hard : seconds >= 10 * stretch ? medium : easy);
    if (medium > std::max(easy, hard) || easy == hard) return MEDIUM;
    return easy >= std::max(medium, hard) ? EASY : medium >= hard ? MEDIUM : HARD;
}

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

std::vector<AppState> GameAdvice::GetChoice(AppState played) const {
    std::vector<AppState> choice;
    for (int i = 0; i < MiniGameCount; ++i) {
        const AppState game = GameWithIndex(i);
        if (game != played && GetDifficultyLevel(game) == Target) choice.push_back(game);
    }
    return choice;
}

}  // namespace App
