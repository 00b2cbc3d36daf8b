#include "games/pet/Pet.h"

#include "app/shell/Game.h"

namespace App {

void AddPet(AppScenes& app) {
    app.Add({.State = AppState::Game10,
             .IsReady = false,
             .IsFeatured = true,
             .Name = "_Minigame_Game10_Name",
             .Picture = "pet",
             .ScreenName = "DERIZODUVE",
             .Needs = Game::Need::Internet,
             .Music = "Minigame_10_BGM"});
}

}  // namespace App
