#include "games/dance/Dance.h"

#include "app/account/StartLogin.h"
#include "app/shell/Game.h"

namespace App {

void AddDance(AppScenes& app) {
    app.Add({.State = AppState::Dance,
             .Scene = {.Build = BuildLogin},
             .IsReady = false,
             .Name = "_BundlePage_DANCE_AppTitle",
             .Picture = "dance",
             .ScreenName = "GLIMMORA DANCE",
             .Difficulty = DifficultyLevel::HARD,
             .Age = 6,
             .Edition = AppType::DANCE,
             .IsLandscape = true,
             .SaveKey = "Dance_GameData"});
}

}  // namespace App
