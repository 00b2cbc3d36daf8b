/*
 * Puts the menu into the app: AddMenu registers a lasting object that knows the pages behind the
 * tabs, and two scenes, the first page under Login and the tabs under MainMenu. Pages are handed
 * over as builders, so none of them exists until its tab asks MenuPages for it.
 */
#include "app/menu/Menu.h"

#include "app/account/ManualEntry.h"
#include "app/menu/GameSelectionMenu.h"
#include "app/menu/HomePageController.h"
#include "app/menu/MainMenuController.h"
#include "app/menu/ManualController.h"
#include "app/menu/TrainingPage.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/AppScenes.h"
#include "app/shell/Seasons.h"
#include "engine/ui/PageStack.h"

namespace App {

namespace {

void BuildMainMenu(GameObject& root) {
    PageStack& pages = AddCanvas(root).Put<PageStack>(Fill());
    pages.Open([](Box& page) { page.Put<MainMenuController>(Fill()); });
}

void AddPages(GameObject& root) {
    MenuPages& pages = root.Add<MenuPages>();
    pages.Add(MenuPage::PLAY, [](Box& page) { page.Put<GameSelectionMenu>(Fill()); });
    pages.Add(MenuPage::HOME, [](Box& page) { page.Put<TrainingPage>(Fill()); });
    root.Add<ManualEntry>().PutManual = ManualController::PutOnce;
}

}  // namespace

void AddMenu(AppScenes& app) {
    // Creates the MenuPages object. Rooms that add pages through MenuPages::Instance() depend on
    // it, so AddMenu has to stand before them.
    app.AddLasting(AddPages);
    app.Add(AppState::Login, BuildHome);
    app.Add(AppState::MainMenu,
            {.Build = BuildMainMenu,
             .Pictures = {"tabs", "tiles", {"avatars", 0.75f}, {"splash/coach", 0.7f}, {"parents/family", 1.14f}},
             .PicturesOfNow = [] { return std::vector<ScenePictures>{{GetLandscape(Light::OfTheHour), 1}}; },
             .PictureScale = 1.25f});
}

}  // namespace App
