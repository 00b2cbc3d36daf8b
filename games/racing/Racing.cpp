/*
 * Makes the race known to the app: which scene it opens, its texts and music, and what of the
 * shared display it leaves out. The scene is the menu, not the race itself. A lasting helper
 * answers for the prices of what was bought.
 */
#include "games/racing/Racing.h"

#include "app/profiles/ProfileSync.h"
#include "app/shell/Game.h"
#include "games/racing/RacingMenuController.h"
#include "games/racing/RacingSettingsHolder.h"

namespace App {

namespace {

// Knows the prices, also while nobody races.
class RaceCashier final : public SingleInstance<RaceCashier> {
    // Count adds to the price and does not set it, so what was already summed up there is kept.
    void OnFirstCreated() override { ProfileSync::Instance()->BoughtTwice.Add(this, &RaceCashier::Count); }
    void Count(const BrusherProfile* child, int* price) { *price += RacingSettingsHolder::GetPriceOf(*child); }
};

}  // namespace

void AddRacing(AppScenes& app) {
    app.AddLasting<RaceCashier>();
    // Results are marked as the race's own because RacingLogic saves them in SendResult and builds
    // their pages in ShowResults.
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
             .ShowsOwnResults = true,
             .SendsOwnResults = true});
}

}  // namespace App
