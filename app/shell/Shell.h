#pragma once

#include "app/shell/Namespace.h"

namespace App {

class AppScenes;

// What every edition stands on.
void AddShell(AppScenes& app);

}  // namespace App
