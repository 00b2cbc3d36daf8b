#pragma once

#include "app/shell/Namespace.h"

namespace App {

class AppScenes;

// Opens the pages for parents to the main menu and to the games, which lie below them.
void AddSettings(AppScenes& app);

}  // namespace App
