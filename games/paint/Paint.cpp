#include "games/paint/Paint.h"

#include "app/account/StartLogin.h"
#include "app/shell/Game.h"

namespace App {

void AddPaint(AppScenes& app) {
    app.Add({.State = AppState::Paint,
             .Scene = {.Build = BuildLogin},
             .IsReady = false,
             .Name = "_BundlePage_PAINT_AppTitle",
             .Picture = "paint",
             .ScreenName = "GLIMMORA PAINT",
             .Difficulty = DifficultyLevel::EASY,
             .Edition = AppType::PAINT,
             .SaveKey = "Paint_SaveFileReady"});
}

}  // namespace App
