/*
 * Runs the complete app in a simulated world and checks what a user would meet. One test walks
 * through two editions and expects no faults or dead ends, one ends the login in the editions it
 * covers and logs in again, two drop the backend's logins at different moments, and one lets a
 * toddler play and collects error logs. The family tests share a fixture that signs up and adds
 * two children before the test body begins.
 */
#include <gmock/gmock.h>

#include "app/account/BackendTest.h"
#include "app/account/UserAccount.h"
#include "app/menu/MenuPages.h"
#include "app/shell/AppSystem.h"
#include "app/shell/Editions.h"
#include "app/shell/Localization.h"
#include "engine/core/Build.h"
#include "engine/core/EnumName.h"
#include "engine/core/Log.h"
#include "program/Rooms.h"
#include "sim/world/Toddler.h"
#include "sim/world/Walker.h"
#include "sim/world/World.h"

using namespace std::chrono_literals;
using testing::IsEmpty;

namespace {

struct Copy {
    const char* Edition;
    App::ELanguage Language;
    int Width;
    int Hour;  // games and the menu look different at night
};

// tools/walk goes everywhere, in all languages and shapes.
TEST(WholeAppTest, HasNoFaultsAndNoDeadEnds) {
    const Engine::PretendBuild shipped(true);  // others can be told to show no texts
    // Only the first entry names its type. The list takes its element type from it, and the second
    // entry follows.
    for (const Copy& copy :
         {Copy{"Zenda Molarix", App::ELanguage::de, 443, 20}, {"Molarix Adults", App::ELanguage::ja, 720, 8}}) {
        SCOPED_TRACE(std::string(copy.Edition) + " " + std::string(Engine::EnumName(copy.Language)));
        // The world is built inside the loop, so each copy starts with its own one. The virtual
        // clock starts at hour 20 for the first copy and at hour 8 for the second, and the fixed
        // seed stays the same for both.
        Sim::World world({.Edition = copy.Edition,
                          .Rooms = Rooms(),
                          .Loop = {.VirtualTime = true,
                                   .Seed = 1,
                                   .Start = std::chrono::sys_days(2026y / 6 / 1) + std::chrono::hours(copy.Hour)},
                          .Screen = {.Width = copy.Width, .Height = 960, .IsHidden = true}});
        world.Wait(1s);
        App::Localization::Instance()->SwitchLanguage(copy.Language);
        Sim::Walker walker;
        walker.Walk(world, 150);
        EXPECT_THAT(walker.Faults(), IsEmpty());
        EXPECT_THAT(walker.DeadEnds(), IsEmpty());
    }
}

TEST(WholeAppTest, WhoseLoginHasEndedLogsInAgain) {
    for (const App::Edition& edition : App::Editions) {
        if (edition.Name == "adults") continue;  // who has an account of another kind
        SCOPED_TRACE(edition.Product);
        // A test fixture made by hand, so that one test can have a new one for each edition.
        // GoogleTest leaves TestBody pure virtual, hence the empty override, and it doesn't call
        // SetUp or TearDown on an object it hasn't made itself.
        struct Phone : App::BackendTest {
            explicit Phone(const char* product) : BackendTest({.Edition = product, .Rooms = Rooms()}) { SignUp(); }
            void TestBody() override {}
            Sim::World& World() { return world; }
        } phone(edition.Product);
        phone.World().Wait(10s);
        App::UserAccount::Instance()->EndLogin();
        phone.World().Wait(30s);
        // The password is all that is typed here: the account must still be known after its login
        // has ended.
        phone.World().Visitor.Tap("Password");
        phone.World().Visitor.Type("secret7");
        phone.World().Visitor.Tap("Confirm");
        phone.World().Visitor.WaitFor("Welcome back!\n\nTap to continue.");
    }
}

struct FamilyAppTest : App::BackendTest {
    FamilyAppTest() : BackendTest({.Rooms = Rooms()}) {
        // The account comes first, as the children are added to it.
        SignUp();
        for (const char* child : {"Tom", "Mia"}) AddChild(child);
    }
};

constexpr const char* SignedOut = "You have been signed out. Please log in again.";

TEST_F(FamilyAppTest, SignsOutWhileAGameIsComingUp) {
    for (const App::AppState state : {App::AppState::Sky, App::AppState::MainMenu}) world.Open(state);
    account().SetActiveProfile("Mia");
    // The logins are dropped before the change of state, so that the loss is noticed while Sky is
    // coming up and not in the menu.
    world.Backend.Kids.ForgetLogins();
    App::AppSystem::ChangeState(App::AppState::Sky);
    world.Visitor.WaitFor(SignedOut, 10s);
    world.Visitor.Tap(SignedOut);
    world.Visitor.WaitFor("ada@example.org", 30s);
}

TEST_F(FamilyAppTest, SignsNobodyOutInTheMiddleOfARound) {
    world.Open(App::AppState::MainMenu);
    account().SetActiveProfile("Mia");
    world.TakeBrush();
    world.Open(App::AppState::Game2);
    world.Brush().Hand().SwitchOn().BrushTeeth();
    // Without this assertion a round that never began would skip the loop below, and the test
    // would have checked nothing there.
    ASSERT_TRUE(world.Runtime.Loop.RunUntil([this] { return world.Sdk.IsInGameplay(); }, 30s));
    world.Backend.Kids.ForgetLogins();
    // A request in the middle of the round gives the app the chance to notice that its login is
    // gone.
    backend().RetrieveProfiles({});
    while (world.Sdk.IsInGameplay()) {
        world.Wait(1s);
        // Brushing is started again whenever the hand is done, so that the round can reach its
        // end.
        if (world.Brush().Hand().IsDone()) world.Brush().Hand().SwitchOn().BrushTeeth();
        // Both are asked together because the round may end within the second just waited, and
        // from then on the message is allowed.
        ASSERT_FALSE(world.Sdk.IsInGameplay() && world.Visitor.Sees(SignedOut));
    }
    world.Visitor.WaitFor(SignedOut, 10s);
}

TEST_F(FamilyAppTest, SurvivesAToddler) {
    std::vector<std::string> errors;
    // The sink keeps a reference to the local list, so it has to be replaced before this test
    // returns.
    Engine::SetLogSink([&errors](Engine::LogLevel level, std::string_view text) {
        if (level == Engine::LogLevel::Error) errors.emplace_back(text);
    });
    for (const App::MenuPage page : {App::MenuPage::PLAY, App::MenuPage::STATS, App::MenuPage::SETTINGS}) {
        App::MenuPages::Instance()->Target = page;
        world.Open(App::AppState::MainMenu);
        Sim::Toddler(world, 5).Play(1min);
    }
    for (int state = 0; state < static_cast<int>(App::AppState::Count); ++state) {
        // Not every state has a scene in the current edition, and those without one can't be
        // opened.
        if (!App::AppScenes::Current().Has(static_cast<App::AppState>(state))) continue;
        App::UserAccount::Instance()->SetActiveProfile("Mia");  // whom the toddler may have sent away
        world.Open(static_cast<App::AppState>(state));
        Sim::Toddler(world, 7).Play(20s);
    }
    Engine::SetLogSink({});
    // Checked after both rounds of play, so a failure shows all the errors at once.
    EXPECT_THAT(errors, IsEmpty());
}

}  // namespace
