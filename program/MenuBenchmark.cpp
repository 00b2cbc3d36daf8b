/*
 * Measures what a frame of the main menu costs while a list scrolls and while tabs change. Both
 * benchmarks build a GamesPage, which prepares a child, opens the menu and lets it settle. They
 * then draw 30 frames before the timed loop, to keep first-time work out of the result.
 */
#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>

#include "app/account/UserAccount.h"
#include "app/menu/MainMenuController.h"
#include "app/profiles/GameData.h"
#include "engine/ui/ScrollView.h"
#include "program/Rooms.h"
#include "sim/world/World.h"

// The games page is to scroll at 60 frames a second without a graphics card, and to be there at
// once when its tab is tapped.

namespace App {
namespace {

struct GamesPage {
    GamesPage() {
        world.Wait(10s);
        BrusherProfile& child = GameData::Instance()->Profiles[0];
        child.Alive = true;
        child.displayName = "Mia";
        child.tutorialViewed.assign(17, 1);
        UserAccount::Instance()->SetActiveProfile("Mia");
        world.Open(AppState::MainMenu);
        world.Wait(5s);
    }
    // Without glFinish, drawing could still be under way when the frame counts as done.
    void DrawFrame() {
        world.Wait(16ms);
        world.Runtime.Stage.DrawFrame();
        glFinish();
    }

    // Exists before the constructor's body uses it, although it is declared below.
    Sim::World world{{.Rooms = Rooms()}};
};

void Scroll(benchmark::State& state) {
    GamesPage page;
    ScrollView& games = *MainMenuController::Instance()->Object().GetBelow<ScrollView>().front();
    float offset = 0;
    for (int i = 0; i < 30; ++i) page.DrawFrame();
    for (auto _ : state) {
        games.SetOffset({0, offset += 7});
        // In steps of 7, the 215th frame shows 1505 and the next one starts over at 7.
        if (offset > 1500) offset = 0;
        page.DrawFrame();
    }
}
BENCHMARK(Scroll)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

void OpenTab(benchmark::State& state) {
    GamesPage page;
    for (int i = 0; i < 30; ++i) page.DrawFrame();
    // One round is two switches with a frame each, so the time reported is for the pair.
    for (auto _ : state) {
        for (const MenuPage tab : {MenuPage::HOME, MenuPage::PLAY}) {
            MainMenuController::Instance()->SwitchTabs(tab);
            page.DrawFrame();
        }
    }
}
BENCHMARK(OpenTab)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

}  // namespace
}  // namespace App
