#pragma once

#include "app/shell/AppState.h"
#include "engine/graphics/Color.h"
#include "engine/graphics/Sprite.h"

namespace App {

// By which a child knows a game: its card, and the colour around it while it loads.
Sprite GetGamePicture(AppState game);
Color GetGameColor(AppState game);

}  // namespace App
