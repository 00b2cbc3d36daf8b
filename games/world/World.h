#pragma once

namespace App {

class AppScenes;

// The game world in which everything began.
void AddWorld(AppScenes& app);

}  // namespace App
