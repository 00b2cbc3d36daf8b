/*
 * Plays whole visits to the game with the stars against a simulated backend, phone and brush. The
 * fixture signs a family up and makes Mia the active child; Enter, PlayRound and the visitor then
 * act as a child would, by what is on the screen. World.Line and the phone's online switch cut or
 * slow the connection in between. WorldGameTest runs in the kids' app, while the fixtures derived
 * from it start editions that hold a game of their own, where the list of children comes first and
 * the Back key ends the app.
 */
#include "games/frame/WorldGame.h"

#include "app/account/BackendTest.h"
#include "app/profiles/GameData.h"
#include "app/profiles/ProfileSync.h"
#include "app/profiles/Profiles.h"
#include "app/session/Session.h"
#include "app/shell/AppSystem.h"
#include "engine/ui/PageStack.h"
#include "games/frame/SiblingAdvert.h"
#include "games/frame/StarGameTest.h"

namespace App {
namespace {

using testing::ElementsAre;

void AddKidsMenu(AppScenes& app) {
    // Its label is what the tests wait for to know that a child is back outside the game.
    app.Add(AppState::MainMenu,
            [](GameObject& root) { AddCanvas(root).Put<Label>(At(Anchor::Center, {}, {800, 100}), "The kids' menu"); });
    // A second game in the same app, whose scene builds nothing.
    app.Add({.State = AppState::Paint,
             .Scene = {.Build = [](GameObject&) {}},
             .Name = "_BundlePage_PAINT_AppTitle",
             .Picture = "paint",
             .Edition = AppType::PAINT});
}

// A family with two children, Mia and Tom, and the game with the stars.
class WorldGameTest : public BackendTest {
protected:
    explicit WorldGameTest(std::string edition = "Zenda Molarix", int width = 720)
        : BackendTest({.Edition = std::move(edition),
                       .Rooms = {AddAccount, AddProfiles, AddSession, AddStarGame, AddKidsMenu},
                       .Screen = {.Width = width, .Height = 1280, .IsHidden = true}}) {
        // The account comes first, as the children are added to it. Mia is active, so the kids'
        // app goes in with her.
        SignUp();
        AddChild("Mia");
        AddChild("Tom");
        account().SetActiveProfile("Mia");
    }

    // Goes straight to the game's state, without a tap in the menu, and leaves ten seconds for
    // loading.
    void Enter() {
        AppSystem::ChangeState(AppState::Sky);
        world.Wait(10s);
    }
    // Needs the game's menu on the screen. Each tap on the star counts one, so 12 taps end in 12
    // stars.
    void PlayRound(int stars) {
        visitor.Tap("Begin");
        visitor.WaitFor("Star");
        for (int i = 0; i < stars; ++i) visitor.Tap("Star");
        visitor.Tap("Done");
    }

    // When the game opens for the third time.
    bool IsShownAnotherGame() {
        world.Settings.Set("Star_AppUsedCount", 2);
        world.Settings.Set("Star_AdLiveCode", "P");
        // An empty stack of pages stands in for the game's scene, so a page on it afterwards can
        // only be the advert.
        PageStack& pages = world.Runtime.Scene.Build(
            nullptr, [](GameObject& root) -> PageStack& { return AddCanvas(root).Put<PageStack>(Fill()); });
        SiblingAdvert::Offer(pages, 'S', "Star_");
        return pages.Count() > 0;
    }

