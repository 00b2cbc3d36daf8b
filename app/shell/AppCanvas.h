#pragma once

#include "app/shell/Namespace.h"
#include "engine/ui/Canvas.h"

namespace App {

// Who covers whom on the screen.
enum class Cover {
    Page = 0,
    Hud = 100,
    Tooltip = 150,
    Loader = 200,  // while the app goes from one game to another
    Global = 300,  // loading ring, alerts, popups
    Splash = 400,
};

// Upright, the phones that there are give it 886 to 1440 units of width, and lying down up to 2340.
Canvas& AddCanvas(GameObject& object, Cover cover = Cover::Page);

}  // namespace App
