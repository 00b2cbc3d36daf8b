/*
 * Gathers the games behind one function, so that whoever sets up the app passes AddGames instead
 * of naming each game. A new game needs its header and its call here, and GamesTest.cpp then
 * expects it in the AllGames list too.
 */
#pragma once

#include "games/dance/Dance.h"
#include "games/magic/Magic.h"
#include "games/minigames/block/BlockGame_Logic.h"
#include "games/minigames/coach/BrushGame_Logic.h"
#include "games/minigames/football/FootballGame_Logic.h"
#include "games/minigames/frog/FrogGameManager.h"
#include "games/minigames/map/MapGame_Logic.h"
#include "games/minigames/mix/MixGame_Logic.h"
#include "games/minigames/music/MusicGame_Logic.h"
#include "games/minigames/runner/Runner_Logic.h"
#include "games/paint/Paint.h"
#include "games/pet/Pet.h"
#include "games/racing/Racing.h"
#include "games/sky/Sky.h"
#include "games/world/World.h"

// All games, in the order in which menus show those that are equally hard.
inline void AddGames(App::AppScenes& app) {
    // Mix stands before football here, so of these two a menu shows mix first when they are
    // equally hard.
    App::AddMixGame(app);
    App::AddFootballGame(app);
    App::AddWorld(app);
    App::AddPaint(app);
    App::AddBlockGame(app);
    App::AddRunnerGame(app);
    App::AddMapGame(app);
    App::AddMusicGame(app);
    App::AddCoachGame(app);
    App::AddFrogGame(app);
    App::AddRacing(app);
    App::AddPet(app);
    App::AddMagic(app);
    App::AddSky(app);
    App::AddDance(app);
}