    const Visitor& visitor = world.Visitor;
};

// Leaving ends the visit, so there is no WorldGame in the menu. The 12 stars are found again
// without a connection, and whoever is chosen from the list becomes the app's active child.
TEST_F(WorldGameTest, InTheKidsAppTheChildIsInTheGameAtOnce) {
    Enter();
    visitor.WaitFor("Mia: 0 stars, level 1");
    PlayRound(12);
    visitor.WaitFor("Mia: 12 stars, level 2");
    visitor.Tap("Leave");
    visitor.WaitFor("The kids' menu", 20s);
    EXPECT_EQ(WorldGame::Instance(), nullptr);

    world.Line.IsDown = true;  // it is on this phone
    world.Hook.Reset();
    world.Wait(20s);
    Enter();
    visitor.WaitFor("Mia: 12 stars, level 2", 20s);
    visitor.Tap("Children");
    visitor.WaitFor("Tom", 20s);
    visitor.Tap("Tom");
    visitor.WaitFor("Tom: 0 stars, level 1", 20s);
    EXPECT_EQ(account().GetActiveProfile(), "Tom");
}

// The counterpart in EditionTest makes the same offer where the game has an app to itself, and
// there it is shown.
TEST_F(WorldGameTest, NobodyIsShownAGameThatIsInTheSameApp) {
    Enter();
    EXPECT_FALSE(IsShownAnotherGame());
}

// Four stars are played while the line is down, so they stay on the phone when the game closes.
// The search names Mia and tries to send them.
TEST_F(WorldGameTest, ALogOutSendsWhatAClosedGameHasKept) {
    Enter();
    world.Line.IsDown = true;
    PlayRound(4);
    visitor.WaitFor("Mia: 4 stars, level 1", 20s);
    visitor.Tap("Leave");
    visitor.WaitFor("The kids' menu", 20s);
    EXPECT_THAT(world.Hook.FindUnsent(), ElementsAre(testing::HasSubstr("Mia")));
    world.Wait(1min);  // in vain
    world.Line.IsDown = false;
    // The names are gathered before anything is sent, so Mia is still among them with the line up
    // again. Eight seconds later the list is empty.
    EXPECT_THAT(world.Hook.FindUnsent(), ElementsAre(testing::HasSubstr("Mia")));
    world.Wait(8s);
    EXPECT_THAT(world.Hook.FindUnsent(), testing::IsEmpty());
    EXPECT_EQ(ChildStore::Instance(), nullptr) << "the game is closed again";
}

// Nobody searches for unsent children here, so the sending is left to the routine that watches
// from the menu. It holds back while the phone is offline and has ten seconds once it is online.
TEST_F(WorldGameTest, ARoundWithoutInternetIsSentOnceThatIsBack) {
    Enter();
    world.Runtime.Phone.SetOnline(false);
    PlayRound(4);
    visitor.WaitFor("Leave", 20s);
    visitor.Tap("Leave");
    visitor.WaitFor("The kids' menu", 20s);
    world.Wait(2min);
    world.Runtime.Phone.SetOnline(true);
    world.Wait(10s);
    EXPECT_THAT(world.Backend.Kids.FindFamily("ada@example.org")->Find("Mia")->scores["GlimmoraSky"],
                testing::HasSubstr("\"Star\":4"));
}

// The request with the scores gets lost on its way, so the backend can have the four stars only
// from a later one.
TEST_F(WorldGameTest, TheMenuAsksWhetherTheLastRoundHasArrived) {
    Enter();
    world.Line.Delay = 2s;
    world.Line.Losses = {{Sim::Loss::Request, "data/scores"}};
    PlayRound(4);
    // Runs until the planned loss has been used up, so that the child leaves after the request is
    // gone.
    world.Runtime.Loop.RunUntil([this] { return world.Line.Losses.empty(); }, 1min);
    visitor.WaitFor("Leave", 20s);
    visitor.Tap("Leave");
    world.Line.Delay = 50ms;
    world.Wait(30s);
    EXPECT_THAT(world.Backend.Kids.FindFamily("ada@example.org")->Find("Mia")->scores["GlimmoraSky"],
                testing::HasSubstr("\"Star\":4"));
    EXPECT_EQ(ChildStore::Instance(), nullptr) << "the game stays closed";
}

// With no active child the game can't start by itself and shows both. The Back key then leads to
// the kids' menu, not out of the app.
TEST_F(WorldGameTest, AChildThatTheGameDoesNotKnowChoosesFromTheList) {
    account().SetActiveProfile("");
    Enter();
    visitor.WaitFor("Tom", 20s);
    EXPECT_TRUE(visitor.Sees("Mia"));
    visitor.Press(KeyCode::Back);
    visitor.WaitFor("The kids' menu", 20s);
}

// Just before somebody plays here, the other phone has changed the names.
TEST_F(WorldGameTest, WhoeverTheAppKnowsPlaysWhateverItsNameIsNow) {
    // Lets the app learn the profiles under their old names before the backend swaps them.
    ProfileSync::Instance()->SyncAll();
    world.Wait(5s);
    Sim::Family& family = *world.Backend.Kids.FindFamily("ada@example.org");
    std::swap(family.Find("Mia")->name, family.Find("Tom")->name);
    Enter();
    // The child who was Mia on this phone is now called Tom, and the game follows the child, not
    // the name.
    visitor.WaitFor("Tom: 0 stars, level 1");
}

// The message has to be there still after each of three minutes. Only the tap on it is followed by
// the check that the app has logged out too.
TEST_F(WorldGameTest, WhoeverHasBeenSignedOutReadsItUntilItIsAnswered) {
    const char* message = "You have been signed out. Please log in again.";
    world.Backend.Kids.ForgetLogins();
    AppSystem::ChangeState(AppState::Sky);
    for (int minute = 0; minute < 3; ++minute) {
        visitor.WaitFor(message, 10s);
        world.Wait(1min);
    }
    visitor.Tap(message);
    world.Wait(10s);
    EXPECT_FALSE(account().IsUserLoggedIn());
}

// An edition for two players, on a screen that is wider than high: 2276 by 1280.
class TwoPlayersTest : public WorldGameTest {
protected:
    TwoPlayersTest() : WorldGameTest("Glimmora Dance", 2276) {}
};

// Chosen children fill the places in order, and a second tap on one gives the place up. Mia and
// Tom become Tom alone when Mia is tapped, and Tom and Mia when she is tapped again.
TEST_F(TwoPlayersTest, TwoChildrenChooseAndSwap) {
    world.Hook.Reset();
    visitor.WaitFor("Two of us", 30s);
    visitor.Tap("Two of us");
    // The names in first and second place, with an empty one where nobody has been chosen.
    const auto playing = [] {
        std::vector<std::string> names;
        for (const int player : {1, 2}) {
            const GameChild* child = ChildStore::Instance()->GetActiveProfile(player);
            names.push_back(child ? child->GetDisplayName() : "");
        }
        return names;
    };
    visitor.WaitFor("Mia");
    world.Wait(1s);
    visitor.Tap("Mia");
    visitor.Tap("Tom");
    EXPECT_THAT(playing(), ElementsAre("Mia", "Tom"));
    visitor.Tap("Mia");  // who gives up the first place
    EXPECT_THAT(playing(), ElementsAre("Tom", ""));
    // With one place empty Play must not start the round, so the list is still there to tap Mia.
    visitor.Tap("Play");
    EXPECT_TRUE(visitor.Sees("Mia")) << "somebody is missing";
    visitor.Tap("Mia");
    EXPECT_THAT(playing(), ElementsAre("Tom", "Mia"));
    visitor.Tap("Play");
    visitor.WaitFor("Tom: 0 stars, level 1", 20s);
    EXPECT_FALSE(world.Hook.IsSinglePlayer());

    // Going back to the list lets them change to one player, and the app's setting has to follow.
    visitor.Tap("Children");
    visitor.WaitFor("Just me", 20s);
    visitor.Tap("Just me");
    visitor.WaitFor("Mia");
    EXPECT_TRUE(world.Hook.IsSinglePlayer());
    visitor.Tap("Back");
    visitor.WaitFor("Just me");
    // The choice between one and two players is the first page here, so Back ends the app.
    visitor.Press(KeyCode::Back);
    world.Wait(1s);
    EXPECT_TRUE(world.HasEnded());
}

class EditionTest : public WorldGameTest {
protected:
    EditionTest() : WorldGameTest("Glimmora Sky") {}
};

TEST_F(EditionTest, EveryChildFindsItsFace) {
    world.Hook.Reset();
    visitor.WaitFor("Tom", 30s);
    visitor.Tap("Tom");
    world.Wait(100ms);
    // Pressed 100 ms after the choice, while the game is still loading; it must neither stop the
    // loading nor lead back to the list.
    visitor.Press(KeyCode::Back);  // on the way
    visitor.WaitFor("Tom: 0 stars, level 1", 20s);
    PlayRound(3);
    visitor.WaitFor("Tom: 3 stars, level 1", 20s);

    // After the reset the list itself has to show Tom's three stars, before he is chosen.
    world.Hook.Reset();
    visitor.WaitFor("Tom", 30s);
    EXPECT_TRUE(visitor.Sees("3")) << "what it has reached";
    visitor.Press(KeyCode::Back);
    world.Wait(1s);
    EXPECT_TRUE(world.HasEnded());
}

TEST_F(EditionTest, WhoOpensAGameOfItsOwnOftenIsShownAnother) {
    world.Hook.Reset();
    visitor.WaitFor("Tom", 30s);
    EXPECT_TRUE(IsShownAnotherGame());
}

// A round is left open with a brush and an online session running, so there is something to end
// when the morning comes.
TEST_F(EditionTest, WhoLeavesARoundOpenInTheEveningFindsTheListNextMorning) {
    world.Hook.Reset();
    visitor.WaitFor("Tom", 30s);
    visitor.Tap("Tom");
    visitor.WaitFor("Tom: 0 stars, level 1", 20s);
    visitor.Tap("Begin");
    visitor.WaitFor("Star", 20s);
    world.TakeBrush();
    world.Sdk.StartOnlineSession(1);
    Loop& loop = world.Runtime.Loop;
    // Moves the clock on by ten hours without running the frames in between, as a sleeping phone
    // would.
    loop.SetUtc(loop.UtcNow() + duration_cast<Ticks>(10h));  // while the phone sleeps
    visitor.WaitFor("Mia", 20s);
    EXPECT_FALSE(world.Sdk.IsInGameplay());
}

// The first start, with the line up, leaves the children on the phone. With the line down the
// question comes, and comes again after a Yes that fails.
TEST_F(EditionTest, WithoutAnAnswerTheChildrenOfThisPhonePlay) {
    const char* question = "The list of children couldn't be loaded. Try again?";
    world.Hook.Reset();
    visitor.WaitFor("Tom", 30s);
    world.Wait(10s);
    world.Line.IsDown = true;
    world.Hook.Reset();
    visitor.WaitFor(question, 1min);
    visitor.Tap("Yes");
    visitor.WaitFor(question, 1min);
    world.Line.IsDown = false;
    world.Line.Delay = 8s;
    visitor.Tap("Yes");
    // Right after Yes the list can't be tapped. The answer takes at least eight seconds, but four
    // later Tom can be chosen from what the phone has.
    EXPECT_THROW(visitor.Tap("Tom"), std::exception) << "something happens";
    world.Wait(4s);
    visitor.Tap("Tom");
    visitor.WaitFor("Tom: 0 stars, level 1", 20s);
}

// Runs twice: first the list has to come without a tap, then because somebody taps New again. In
// both cases No is answered twice while the line is down.
TEST_F(EditionTest, AfterAnOutageTheListComesByItselfAndBeforeANewChild) {
    const char* question = "The list of children couldn't be loaded. Try again?";
    for (const bool isAskedForNewChild : {false, true}) {
        ChildStore& store = *ChildStore::Instance();
        while (store.Count() > 0) store.Remove(0);  // as at the first start
        // Saved empty, so that the reset finds no children on the phone and depends on the
        // backend.
        store.SAVE();
        world.Line.IsDown = true;
        world.Hook.Reset();
        visitor.WaitFor(question, 1min);
        visitor.Tap("No");
        world.Wait(1s);
        visitor.Tap("New");
        visitor.WaitFor(question, 1min);
        visitor.Tap("No");
        world.Wait(1s);
        // Without the list nobody can tell whether the child exists already, so the form stays
        // closed.
        EXPECT_FALSE(visitor.Sees("Name")) << "somebody may be made twice";
        world.Wait(isAskedForNewChild ? 1s : 1h);
        EXPECT_FALSE(visitor.Sees(question)) << "nobody asks twice";
        world.Line.IsDown = false;
        if (isAskedForNewChild) visitor.Tap("New");
        // By itself the list may take 30 seconds to come; for somebody who has tapped New it has
        // to be there within two.
        visitor.WaitFor("Tom", isAskedForNewChild ? 2s : 30s);
        EXPECT_FALSE(visitor.Sees("Name"));
    }
}

// Follows a new child from the tap without internet, through a name that is taken and changes that
// are dropped, to one that is kept and reaches the account.
TEST_F(EditionTest, ANewChildNeedsANameOfItsOwnAndAnAge) {
    world.Hook.Reset();
    visitor.WaitFor("Tom", 30s);
    world.Runtime.Phone.SetOnline(false);
    visitor.Tap("New");
    visitor.WaitFor("You need an internet connection for this.");
    visitor.Tap("You need an internet connection for this.");
    world.Runtime.Phone.SetOnline(true);
    visitor.Tap("New");
    visitor.Tap("Name");
    // Small letters on purpose: "tom" has to count as the name that Tom already has.
    visitor.Type("tom");
    visitor.Tap("Age");
    visitor.Type("5");
    visitor.Tap("Done");
    visitor.WaitFor("Somebody has this name!");
    visitor.Type("zoe");
    // Goes back out of the form and answers the question about the changes, No to drop them and
    // Yes to keep them.
    const auto leave = [this](const char* answer) {
        for (int i = 0; i < 2; ++i) visitor.Press(KeyCode::Back);  // the first one ends the typing
        visitor.WaitFor("Do you want to keep your changes?");
        visitor.Tap(answer);
        world.Wait(1s);
    };
    leave("No");
    EXPECT_FALSE(visitor.Sees("Zoe"));
    visitor.Tap("New");
    for (const auto& [field, text] : {std::pair("Name", "zoe"), std::pair("Age", "5")}) {
        visitor.Tap(field);
        visitor.Type(text);
    }
    leave("Yes");
    visitor.WaitFor("Zoe");
    world.Wait(10s);
    // Typed as "zoe", but found under "Zoe", as the list shows it.
    const GameChild& zoe = *ChildStore::Instance()->FindByName("Zoe");
    EXPECT_EQ(zoe.Age, 5);
    EXPECT_NE(zoe.parseID, "") << "the account knows it";
    EXPECT_EQ(GameData::Instance()->LastSync, Instant()) << "and the app will ask for it";
}

}  // namespace
}  // namespace App
