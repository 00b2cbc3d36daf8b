/*
 * Makes the pet game known to the app and moves between its scenes. AddPet registers the home
 * scene and a GiftEntry, whose PutGift builds the page with the daily gift in the main menu.
 * OpenBath and OpenTeeth lead away from the home, and ReturnHome leads back after noting where the
 * child comes from. Home() describes the home scene for both AddPet and ReturnHome, so it has the
 * same pictures and sounds whichever way it is loaded.
 */
#include "games/pet/Pet.h"

#include "app/session/GiftEntry.h"
#include "app/shell/AppScenes.h"
#include "app/shell/AppSystem.h"
#include "app/shell/Game.h"
#include "app/shell/Services.h"
#include "engine/storage/Settings.h"
#include "games/pet/Derizoduve_BathGame.h"
#include "games/pet/Derizoduve_BrushControls.h"
#include "games/pet/Derizoduve_NavigateGameScript.h"
#include "games/pet/MainMenu_DailyRewards.h"

namespace App {

namespace {

constexpr char StillPlaying[] = "_GameLoaderSplashScreen_LoadingText_LoadingGame";

AppScene Home() {
    return {.Build = Derizoduve_NavigateGameScript::Build,
            .Pictures = {"pet", {"pet/stains", 3.7f}},
            .Pack = "Derizoduve_AssetPack",
            .Sounds = {"pet/hearts", "pet/munch", "pet/no-thanks", "pet/pop", "pet/snore", "pet/towel"},
            .UncoversItself = true};
}

void PutGift(Box& page, std::function<void()> done) {
    auto& gifts = page.Put<MainMenu_DailyRewards>(Fill(), MainMenu_DailyRewards::Home::MainMenu);
    // The page listens to its own event, so done is tied to the page and not to whoever asked for
    // it.
    gifts.Closed.Add(&gifts, std::move(done));
}

}  // namespace

void AddPet(AppScenes& app) {
    app.Add({.State = AppState::Game10,
             .Scene = Home(),
             .IsFeatured = true,
             .Name = "_Minigame_Game10_Name",
             .Picture = "pet",
             .ScreenName = "DERIZODUVE",
             .Needs = Game::Need::Internet});
    app.AddLasting([](GameObject& root) { root.Add<GiftEntry>().PutGift = PutGift; });
}

void OpenBath() {
    AppSystem::LoadSceneAfterClean(BathScene,
                                   {.Build = Derizoduve_BathGame::Build,
                                    .Pictures = {"pet"},
                                    .Sounds = {"pet/bath", "pet/pop", "pet/scrub", "pet/towel", "pet/water"}},
                                   StillPlaying);
}

void OpenTeeth() {
    AppSystem::LoadSceneAfterClean(TeethScene,
                                   {.Build = Derizoduve_BrushControls::Build,
                                    .Pictures = {"pet", "bacteria"},
                                    .Sounds = {"pet/bath", "pet/pop", "pet/scrub"}},
                                   StillPlaying);
}

void ReturnHome(const char* from) {
    Settings& settings = Services::Current().Settings;
    // Written and saved before the load is asked for, so that the home can already read it when it
    // is built.
    settings.Set("LastScene", std::string_view(from));
    settings.Save();
    AppSystem::LoadSceneAfterClean("Derizoduve_MainScene", Home(), StillPlaying);
}

}  // namespace App
