/*
 * Sets up a signed-in family against a simulated backend for tests of a single menu page. The
 * constructor chooses the page and adds Tom and Mia; OpenPage then opens the main menu, which
 * builds that page and nothing else.
 */
#pragma once

#include <string>
#include <string_view>

#include "app/account/BackendTest.h"
#include "app/menu/MenuPages.h"
#include "app/menu/Results.h"
#include "app/profiles/Profiles.h"
#include "app/session/RewardPost.h"
#include "app/shell/AppCanvas.h"
#include "engine/ui/Look.h"
#include "games/pet/Pet.h"

namespace App {

// A family with two children, and a menu with nothing but the page that a test is about.
class ResultsTest : public BackendTest {
protected:
    // AddPages stands before AddResults, which needs the MenuPages instance when its lasting part
    // is built.
    explicit ResultsTest(MenuPage page)
        : BackendTest({.Rooms = {AddAccount, AddProfiles, AddPages, AddResults, AddPet}}) {
        MenuPages::Instance()->Target = page;
        SignUp();
        AddChild("Tom");
        AddChild("Mia");
    }

    void OpenPage() { world.Open(AppState::MainMenu); }

private:
    static void AddPages(AppScenes& app) {
        app.AddLasting<MenuPages>();
        app.AddLasting<RewardPost>();
        app.Add(AppState::MainMenu, [](GameObject& root) {
            Canvas& canvas = AddCanvas(root);
            canvas.Put<Image>(Fill(), Palette::Sky);
            const MenuPages& pages = *MenuPages::Instance();
            Box& page = canvas.Put<Box>(Fill({.Bottom = 190, .Top = 180}));
            if (pages.Target == MenuPage::PLAY) {
                // The games page isn't built here; raising the event is enough to bring the gift
                // and the jigsaw.
                pages.GamesOpened.Raise(&page);
            } else {
                pages.Build(pages.Target, page);
            }
        });
    }
};

}  // namespace App
