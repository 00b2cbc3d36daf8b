#include "games/racing/Racing.h"

#include "app/shell/Game.h"
#include "games/racing/RacingMenuController.h"

namespace App {

void AddRacing(AppScenes& app) {
    app.Add({.State = AppState::Game9,
             .Scene = {.Build = BuildRacingMenu, .Pictures = RacingMenuPictures(), .Pack = "VevozUdov_AssetPack"},
             .Name = "_Minigame_Game9_Name",
             .Picture = "race",
             .ScreenName = "BRUSH HOUR",
             .Difficulty = DifficultyLevel::MEDIUM,
             .IsLandscape = true,
             .Music = "Minigame_09_BGM",
             // Time and score stand in the race's own row, and the countdown beside the road's signs.
             .Hud = {.IsShown = false,
                     .HasTopRow = false,
                     .HasGround = false,
                     .ShowsBars = false,
                     .BarsMiddle = 150,
                     .AlertTop = 100,
                     .Countdown = At(Anchor::Top, {560, -100}, {300, 300})},
             .ShowsOwnResults = true});
}

}  // namespace App
