#pragma once

namespace App {

class AppScenes;

// The frame of all brushing games, for the whole run.
void AddSession(AppScenes& app);

}  // namespace App
