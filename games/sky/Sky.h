#pragma once

namespace App {

class AppScenes;

// A flight whose engine is the brush.
void AddSky(AppScenes& app);

}  // namespace App
