#include "games/world/World.h"

#include "app/account/StartLogin.h"
#include "app/shell/Game.h"

namespace App {

void AddWorld(AppScenes& app) {
    app.Add({.State = AppState::Glimmora,
             .Scene = {.Build = BuildLogin},
             .IsReady = false,
             .Name = "_BundlePage_GLIMMORA_AppTitle",
             .Picture = "glimmora",
             .ScreenName = "GLIMMORA",
             .Difficulty = DifficultyLevel::HARD,
             .Age = 6,
             .Edition = AppType::GLIMMORA,
             .SaveKey = "Glimmora_GameData"});
}

}  // namespace App
