#pragma once

#include <string_view>

#include "app/shell/Game.h"

namespace App {

// What is missing before a game can start.
enum class LaunchObstacle {
    None,
    NotThere,  // nobody has built it yet
    Internet,
    Brush,
    Motor,  // of an electric brush
};

struct LaunchConditions {
    bool IsGameThere = true;
    bool IsOnline = true;
    bool IsBrushReady = false;
    bool IsElectric = false;
    bool IsMotorRunning = false;
};

LaunchObstacle FindObstacle(Game::Need need, const LaunchConditions& conditions);

// Starts the game that a child has chosen on that page, or says what is missing and helps with it.
void SelectGame(AppState game, std::string_view page = "Play");

}  // namespace App
