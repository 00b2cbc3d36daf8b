/*
 * Runs the dance as an app of its own in a simulated world and taps through it as a family would,
 * from signing up to logging out. DanceEdition is created as a local object inside each test
 * instead of serving as a fixture, so a test can hand it a folder and start several apps one after
 * the other. MakeFamily has to come first, then Choose, which takes the child through the
 * introduction, and then Dance. The last test copies the app's folder while it runs and opens each
 * copy as a phone that lost its power at that moment.
 */
#include <filesystem>

#include "app/account/BackendTest.h"
#include "app/menu/Menu.h"
#include "app/profiles/Profiles.h"
#include "app/session/Session.h"
#include "app/settings/Settings.h"
#include "app/shell/Texts.h"
#include "engine/storage/TemporaryFolder.h"
#include "games/dance/Dance.h"
#include "games/dance/Dance_GameData.h"
#include "games/frame/ChildPicker.h"
#include "games/frame/WorldGame.h"

namespace App {
namespace {

using testing::IsEmpty;
using testing::SizeIs;

// The dance as an app of its own, on a phone that keeps its things in that folder.
class DanceEdition : public BackendTest {
public:
    explicit DanceEdition(const std::filesystem::path& folder = {})
        : BackendTest({.Edition = "Glimmora Dance",
                       .Rooms = {AddAccount, AddProfiles, AddSession, AddMenu, AddSettings, AddDance},
                       .Folder = folder}) {}

    void MakeFamily() {
        SignUp();
        AddChild("Mia");
        world.Hook.Reset();
        world.Wait(5s);
    }
    // Works only for a child that is new to the dance, since it waits for the first page of the
    // introduction. The lessons are then marked as seen on Mia, who is the child the tests here
    // pass.
    void Choose(const char* child) {
        Tap("One player");
        Tap(child);
        visitor.WaitFor("1 of 6", 20s);  // somebody is here for the first time
        for (int step = 0; step < 6; ++step) Tap("Next");
        Mia().tutorialViewed.assign(18, 1);
    }
    void Tap(const char* what) {
        visitor.WaitFor(what, 30s);
        visitor.Tap(what);
        world.Wait(1s);
    }
    // Brushes in whole circles of four sides with 10 seconds each and rounds the time up: 40s
    // gives one circle, 41s would give two. Which side the stage shows plays no part.
    void Dance(Duration time) {
        world.TakeBrush();
        Tap("icons/play");
        world.Wait(8s);
        for (Duration side{}; side < time; side += 40s) {
            for (const auto brushed :
                 {Sim::Direction::Up, Sim::Direction::Right, Sim::Direction::Down, Sim::Direction::Left}) {
                world.Brush().Hand().Stop().Brush(brushed, 10s);
                world.Wait(10s);
            }
        }
    }
    // Looks her up anew at each call, so the result belongs to the app that runs now. She has to
    // exist already.
    static Dance_BrusherProfile& Mia() {
        return static_cast<Dance_BrusherProfile&>(*ChildStore::Instance()->FindByName("Mia"));
    }
    Sim::World& World() { return world; }

