#pragma once

#include "app/shell/Namespace.h"

namespace App {

class AppScenes;

// What brushing leads to, behind the tabs of the main menu and over its games: statistics, rewards,
// gifts and the jigsaw.
void AddResults(AppScenes& app);

}  // namespace App
