#include "games/sky/Sky.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "app/account/StartLogin.h"
#include "app/shell/Game.h"

namespace App {

std::string DistanceText(int metres) {
    constexpr int firstInKilometres = 999'999;
    if (metres < firstInKilometres) return fmt::format("{} m", std::max(metres, 0));
    return fmt::format("{} km", static_cast<int>(std::nearbyint(static_cast<float>(metres) / 1000)));
}

void AddSky(AppScenes& app) {
    app.Add({.State = AppState::Sky,
             .Scene = {.Build = BuildLogin},
             .IsReady = false,
             .Name = "_BundlePage_SKY_AppTitle",
             .Picture = "sky",
             .ScreenName = "GLIMMORA SKY",
             .Difficulty = DifficultyLevel::EASY,
             .Edition = AppType::SKY,
             .SaveKey = "Sky_GameData"});
}

}  // namespace App
