#pragma once

#include "app/shell/AppState.h"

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

// Small games are played with the first player's brush; the race, the pet and the game worlds look
// after it themselves.
LaunchObstacle FindObstacle(AppState game, const LaunchConditions& conditions);

// Starts the game that a child has chosen, or says what is missing and helps with it.
void SelectGame(AppState game);

}  // namespace App
