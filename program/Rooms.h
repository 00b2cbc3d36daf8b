#pragma once

#include <vector>

#include "app/shell/AppScenes.h"

// What the app consists of above its shell, in the order in which it is built.
inline std::vector<void (*)(App::AppScenes&)> Rooms() {
    return {};
}
