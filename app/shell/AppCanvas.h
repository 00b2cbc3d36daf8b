#pragma once

#include "app/shell/Namespace.h"
#include "engine/ui/Canvas.h"

namespace App {

// Who covers whom on the screen.
enum class Cover {
    Page = 0,
    Hud = 100,
    Loader = 200,  // while the app goes from one game to another
    Global = 300,  // loading ring, alerts, popups
    Splash = 400,
};

// A canvas in the units of the app, whatever the phone: upright 1920 high and 886 to 1440 wide,
// lying down 1920 wide, or 2340 by 1080 on the longest phones.
Canvas& AddCanvas(GameObject& object, Cover cover = Cover::Page);

}  // namespace App
