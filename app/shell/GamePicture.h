#pragma once

#include <string>

#include "app/shell/AppState.h"
#include "engine/graphics/Sprite.h"

namespace App {

// As a game's pictures are named, wherever each game has one: "tutorials/" + GetPictureName(game).
std::string GetPictureName(AppState game);

// The card by which a child knows it.
Sprite GetGamePicture(AppState game);

// The name of the edition that runs.
Sprite GetLogo();

}  // namespace App
