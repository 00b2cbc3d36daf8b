#pragma once

#include <algorithm>
#include <array>
#include <initializer_list>
#include <iterator>
#include <ostream>
#include <vector>

#include "app/shell/AppState.h"
#include "engine/core/EnumName.h"

namespace App {

// For tests that play one game after the other. GamesTest sees to it that none is missing.
inline constexpr std::array AllGames{AppState::Game1, AppState::Game2,  AppState::Game3,    AppState::Game4,
                                     AppState::Game5, AppState::Game6,  AppState::Game7,    AppState::Game8,
                                     AppState::Game9, AppState::Game10, AppState::Glimmora, AppState::Magic,
                                     AppState::Sky,   AppState::Paint,  AppState::Dance};

// The small ones, except for some.
inline std::vector<AppState> SmallGamesWithout(std::initializer_list<AppState> others) {
    std::vector<AppState> games;
    std::ranges::copy_if(AllGames, std::back_inserter(games),
                         [others](AppState game) { return IsMiniGame(game) && std::ranges::count(others, game) == 0; });
    return games;
}

// For the names of tests that are played in each.
inline void PrintTo(AppState state, std::ostream* out) {
    *out << Engine::EnumName(state);
}

}  // namespace App
