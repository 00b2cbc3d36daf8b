#pragma once

#include "app/shell/AppState.h"
#include "engine/graphics/Sprite.h"

namespace App {

// The card by which a child knows it.
Sprite GetGamePicture(AppState game);

// The name of the edition that runs.
Sprite GetLogo();

}  // namespace App
