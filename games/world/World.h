#pragma once

namespace App {

class AppScenes;

// A hero defends the teeth. The enemies come at a steady pace, four in a row from each side.
void AddWorld(AppScenes& app);

}  // namespace App
