#pragma once

namespace App {

class AppScenes;

// A race, alone or against each other. The car drives as long as the side is brushed that the track asks for.
void AddRacing(AppScenes& app);

}  // namespace App
