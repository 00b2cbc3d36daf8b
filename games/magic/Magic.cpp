#include "games/magic/Magic.h"

#include "app/account/StartLogin.h"
#include "app/shell/Game.h"

namespace App {

void AddMagic(AppScenes& app) {
    app.Add({.State = AppState::Magic,
             .Scene = {.Build = BuildLogin},
             .IsReady = false,
             .Name = "_BundlePage_MAGIC_AppTitle",
             .Picture = "magic",
             .ScreenName = "GLIMMORA MAGIC",
             .Difficulty = DifficultyLevel::MEDIUM,
             .Edition = AppType::MAGIC,
             .SaveKey = "Magic_GameData"});
}

}  // namespace App
