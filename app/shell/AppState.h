#pragma once

#include <array>
#include <cstddef>

#include "app/shell/Namespace.h"
#include "engine/core/Geometry.h"

namespace App {

// Where the app is: a page over everything, a small game or one of the game worlds. Their numbers are
// stored.
enum class AppState {
    Login,
    MainMenu,
    Game1,   // block
    Game2,   // mix
    Game3,   // runner
    Game4,   // map
    Game5,   // music
    Game6,   // coach
    Game7,   // football
    Game8,   // frog
    Game9,   // the race
    Game10,  // the pet
    Glimmora,
    Magic,
    Sky,
    Paint,
    Dance,
    Game11,  // the next small games
    Game12,
    Count,
};

constexpr bool IsWorldGame(AppState state) {
    return state >= AppState::Glimmora && state <= AppState::Dance;
}
constexpr bool IsMiniGame(AppState state) {
    return state >= AppState::Game1 && !IsWorldGame(state);
}
// Where a game stands in a child's lists of high scores and the like.
constexpr int GameIndex(AppState state) {
    return static_cast<int>(state) - static_cast<int>(AppState::Game1);
}

// One program serves seven editions.
enum class AppType { GLIMMORA, MAGIC, SKY, PAINT, DANCE, MOLARIXAPP, ADULTAPP };

// The sides of the mouth, in the order of all lists that have one entry for each.
enum class Direction { UP, DOWN, LEFT, RIGHT, NONE };
inline constexpr int SideCount = 4;
inline constexpr std::array AllSides{Direction::UP, Direction::DOWN, Direction::LEFT, Direction::RIGHT};

constexpr decltype(auto) ForSide(auto&& list, Direction side) {
    return list[static_cast<std::size_t>(side)];
}

// A step of 1 to that side.
constexpr Vector2 Towards(Direction side) {
    constexpr std::array<Vector2, SideCount> steps{{{0, 1}, {0, -1}, {-1, 0}, {1, 0}}};
    return ForSide(steps, side);
}

}  // namespace App
