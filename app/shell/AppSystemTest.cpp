/*
 * Runs the whole app in a simulated world and checks how it changes between states, scenes and
 * editions. AddPages registers small scenes, most of which show their state's name and "!", so
 * that a test can tell what is up from what the visitor sees or from the name of the loaded scene.
 * Tests open a state or call AppSystem directly, let time pass with Wait, and then look at the
 * scene, frame rate, screen, settings and events. The Editions tests build worlds of their own,
 * since the product is chosen when a world is made.
 */
#include "app/shell/AppSystem.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/shell/AppCanvas.h"
#include "app/shell/Game.h"
#include "app/shell/GameLoaderSplash.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/SplashScreen.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/Look.h"
#include "sim/world/World.h"

namespace App {
namespace {

using testing::ElementsAre;

// The state is a template argument, so that each instance is a plain function that takes only the
// root and fits the Build field. For AppState::Login the label reads "Login!", for which the reset
// test waits.
template <AppState State>
void BuildPage(GameObject& root) {
    AddCanvas(root).Put<Label>(At(Anchor::Center, {0, 0}, {800, 100}), std::string(EnumName(State)) + "!");
}

// Outlives the scenes of its game.
struct GameSystem final : SingleInstance<GameSystem> {
    // Without this the object would go with the Sky scene; kept, it is still there when "Level"
    // has replaced Sky, and ends when the main menu opens.
    void OnFirstCreated() override { AppSystem::KeepForGame(Object()); }
};

void BuildSky(GameObject& root) {
    BuildPage<AppState::Sky>(root);
    root.AddChild("Sky_Game Manager").Add<GameSystem>();
}

void AddPages(AppScenes& app) {
    app.Add(AppState::Login, BuildPage<AppState::Login>);
    app.Add(AppState::MainMenu, BuildPage<AppState::MainMenu>);
    // No frame rate is given here or for Dance, and both are expected to run at 30, while Sky asks
    // for 50. The picture folder belongs to this scene, and the test of pictures takes one from
    // it.
    app.Add(AppState::Game1, {.Build = BuildPage<AppState::Game1>, .Pictures = {"tutorials"}});
    app.Add({.State = AppState::Sky,
             .Scene = {.Build = BuildSky, .FrameRate = 50},
             .Picture = "sky",
             .Edition = AppType::SKY});
    app.Add({.State = AppState::Dance,
             .Scene = {.Build = BuildPage<AppState::Dance>},
             .Edition = AppType::DANCE,
             .IsLandscape = true});
    // These need no page, as they are only recognised by the name of the loaded scene. The first
    // entry spells out std::pair because no type can be deduced from bare braces; the others
    // follow it.
    for (const auto& [game, edition] : {std::pair(AppState::Glimmora, AppType::GLIMMORA),
                                        {AppState::Magic, AppType::MAGIC},
                                        {AppState::Paint, AppType::PAINT}}) {
        app.Add({.State = game, .Scene = {.Build = [](GameObject&) {}}, .Edition = edition});
    }
}

struct AppSystemTest : testing::Test {
    const std::string& Scene() const { return world.Runtime.Scene.LoadedName(); }

