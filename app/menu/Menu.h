#pragma once

#include "app/shell/Namespace.h"

namespace App {

class AppScenes;

// The first page and the main menu with its games. What else lies behind the menu's tabs is added
// to MenuPages by later rooms.
void AddMenu(AppScenes& app);

}  // namespace App
