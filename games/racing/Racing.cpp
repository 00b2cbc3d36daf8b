#include "games/racing/Racing.h"

#include "app/shell/AppScenes.h"
#include "games/racing/RacingMenuController.h"

namespace App {

void AddRacing(AppScenes& app) {
    app.Add(AppState::Game9,
            {.Build = BuildRacingMenu, .Pictures = RacingMenuPictures(), .Pack = "VevozUdov_AssetPack"});
}

}  // namespace App