    // GoogleTest makes a new fixture for each test, so that no state, setting or event passes from
    // one test to the next.
    Sim::World world{{.Rooms = {AddPages}}};
};

TEST_F(AppSystemTest, EachStateHasItsEditionFrameRateAndShape) {
    struct Case {
        AppState State;
        AppType Edition;
        int FrameRate;
        bool IsPortrait;
    };
    // The order matters, because each state follows another that differs from it. The main menu
    // after Dance must turn the screen upright again and go from 30 to 60 frames; Login after Sky
    // must give back the edition and go from 50 to 60.
    constexpr Case cases[] = {
        {AppState::Game1, AppType::MOLARIXAPP, 30, true},    {AppState::Dance, AppType::DANCE, 30, false},
        {AppState::MainMenu, AppType::MOLARIXAPP, 60, true}, {AppState::Sky, AppType::SKY, 50, true},
        {AppState::Login, AppType::MOLARIXAPP, 60, true},
    };
    for (const Case& expected : cases) {
        const std::string name(EnumName(expected.State));
        world.Open(expected.State);
        EXPECT_TRUE(world.Visitor.Sees(name + "!"));
        EXPECT_EQ(world.Hook.GetCurrentApp(), expected.Edition) << name;
        EXPECT_EQ(world.Runtime.Loop.GetFrameRate(), expected.FrameRate) << name;
        EXPECT_EQ(world.Runtime.Screen.Size().X < world.Runtime.Screen.Size().Y, expected.IsPortrait) << name;
    }
}

TEST_F(AppSystemTest, WhatAGameKeepsGoesWithTheGame) {
    world.Open(AppState::Sky);
    // This replaces the scene but doesn't leave the game, so what was kept for the game has to
    // survive it.
    AppSystem::LoadSceneAfterClean("Level", {.Build = [](GameObject&) {}});
    world.Wait(5s);
    EXPECT_EQ(Scene(), "Level");
    EXPECT_NE(GameSystem::Instance(), nullptr);
    world.Open(AppState::MainMenu);
    EXPECT_EQ(GameSystem::Instance(), nullptr);
}

TEST_F(AppSystemTest, NoSceneOfAGameComesAfterItHasBeenLeft) {
    world.Open(AppState::Sky);
    AppSystem::ReturnToMain();
    // The game is already being left when this request arrives, so it must be dropped and not
    // follow or replace the main menu.
    AppSystem::LoadSceneAfterClean("Level", {.Build = [](GameObject&) {}});  // by an answer that came late
    world.Wait(10s);
    EXPECT_EQ(Scene(), "MainMenu");
}

TEST_F(AppSystemTest, ASceneUncoversItselfWhenItHasSomethingToShow) {
    world.Open(AppState::Sky);
    // With UncoversItself the cover stays until the scene calls Hide, even after ten seconds with
    // the scene loaded.
    AppSystem::LoadSceneAfterClean("Level", {.Build = [](GameObject&) {}, .UncoversItself = true});
    world.Wait(10s);
    EXPECT_EQ(Scene(), "Level");
    EXPECT_TRUE(GameLoaderSplash::IsShown());
    // "Level" builds nothing, so a text that the visitor sees here doesn't come from the scene.
    EXPECT_FALSE(world.Visitor.Texts().empty());
    GameLoaderSplash::Hide();
    // The cover may take a moment to go, hence the wait before it is looked for again.
    world.Wait(2s);
    EXPECT_FALSE(GameLoaderSplash::IsShown());
}

TEST_F(AppSystemTest, PicturesOfASceneGoWithIt) {
    world.Open(AppState::Game1);
    // A weak pointer only watches. A shared one would keep the picture alive by itself, and the
    // last check could never succeed.
    const std::weak_ptr picture = GetPicture("tutorials/race-1")->Picture;
    EXPECT_FALSE(picture.expired());
    world.Open(AppState::MainMenu);
    EXPECT_TRUE(picture.expired());
}

TEST_F(AppSystemTest, TheNewestOfSeveralChangesWins) {
    world.Open(AppState::MainMenu);
    AppSystem::ChangeState(AppState::Game1);
    world.Wait(500ms);  // on the way
    AppSystem::ChangeState(AppState::Sky);
    // AddPages has no scene for Game9, so this request must not displace Sky, although it is the
    // newest. Sky in turn beats Game1, whose change had already begun.
    AppSystem::ChangeState(AppState::Game9);  // which nobody has built yet
    world.Wait(10s);
    EXPECT_EQ(Scene(), "Sky");
    EXPECT_EQ(AppSystem::GetCurrentState(), AppState::Sky);
    EXPECT_FALSE(GameLoaderSplash::IsShown());
}

TEST_F(AppSystemTest, AResetBuildsEverythingAnew) {
    world.Open(AppState::Game1);  // which is content with fewer frames
    world.Open(AppState::Dance);  // which lies down
    // From here on things are moved away from how a fresh app has them, so that the checks below
    // can tell a real reset from one that leaves something behind.
    world.Runtime.Phone.SetSleepTimeout(Phone::NeverSleep);
    world.TakeBrush();
    world.Sdk.StartOnlineSession(1);
    world.Settings.Set("BootloaderRebootCode", 7);
    AppSystem::SetSessionFlag("flag", 1);
    // The reference becomes empty when its object is destroyed, which proves that AppSystem was
    // built anew and not merely tidied up.
    const Ref<AppSystem> before = AppSystem::Instance();
    world.Hook.LogoutAndReset();
    world.Hook.LogoutAndReset();             // not while the app comes up
    // Written after the reset was asked for, and still expected to be gone: the settings have to
    // be cleared later than the call itself.
    world.Settings.Set("GameData", "Anna");  // by an answer that comes at this moment
    world.Visitor.WaitFor("Login!");
    EXPECT_FALSE(before);
    EXPECT_EQ(AppSystem::GetSessionFlag("flag"), 0);
    EXPECT_FALSE(world.Settings.Has("GameData"));
    EXPECT_EQ(world.Settings.Get("BootloaderRebootCode", 0), 7) << "brushes still need it for their updates";
    EXPECT_FALSE(world.Sdk.IsInGameplay());
    EXPECT_EQ(world.Hook.GetCurrentApp(), AppType::MOLARIXAPP);
    EXPECT_LT(world.Runtime.Screen.Size().X, world.Runtime.Screen.Size().Y);
    EXPECT_EQ(world.Runtime.Loop.GetFrameRate(), 60);
    EXPECT_EQ(world.Runtime.Phone.GetSleepTimeout(), world.Hook.GetDefaultScreenTimeout());
    // The new app must also work, not just show its first page.
    world.Open(AppState::MainMenu);
}

TEST_F(AppSystemTest, TellsTheMakersWhatIsUsed) {
    world.Open(AppState::MainMenu);
    AppSystem::LogSubScreen("Rewards");
    AppSystem::LogButtonEvent("Go", "Play");
    AppSystem::LogButtonEvent("Go", "Play", "Games");
    AppSystem::LogButtonEvent("Go");
    std::vector<std::string> told;
    // One line for each parameter, as "event name=value". Opening the main menu logs the first
    // screen by itself; the sub-screen is then appended to it after ">".
    for (const auto& event : world.Cloud.GetEvents()) {
        for (const auto& [name, value] : event.Parameters) told.push_back(event.Name + " " + name + "=" + value);
    }
    EXPECT_THAT(
        told, ElementsAre("screen_view screen_name=SCREEN: Main Menu",
                          "screen_view screen_name=SCREEN: Main Menu > Rewards", "button_event Play: Go=button_pressed",
                          "button_event Play | Games: Go=button_pressed", "button_event Go=button_pressed"));
}

// Each product name leads to an edition, the answer of IsMXKidsApp and a first scene. Upper and
// lower case count: "Glimmora" starts its game, while "glimmora" becomes ADULTAPP and starts at
// Login.
TEST(Editions, StartWhereTheirProductBegins) {
    struct Case {
        std::string Product;
        AppType Edition;
        bool IsKidsApp;
        std::string_view FirstScene;
    };
    const Case cases[] = {
        {"Glimmora", AppType::GLIMMORA, false, "Glimmora"},    {"Glimmora Magic", AppType::MAGIC, false, "Magic"},
        {"Glimmora Sky", AppType::SKY, false, "Sky"},          {"Glimmora Paint", AppType::PAINT, false, "Paint"},
        {"Glimmora Dance", AppType::DANCE, false, "Dance"},    {"Zenda Molarix", AppType::MOLARIXAPP, true, "Login"},
        {"Molarix Kids", AppType::MOLARIXAPP, false, "Login"}, {"Molarix", AppType::ADULTAPP, true, "Login"},
        {"glimmora", AppType::ADULTAPP, false, "Login"},
    };
    for (const Case& expected : cases) {
        Sim::World world({.Edition = expected.Product, .Rooms = {AddPages}});
        // The edition is known as soon as the world exists; only the first scene needs time to
        // load.
        EXPECT_EQ(world.Hook.GetCurrentApp(), expected.Edition) << expected.Product;
        EXPECT_EQ(world.Hook.IsMXKidsApp(), expected.IsKidsApp) << expected.Product;
        world.Wait(3s);
        EXPECT_EQ(world.Runtime.Scene.LoadedName(), expected.FirstScene) << expected.Product;
    }
}

// The game is built in, and where it begins is where it is left to.
TEST(Editions, OfAGameLeadBackToTheGame) {
    Sim::World world({.Edition = "Glimmora Sky", .Rooms = {AddPages}});
    world.Wait(5s);
    EXPECT_EQ(world.Runtime.Loop.GetFrameRate(), 50);
    EXPECT_EQ(world.Runtime.Phone.GetSleepTimeout(), world.Hook.GetDefaultScreenTimeout()) << "nobody plays yet";
    AppSystem::LoadSceneAfterClean("Level", {.Build = [](GameObject&) {}});
    world.Wait(5s);
    // In a world without a game's edition this leads to "MainMenu"; here it must lead from "Level"
    // to "Sky", and the edition must stay.
    AppSystem::ReturnToMain();
    world.Wait(5s);
    EXPECT_EQ(world.Runtime.Scene.LoadedName(), "Sky");
    EXPECT_EQ(world.Hook.GetCurrentApp(), AppType::SKY);
}

}  // namespace
}  // namespace App
