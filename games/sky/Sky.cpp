#include "games/sky/Sky.h"

#include "app/account/StartLogin.h"
#include "app/shell/Game.h"

namespace App {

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
