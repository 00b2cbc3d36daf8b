#pragma once

#include <string_view>

#include "app/shell/AppScenes.h"
#include "app/shell/AppState.h"
#include "engine/ui/Place.h"

namespace App {

enum class DifficultyLevel { NONE, EASY, MEDIUM, HARD };

// What a game shows of the shared clock, score and sides of the mouth, and where.
struct GameHud {
    bool IsShown = true;  // from the first moment; other games ask for it when they begin, or never
    bool HasTopRow = true;
    bool HasGround = true;  // white below time and score
    bool ShowsBars = true;
    Vector2 Edge = Anchor::Top;  // from which the bars are so far away
    float BarsMiddle = 250;
    float AlertTop = 316;  // where words to the child hide nothing
    Place Countdown = At(Anchor::Center, {0, 60}, {340, 340});
};

// A game as the rest of the app knows it. Each one registers its own, and nobody else names it:
//
//     void AddFrogGame(AppScenes& app) {
//         app.Add({.State = AppState::Game8,
//                  .Scene = {.Build = FrogGameManager::Build, .Pictures = {"frog"}},
//                  .Name = "_Minigame_Game8_Name",
//                  .Picture = "frog",
//                  .Hud = {}});
//     }
//
// What is stored about it goes by the number of its state. A small game's scores and the like stand in a
// child's lists at GameIndex(State).
struct Game {
    // Without it the game cannot be started from the menu.
    enum class Need { Nothing, Internet, Brush };
    // What the child hears from the shared frame while it brushes.
    enum class Words { All, NoPraise, None };

    AppState State = AppState::Login;
    AppScene Scene = {};  // the first one
    // Until then it is still to come: menus say so, and nobody offers or recommends it.
    bool IsReady = true;
    bool IsFeatured = false;  // on top of all games

    std::string_view Name = {};        // the key of what people call it
    std::string_view Picture = {};     // as its pictures are named: "tiles/frog", "splash/frog", "tutorials/frog"
    std::string_view Tile = {};        // in place of its usual card, for a season
    std::string_view ScreenName = {};  // for the makers
    DifficultyLevel Difficulty = DifficultyLevel::NONE;
    int Age = 3;  // from which on a child can play it

    Need Needs = Need::Nothing;
    AppType Edition = AppType::MOLARIXAPP;  // that it is played in
    bool IsLandscape = false;
    std::string_view SaveKey = {};  // of a game world: without it, its first start needs the internet

    // For games that run in the shared frame, see GameSessionManager.
    std::string_view Music = {};     // in the folder "music"
    std::string_view Tutorial = {};  // the key of how it is played
    GameHud Hud = {.IsShown = false};
    Words Says = Words::All;
    bool ShowsOwnResults = false;
    bool SendsOwnResults = false;  // once it has added to them
};

}  // namespace App
