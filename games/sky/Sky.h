#pragma once

#include <string>

namespace App {

class AppScenes;

// A flight whose engine is the brush.
void AddSky(AppScenes& app);

// As children read it: "320 m", and from a thousand kilometres on "1000 km".
std::string DistanceText(int metres);

}  // namespace App
