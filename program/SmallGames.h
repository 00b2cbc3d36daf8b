/*
 * Registers the scenes of Game1 to Game8, each with the function that builds it and the folders
 * its pictures come from. Four of them also set a scale for their pictures; the others keep the
 * default. The named fields have to stay in the order in which their struct declares them, or this
 * does not compile.
 */
#pragma once

#include "app/shell/AppScenes.h"
#include "games/minigames/block/BlockGame_Logic.h"
#include "games/minigames/coach/BrushGame_Logic.h"
#include "games/minigames/football/FootballGame_Logic.h"
#include "games/minigames/frog/FrogGameManager.h"
#include "games/minigames/map/MapGame_Logic.h"
#include "games/minigames/mix/MixGame_Logic.h"
#include "games/minigames/music/MusicGame_Logic.h"
#include "games/minigames/runner/Runner_Logic.h"

// Each with the folders of its pictures.
inline void AddSmallGames(App::AppScenes& app) {
    using namespace App;
    app.Add(AppState::Game1, {.Build = BlockGame_Logic::Build, .Pictures = {"block", "nubo-moves"}});
    app.Add(AppState::Game2, {.Build = MixGame_Logic::Build, .Pictures = {"mix"}});
    app.Add(AppState::Game3, {.Build = Runner_Logic::Build, .Pictures = {"runner"}, .PictureScale = 1.2f});
    app.Add(AppState::Game4, {.Build = MapGame_Logic::Build, .Pictures = {"map"}});
    app.Add(AppState::Game5, {.Build = MusicGame_Logic::Build, .Pictures = {"music"}});
    // The coach needs two folders: a picture from one that is not listed here is not announced to
    // the scene.
    app.Add(AppState::Game6,
            {.Build = BrushGame_Logic::Build, .Pictures = {"coach", "bacteria"}, .PictureScale = 1.2f});
    app.Add(AppState::Game7,
            {.Build = FootballGame_Logic::Build, .Pictures = {"football", "figure"}, .PictureScale = 1.8f});
    app.Add(AppState::Game8, {.Build = FrogGameManager::Build, .Pictures = {"frog"}, .PictureScale = 1.6f});
}