    const Visitor& visitor = world.Visitor;

private:
    // GoogleTest leaves this pure virtual, so a test could not create a DanceEdition itself
    // without a body here.
    void TestBody() override {}
};

TEST(DanceEditionTest, AFamilyComesInPlaysAndLogsOut) {
    DanceEdition dance;
    dance.MakeFamily();
    dance.Choose("Mia");
    dance.Tap("Wardrobe");
    dance.Tap("_CAMERA");
    dance.Tap("Take photo");
    dance.Tap("Keep");
    dance.Tap("Back");
    EXPECT_THAT(dance.World().Data.List("GlimmoraDance/ProfileImages"), SizeIs(1));
    dance.Dance(40s);
    dance.Tap("Quit");
    const int score = DanceEdition::Mia().TotalScore;
    EXPECT_GT(score, 0);
    WorldGame::Open(WorldScene::Login);
    dance.World().Wait(5s);

    dance.Tap("One player");
    dance.Tap("Parents");
    dance.Tap("Year");
    dance.visitor.Type("1980");
    dance.Tap("OK");
    for (const char* way : {"Settings", "Account"}) dance.Tap(way);
    dance.visitor.Drag("Brush software", {0, 400});
    for (const char* way : {"Log out", "OK"}) dance.Tap(way);
    dance.visitor.WaitFor("Log in", 30s);
    // Logging out has to remove both the photo counted above and the saved game data from the
    // phone.
    EXPECT_THAT(dance.World().Data.List("GlimmoraDance/ProfileImages"), IsEmpty());
    EXPECT_EQ(dance.World().Settings.Get("Dance_GameData", ""), "");
}

TEST(DanceEditionTest, TheWinterSwitchIsExplainedOnceItCanBeSeen) {
    DanceEdition dance;
    // The clock is set before the family signs up, so it is winter from the child's first visit
    // on.
    dance.World().Runtime.Loop.SetUtc(std::chrono::sys_days(std::chrono::December / 24 / 2026) + 9h);
    dance.MakeFamily();
    dance.Choose("Mia");  // who hears first how the dance goes
    dance.visitor.WaitFor(Text("_ChristmasPopup_SeasonGreeting") + "\n\n" + Text("_ChristmasPopup_ContentText"), 5s);
}

TEST(DanceEditionTest, ANewChildDancesWithItsFirstTap) {
    DanceEdition dance;
    dance.MakeFamily();
    dance.Tap("One player");
    dance.Tap("New");
    for (const auto& [field, text] : {std::pair("Name", "Zoe"), std::pair("Age", "6")}) {
        dance.visitor.Tap(field);
        dance.visitor.Type(text);
    }
    for (const char* way : {"_CAMERA", "Take photo", "Done"}) dance.Tap(way);
    EXPECT_THAT(dance.World().Data.List("GlimmoraDance/ProfileImages"), SizeIs(1));
    dance.visitor.WaitFor("There you are! Tap your picture to dance.", 10s);
    const ChildPicker* picker = nullptr;
    // A picture has no words to tap, so the picker is searched for in the whole scene and its tile
    // is touched in the middle.
    dance.World().Runtime.Scene.ForEachRoot([&picker](const GameObject& root) {
        for (const ChildPicker* found : root.GetBelow<ChildPicker>()) picker = found;
    });
    ASSERT_NE(picker, nullptr);
    dance.visitor.TapAt(picker->GetTile(1).AreaOnScreen().Center());
    dance.visitor.WaitFor("1 of 6", 20s);
}

TEST(DanceEditionTest, WhoeverTakesTheBatteryOutLosesNothing) {
    // Folder 0 belongs to the app that runs, folders 1 to 5 are the copies.
    constexpr int Moments = 5;
    const TemporaryFolder folder;
    const auto life = [&folder](int moment) { return folder.Path() / std::to_string(moment); };
    int score = 0;
    {
        // This app ends with its block, before the first copy is opened, so two of them never run
        // side by side.
        DanceEdition dance(life(0));
        dance.MakeFamily();
        dance.Choose("Mia");
        // Move 5 costs 50 coins, so 20 are left. The check below asks for 10 or more, as a dance
        // may add some.
        DanceEdition::Mia().coins = 70;
        DanceEdition::Mia().Buy(Prices::Read(), Dance_BrusherProfile::Goods::Moves, 5);
        dance.Dance(40s);
        // Once in the middle of the dance, and then while it is saved and sent.
        std::filesystem::copy(life(0), life(1), std::filesystem::copy_options::recursive);
        // Tapped without the helper, which would wait a whole second. The copies are made 30, 60,
        // 90 and 120 ms after this tap.
        dance.visitor.Tap("Quit");
        for (int moment = 2; moment <= Moments; ++moment) {
            dance.World().Wait(30ms);
            std::filesystem::copy(life(0), life(moment), std::filesystem::copy_options::recursive);
        }
        score = DanceEdition::Mia().TotalScore;
        EXPECT_GT(score, 0);
    }
    for (int moment = 1; moment <= Moments; ++moment) {
        DanceEdition dance(life(moment));
        dance.visitor.WaitFor("One player", 30s);
        dance.World().Wait(10s);
        EXPECT_TRUE(DanceEdition::Mia().Owns(Dance_BrusherProfile::Goods::Moves, 5)) << "moment " << moment;
        EXPECT_GE(DanceEdition::Mia().coins, 10) << "moment " << moment;
        // The first copy was made before the dance ended and knows no score yet; each later one
        // must have all of it.
        EXPECT_EQ(DanceEdition::Mia().TotalScore, moment == 1 ? 0 : score) << "moment " << moment;
    }
}

}  // namespace
}  // namespace App
