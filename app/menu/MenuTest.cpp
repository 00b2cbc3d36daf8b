/*
 * Plays the menu as a visitor would, by the words and pictures on the screen, against a simulated
 * backend and simulated brushes. The fixtures name the rooms of the app; AddOthers comes last and
 * brings pretend games and a pretend settings page that only show a text to wait for. MenuTest
 * starts signed in with two children, while the adult fixtures start before the registration and
 * leave it to Register. What a test changes in the backend, the brushes or the clock comes before
 * the step that should notice it.
 */
#include <gmock/gmock.h>

#include "app/account/BackendTest.h"
#include "app/menu/AdultResults.h"
#include "app/menu/BarChartController.h"
#include "app/menu/GameLaunch.h"
#include "app/menu/MainMenuController.h"
#include "app/menu/ManualController.h"
#include "app/menu/Menu.h"
#include "app/menu/Results.h"
#include "app/profiles/GameData.h"
#include "app/profiles/Profiles.h"
#include "app/session/Session.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/AppScenes.h"
#include "app/shell/AppSystem.h"
#include "app/shell/GGame_AssetLoader.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/NoticeHistory.h"
#include "app/shell/Texts.h"
#include "app/shell/WallClock.h"
#include "engine/content/PackMaker.h"
#include "engine/storage/TemporaryFolder.h"
#include "engine/ui/Look.h"
#include "sim/world/EveryLanguage.h"

namespace App {
namespace {

using testing::IsEmpty;

// A condition left out keeps its default, and the table relies on that: the game counts as there
// and the phone as online unless a case says otherwise, but the brush counts as missing. So
// Internet with {} meets no obstacle, while Brush with {} does.
TEST(GameLaunch, SaysWhatIsMissing) {
    using enum LaunchObstacle;
    struct Case {
        Game::Need Need;
        LaunchConditions Conditions;
        LaunchObstacle Obstacle;
    };
    const Case cases[] = {
        {Game::Need::Brush, {}, Brush},
        {Game::Need::Brush, {.IsBrushReady = true}, None},
        {Game::Need::Brush, {.IsBrushReady = true, .IsElectric = true}, Motor},
        {Game::Need::Brush, {.IsBrushReady = true, .IsElectric = true, .IsMotorRunning = true}, None},
        {Game::Need::Brush, {.IsGameThere = false, .IsBrushReady = true}, NotThere},
        {Game::Need::Internet, {}, None},
        {Game::Need::Internet, {.IsOnline = false}, Internet},
        {Game::Need::Nothing, {.IsOnline = false}, None},
    };
    for (const Case& each : cases) {
        EXPECT_EQ(FindObstacle(each.Need, each.Conditions), each.Obstacle) << static_cast<int>(each.Obstacle);
    }
}

// Games and pages that only say what they are.
Game PretendGame(AppState state, std::string_view name, std::string_view picture) {
    // Keeps the state by value, since the scene is built long after PretendGame has returned. The
    // text, such as "Game8 begins", is how a test knows that the game has started.
    const auto build = [state](GameObject& root) {
        AddCanvas(root).Put<Label>(At(Anchor::Center, {}, {800, 100}), EnumName(state) + " begins");
    };
    return {.State = state,
            .Scene = {.Build = build},
            .Name = name,
            .Picture = picture,
            .Difficulty = DifficultyLevel::EASY,
            .Needs = Game::Need::Brush};
}

void AddOthers(AppScenes& app) {
    Game race = PretendGame(AppState::Game9, "_Minigame_Game9_Name", "race");
    // Of these games only this one lies in a pack, so it must be fetched before it can be played.
    // As it needs no brush either, the download is all that holds it up.
    race.Scene.Pack = "Test";
    race.Needs = Game::Need::Nothing;
    Game football = PretendGame(AppState::Game7, "_Minigame_Game7_Name", "football");
    // Puts it into the drawer from 6 years, apart from the frog.
    football.Age = 6;
    Game later = PretendGame(AppState::Game4, "_Minigame_Game4_Name", "map");
    // When tapped, it says that it is still being built.
    later.IsReady = false;
    // The reference is not const, so that each game can be moved out of the temporary array, which
    // lives until the loop ends.
    for (Game& game :
         std::array{PretendGame(AppState::Game8, "_Minigame_Game8_Name", "frog"), std::move(later), std::move(race),
                    PretendGame(AppState::Game6, "_Minigame_Game6_Name", "coach"), std::move(football)}) {
        app.Add(std::move(game));
    }
    // Needs the MenuPages object that AddMenu provides, which is why AddMenu stands before
    // AddOthers in every list of rooms here.
    app.AddLasting([](GameObject&) {
        MenuPages::Instance()->Add(MenuPage::SETTINGS, [](Box& page) {
            page.Put<Label>(At(Anchor::Center, {}, {800, 100}), "Settings of all kinds");
        });
    });
}

class MenuTest : public BackendTest {
protected:
    // The width needs a default because TEST_F constructs the fixture without arguments;
    // MenuLookTest passes its own.
    explicit MenuTest(int width = 720)
        : BackendTest({.Rooms = {AddAccount, AddProfiles, AddSession, AddMenu, AddOthers},
                       .Screen = {.Width = width, .Height = 1280, .IsHidden = true}}) {
        SignUp();
        for (const char* name : {"Mia", "Bartholomew"}) AddChild(name);
    }

    // Leaves the menu on the games with no tip over them. Tips of the menu come once on each
    // phone, so a second call in the same test would wait for one that has already been shown.
    void OpenMenuAs(const char* child) {
        world.Open(AppState::MainMenu);
        world.Visitor.WaitFor(child);
        world.Visitor.Tap(child);
        CloseTip("Tap a card, and the game begins!");
    }
    // Taps near the edge of the screen, not at the card or button that the tip explains, so that
    // closing the tip does not start what lies below it.
    void CloseTip(const char* text) {
        world.Visitor.WaitFor(text);
        world.Wait(1s);
        world.Visitor.TapAt({360, 30});
        world.Wait(1s);
    }
};

TEST_F(MenuTest, AChildFindsItsWay) {
    const Visitor& visitor = world.Visitor;
    OpenMenuAs("Mia");
    visitor.Tap("Coach");
    CloseTip("Start your coach here. Got an electric brush? Just switch it on!");
    EXPECT_TRUE(visitor.Sees("Brushing coach"));
    visitor.Tap("More");
    visitor.WaitFor("Settings of all kinds");
    // The button for changing the child belongs to the games and must go when another tab opens.
    EXPECT_FALSE(visitor.Sees("SwitchProfile"));
    visitor.Tap("Play");
    visitor.WaitFor("What shall we play?");
    visitor.Tap("SwitchProfile");
    visitor.WaitFor("Bartholomew");
    // Going back to the choice of children leaves nobody active until a name is tapped.
    EXPECT_EQ(account().GetActiveProfile(), "");
    visitor.Tap("Bartholomew");
    EXPECT_EQ(account().GetActiveProfile(), "Bartholomew");

    // A game and the way back build the menu anew. Seeing SwitchProfile without tapping a name
    // first means that the menu did not ask again who plays.
    world.Open(AppState::Game8);
    world.Open(AppState::MainMenu);
    visitor.WaitFor("SwitchProfile");
    EXPECT_EQ(GameData::Instance()->GetActiveProfile()->displayName, "Bartholomew") << "still the one who plays";
}

// Unlike MenuTest it has AddResults among its rooms, and with that the choice of an egg comes
// before the games are explained.
struct FirstVisitTest : BackendTest {
    FirstVisitTest() : BackendTest({.Rooms = {AddAccount, AddProfiles, AddSession, AddMenu, AddResults, AddOthers}}) {}
};

TEST_F(FirstVisitTest, TheGamesAreExplainedOnceThePuzzleHasBeenSeen) {
    const Visitor& visitor = world.Visitor;
    SignUp();
    AddChild("Mia");
    world.Open(AppState::MainMenu);
    visitor.WaitFor("Mia");
    visitor.Tap("Mia");
    visitor.WaitFor("Choose an egg!");
    // While the eggs lie over the games, the tip has to hold back; it comes once they are closed.
    EXPECT_FALSE(visitor.Sees("Tap a card, and the game begins!"));
    world.Wait(1s);
    visitor.Tap("Close");
    visitor.WaitFor("Tap a card, and the game begins!");
}

// Three messages want the screen at once: a question asked before the menu opens, a reminder due
// today and news from the backend. They must come in just this order, each staying until it is
// answered.
TEST_F(MenuTest, ParentsReadOneMessageAfterTheOther) {
    NoticeHistory().SetCurrentReminderDate(Today());
    world.BackendData.Write("news/popups.json", std::string_view(R"({"id":"spring","start_ts":"2020-01-01T00:00:00",
        "times_to_view":1,"content":[{"title":"News","text":"Spring is here","regions":["gb"]}]})"));
    GlobalUIController::ShowConfirmationMessage("Shall we?", {});
    world.Open(AppState::MainMenu);
    // Time enough for all three to arrive, so that the later ones really have to queue.
    world.Wait(10s);
    for (const auto& [message, answer] : {std::pair("Shall we?", "OK"),
                                          {"Time for a new brush head!", "Time for a new brush head!"},
                                          {"Spring is here", "Spring is here"}}) {
        world.Visitor.WaitFor(message);
        // A message that the next one pushed aside would be gone after this pause.
        world.Wait(5s);
        EXPECT_TRUE(world.Visitor.Sees(message));
        world.Visitor.Tap(answer);
    }
}

// The tip belongs to the brush, so it must vanish by itself when the brush is switched off,
// without a tap.
TEST_F(MenuTest, WhoIsToBrushSeesTheBrush) {
    world.TakeBrush();
    world.Open(AppState::MainMenu);
    const char* tip = "Your toothbrush is here! This shows how full its battery is.";
    world.Visitor.WaitFor(tip);
    world.Nearby.SwitchOff();
    world.Wait(2s);
    EXPECT_FALSE(world.Visitor.Sees(tip));
}

TEST_F(MenuTest, AGameStartsWithTheBrush) {
    const Visitor& visitor = world.Visitor;
    for (const int player : {1, 2}) world.Brush(player).StartTravelling();  // they cannot be found
    world.Open(AppState::MainMenu);
    visitor.WaitFor("Mia");
    visitor.Tap("Mia");
    visitor.WaitFor("Tap a card, and the game begins!");
    world.Wait(1s);
    // The tip is still open here, so the tap goes to the place of the card and not to a text. It
    // must reach the game through the tip, and the missing brush is then reported.
    visitor.TapAt(world.Runtime.Scene.Find("Game8")->Get<Box>()->AreaOnScreen().Center());
    visitor.WaitFor("Your toothbrush isn't here yet. Press its button and hold it close!");
    visitor.TapAt({20, 20});
    // Ends the travelling that kept the brush from being found, so that TakeBrush can bring it
    // back.
    world.Brush().Restart();
    world.TakeBrush();
    visitor.DragFrom({360, 500}, {0, 400});
    world.Wait(1s);
    // This is Game4, whose IsReady is false: even with the brush at hand it does not begin.
    visitor.Tap("Sketching Shapes");
    visitor.WaitFor("We are still building this game. It's coming soon!");
    visitor.TapAt({20, 20});
    world.Wait(1s);
    visitor.DragFrom({360, 500}, {0, -600});
    world.Wait(2s);
    visitor.Tap("Hungry Frog");
    // The brush is there by now but its motor rests, the case that FindObstacle calls Motor.
    visitor.WaitFor("Switch on your brush and off we go!");
    // Switching on is enough; the game that waits begins without a second tap on its card.
    world.Brush().PressButton();
    visitor.WaitFor("Game8 begins", 30s);
}

// The page of the coach needs no tap to start. With a brush connected, the running motor alone
// opens Game6.
TEST_F(MenuTest, TheCoachBeginsAsSoonAsTheBrushRuns) {
    OpenMenuAs("Mia");
    world.TakeBrush();
    world.Visitor.Tap("Coach");
    CloseTip("Start your coach here. Got an electric brush? Just switch it on!");
    world.Brush().PressButton();
    world.Visitor.WaitFor("Game6 begins", 30s);
}

TEST_F(MenuTest, TheMarkOfThePresentTabStaysBelowItsIconInAnyShape) {
    OpenMenuAs("Mia");
    world.Visitor.Tap("More");
    world.Wait(1s);
    world.Runtime.Screen.Resize(960, 1280);
    world.Wait(1s);
    const GameObject& tab = *world.Runtime.Scene.Find("tabs/more");
    // The mark is the first child of the row and the tab one of its later children. Their middles
    // are compared on the screen, because a mark placed once for a width of 720 would be off after
    // the change to 960.
    const auto middle = [](const GameObject& part) { return part.Get<Box>()->AreaOnScreen().Center().X; };
    EXPECT_NEAR(middle(tab.Parent()->Child(0)), middle(tab), 1);
}

TEST_F(MenuTest, GamesComeAndGo) {
    const TemporaryFolder served;
    const TemporaryFolder packs;
    // The folder is called Test like the pack of Game9. MakePacks turns it into what the content
    // service then serves from the other folder.
    DataFolder(packs.Path()).Write("Test/pictures/test/car.svg", std::string_view("<svg/>"));
    MakePacks(packs.Path(), served.Path());
    world.Backend.Content = Sim::ContentService(served.Path());
    const Visitor& visitor = world.Visitor;
    OpenMenuAs("Mia");
    const TouchArea& more = *world.Runtime.Scene.Find("tabs/more")->Get<TouchArea>();
    // Slows the answers down, so that the download is still under way after 1.5 seconds and the
    // locked tab can be seen. Five seconds later it has to be over and the tab free again.
    world.Line.Delay = 1s;
    visitor.Tap("Brush Race");
    world.Wait(1500ms);
    EXPECT_FALSE(more.IsInteractable) << "the settings would have to wait";
    world.Wait(5s);
    EXPECT_TRUE(more.IsInteractable);
    world.Line.Delay = 0s;
    EXPECT_TRUE(AppSystem::GetDownloadedGames().contains(AppState::Game9));
    EXPECT_TRUE(visitor.Sees("What shall we play?")) << "the first tap only fetches it";
    // Only the note about the game is taken back, not its files. The open menu must find them and
    // set the note again.
    AppSystem::SetGameDownloadState(AppState::Game9, false);  // as when another family logs in
    world.Wait(1s);
    EXPECT_TRUE(AppSystem::GetDownloadedGames().contains(AppState::Game9)) << "it is still there";

    // A long press offers the bin and must not start the game, hence the look at the title of the
    // page.
    visitor.Hold("Brush Race", 1s);
    world.Wait(1s);
    EXPECT_TRUE(visitor.Sees("What shall we play?"));
    visitor.Tap("icons/trash");
    visitor.WaitFor("<b>Delete Brush Race?</b>\n\nYou can download it again whenever you like.");
    visitor.Tap("Delete");
    world.Wait(1s);
    // Deleting must clear both the picture on the card and the note in AppSystem.
    EXPECT_FALSE(visitor.Sees("icons/trash"));
    EXPECT_FALSE(AppSystem::GetDownloadedGames().contains(AppState::Game9));

    visitor.DragFrom({360, 400}, {0, 600});
    world.Wait(1s);
    visitor.Tap("By age");
    visitor.Tap("From 3 years");
    world.Wait(1s);
    // The game was deleted above, so this tap fetches it once more, now from within a drawer.
    visitor.Tap("Brush Race");
    world.Wait(5s);
    visitor.Hold("Brush Race", 1s);
    EXPECT_TRUE(visitor.Sees("icons/trash")) << "in the drawers, too";
    visitor.Press(KeyCode::Back);
    // No expectation follows: the change only has to go through without trouble after Back has
    // been pressed.
    AppSystem::SetGameDownloadState(AppState::Game9, false);
    world.Wait(1s);
}

// Only the first choice of the child brings the question. Leaving the form by its back button
// counts as having been asked, so the second tap on Olga must stay quiet.
TEST_F(MenuTest, ParentsAreAskedForAMissingBirthdayOnce) {
    Ask<std::vector<ProfileInfo>>([](auto answer) { backend().EditProfile("Olga", {}, answer); });
    // Olga was entered at the backend directly, so the list has to be fetched and passed on before
    // the account knows her.
    account().ProfileInfoResponse(
        Ask<std::vector<ProfileInfo>>([](auto answer) { backend().RetrieveProfiles(answer); }));
    const Visitor& visitor = world.Visitor;
    world.Open(AppState::MainMenu);
    visitor.WaitFor("Olga");
    visitor.Tap("Olga");
    visitor.WaitFor("Add it");
    GameData::Instance()->GetActiveProfile()->GamesPlayed = 1;  // who plays most stands first from now on
    visitor.Tap("Add it");
    visitor.WaitFor("Year");
    visitor.Tap("Year");
    visitor.Type("1985");
    visitor.Tap("OK");
    visitor.WaitFor("Date of birth");
    EXPECT_TRUE(visitor.Sees("Olga"));
    visitor.Tap("icons/back");
    visitor.Tap("Olga");
    world.Wait(2s);
    EXPECT_FALSE(visitor.Sees("Add it"));
}

TEST_F(MenuTest, TheFormForTheFirstChildOpensByItselfOnce) {
    // Takes away the two children that the fixture has added, at the backend, before the menu
    // opens and asks for them.
    world.Backend.Kids.FindFamily("ada@example.org")->children.clear();
    const Visitor& visitor = world.Visitor;
    world.Open(AppState::MainMenu);
    visitor.WaitFor("Date of birth");
    visitor.Press(KeyCode::Back);
    // Leaving the games and coming back builds their page again, which must not open the form a
    // second time.
    for (const char* tab : {"More", "Play"}) {
        visitor.Tap(tab);
        world.Wait(1s);
    }
    CloseTip("Your toothbrush is here! This shows how full its battery is.");
    EXPECT_TRUE(visitor.Sees("New"));
    EXPECT_FALSE(visitor.Sees("Date of birth"));
}

TEST_F(MenuTest, TheManualExplainsBothFamiliesOfBrushes) {
    const Visitor& visitor = world.Visitor;
    // The number is how many steps the manual has for that family.
    const std::pair<const char*, int> families[] = {{"For a manual brush", 6}, {"Electric brush", 5}};
    for (const auto& [family, pages] : families) {
        // Captured by reference in the listener below, so the manual is destroyed at the end of
        // each round, before this counter goes.
        int closed = 0;
        GameObject& root = world.Runtime.Scene.Build(nullptr, [&](GameObject& object) {
            AddCanvas(object, Cover::Hud).Put<ManualController>(Fill()).Closed.Add(&world.Hook, [&closed] {
                ++closed;
            });
        });
        EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty());
        visitor.Tap(family);
        world.Wait(1s);
        // A swipe to the left leads on to step 2, and the button leads back, so the loop below
        // starts at step 1 again.
        visitor.DragFrom({600, 640}, {-400, 0});
        visitor.WaitFor("Step 2 of " + std::to_string(pages));
        visitor.Tap("icons/back");
        world.Wait(1s);
        // With 6 steps the sixth tap on forward leaves step 6 for a last page without a number.
        // Getting there must not close the manual; only its own button does.
        for (int page = 1; page <= pages; ++page) {
            EXPECT_TRUE(visitor.Sees("Step " + std::to_string(page) + " of " + std::to_string(pages)));
            EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty()) << family << ", page " << page;
            EXPECT_EQ(closed, 0);
            visitor.Tap("icons/forward");
            world.Wait(1s);
        }
        EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty());
        visitor.Tap("icons/again");
        visitor.Tap(family);
        visitor.WaitFor("Step 1 of " + std::to_string(pages));
        // The same way once more by swipes alone, as many as there are steps, to the same last
        // page.
        for (int page = 1; page <= pages; ++page) {
            visitor.DragFrom({600, 640}, {-400, 0});
            world.Wait(1s);
        }
        visitor.Tap("Let's start");
        EXPECT_EQ(closed, 1);
        root.Destroy();
        world.Wait(1s);
    }
    EXPECT_TRUE(ManualController::WasViewed());
}

TEST_F(MenuTest, TheDrawerForTheChildIsOpen) {
    const Visitor& visitor = world.Visitor;
    OpenMenuAs("Mia");
    // At 4 years the child belongs to the drawer from 3 years, not to the one from 6, so the frog
    // shows and the football does not.
    GameData::Instance()->GetActiveProfile()->age = 4;
    visitor.DragFrom({360, 400}, {0, 600});
    world.Wait(1s);
    EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty());
    visitor.Tap("By age");
    world.Wait(200ms);
    EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty());
    EXPECT_TRUE(visitor.Sees("Hungry Frog"));
    EXPECT_FALSE(visitor.Sees("Penalty Kick"));
    // Closes the drawer that was open from the start; the next tap opens the other one, and the
    // two games change places.
    visitor.Tap("From 3 years");
    world.Wait(1s);
    visitor.Tap("From 6 years");
    world.Wait(1s);
    EXPECT_FALSE(visitor.Sees("Hungry Frog"));
    EXPECT_TRUE(visitor.Sees("Penalty Kick"));
    visitor.Press(KeyCode::Back);
    world.Wait(200ms);
    // Outside the drawers the games are not sorted by age, so the frog is back although its drawer
    // was closed.
    EXPECT_TRUE(visitor.Sees("Hungry Frog"));
}

// The edition for adults, with nobody signed in. The region is a parameter because the insurance
// depends on where people live.
struct AdultMenuTest : BackendTest {
    explicit AdultMenuTest(std::string region = "GB")
        : BackendTest({.Edition = "Molarix Adults",
                       .Region = std::move(region),
                       .Rooms = {AddAccount, AddProfiles, AddSession, AddMenu, AddOthers}}) {}

    // Goes through the three opening pages and the form. Both password fields must get the same
    // text, and the last pause leaves time for the answer of the backend.
    void Register() {
        for (const char* page : {"Welcome!", "See how you brush", "Have your brush ready"}) {
            visitor.WaitFor(page);
            EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty());
            visitor.Tap("Continue");
            world.Wait(1s);
        }
        const std::pair<const char*, const char*> fields[] = {{"First name", "Ada"},
                                                              {"Last name", "Moore"},
                                                              {"E-mail", "ada@example.org"},
                                                              {"Password", "Secret 87"},
                                                              {"Repeat password", "Secret 87"}};
        for (const auto& [field, text] : fields) {
            visitor.Tap(field);
            visitor.Type(text);
        }
        visitor.Tap("I accept the terms and conditions");
        visitor.Tap("Continue");
        world.Wait(5s);
    }

    const Visitor& visitor = world.Visitor;
};

// Austria is one of the two countries that the insurance form names.
struct InsuredMenuTest : AdultMenuTest {
    InsuredMenuTest() : AdultMenuTest("AT") {}
};

TEST_F(InsuredMenuTest, WhoCanBeInsuredIsAskedWhenNothingElseIsGoingOn) {
    // The brush already runs when the menu first opens, so the question about the insurance has to
    // wait until the two minutes are over.
    world.Brush().Hand().SwitchOn().Brush(Sim::Direction::Up, 2min).SwitchOff();
    Register();
    visitor.WaitFor("Stop brushing", 30s);
    world.Wait(30s);
    EXPECT_FALSE(visitor.Sees("Dental insurance"));
    visitor.WaitFor("Your brush has two cleaning modes.", 2min);
    world.Wait(5s);
    EXPECT_FALSE(visitor.Sees("Dental insurance")) << "one question at a time";
    visitor.Tap("Confirm");
    visitor.WaitFor("Dental insurance");
    EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty());
    visitor.Tap("Take part");
    visitor.WaitFor("Still missing: Date of birth");
    EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty());
    visitor.Tap("Tap to choose");
    // The picker starts at today, and its year opens a list of years. Back closes that list alone,
    // which leaves the OK of the picker to tap.
    visitor.Tap("2026");
    visitor.Press(KeyCode::Back);
    EXPECT_TRUE(visitor.Sees("OK")) << "first only the list of years closes";
    visitor.Tap("OK");  // born today
    EXPECT_FALSE(visitor.Sees("Still missing: Date of birth"));
    visitor.Tap("Take part");
    // A birthday of today fills the field, so the form can be sent, but it is refused for the age
    // and not for a missing entry.
    visitor.WaitFor("The insurance is for adults who live in Germany or Austria.");

    // The form stays open during this brushing, which must still reach the backend as one more
    // session.
    const std::size_t before = world.Backend.Sdk.Sessions().size();
    world.Brush().Hand().SwitchOn().Brush(Sim::Direction::Up, 40s).SwitchOff();
    world.Wait(1min);
    EXPECT_EQ(world.Backend.Sdk.Sessions().size(), before + 1) << "the form is no reason to lose a brushing";

    visitor.Tap("Not now");
    // The pause after a refusal ends between these two values: 29 days after it nobody is asked,
    // 31 days after it the question returns.
    for (const auto& [pause, isAskedAgain] : {std::pair(29, false), {31, true}}) {
        Setting<WallTime>(world.Settings, "lastInsRegSkip") = Now() - std::chrono::days(pause);
        AppSystem::ChangeState(AppState::Login);
        world.Wait(20s);
        EXPECT_EQ(visitor.Sees("Dental insurance"), isAskedAgain) << pause;
    }
    visitor.Press(KeyCode::Back);
    visitor.WaitFor("Start brushing");
    // One for "Not now" above and one for Back, which counts as a refusal as well.
    EXPECT_EQ(world.Settings.Get("insRegSkipCount", 0), 2) << "that says the same";

    Setting<WallTime>(world.Settings, "lastInsRegSkip") = Now() - std::chrono::days(31);
    AppSystem::ChangeState(AppState::Login);
    visitor.WaitFor("Dental insurance", 30s);
    visitor.Tap("Tap to choose");
    visitor.Tap("OK");
    // From here the line gives this answer itself, so the registration succeeds although the date
    // is again the one the picker starts with. The number in the answer must end up in the
    // account.
    world.Line.Answer = {.Status = 200, .Body = R"({"policy_id":"7"})"};
    visitor.Tap("Take part");
    visitor.WaitFor("Thank you! Your registration has been sent.");
    EXPECT_EQ(account().insurance.policy_id.Get(), "7");
}

TEST_F(AdultMenuTest, AdultsBrushWithoutAGame) {
    Register();
    visitor.TapAt({360, 640});
    visitor.WaitFor("Your brush has two cleaning modes.", 30s);
    visitor.Tap("Confirm");
    world.Wait(2s);
    visitor.Tap("Settings");
    visitor.WaitFor("Settings of all kinds");
    visitor.Tap("icons/close");
    visitor.Tap("Results");
    visitor.WaitFor("Brushing time in two weeks");
    world.Wait(2s);
    EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty());
    visitor.DragFrom({360, 300}, {0, 900});
    visitor.WaitFor("You and all others in the last 30 days");
    // Nobody has brushed yet, and the tips are drawn from brushings.
    EXPECT_FALSE(visitor.Sees("Tips from your last 7 days")) << "there are none";
    EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty());
    visitor.Tap("icons/close");
    visitor.WaitFor("Start brushing");
    // For adults the button of the brush changes the page from start to stop and back; no game
    // opens in between.
    world.Brush().PressButton();
    visitor.WaitFor("Stop brushing");
    world.Wait(30s);
    world.Brush().PressButton();
    visitor.WaitFor("Start brushing");
}

TEST_F(AdultMenuTest, WhatIsBrushedBeforeTheLoginIsFetchedAfterIt) {
    // The pauses let the brush connect first and hand over what it has recorded afterwards.
    const auto brush = [this] {
        world.Wait(20s);
        world.Brush().Hand().SwitchOn().Brush(Sim::Direction::Up, 2min).SwitchOff();
        world.Wait(3min);
    };
    brush();
    Register();
    visitor.WaitFor("Your brush has two cleaning modes.", 1min);
    visitor.Tap("Confirm");
    world.Wait(20s);
    // The brushing from before the registration has arrived, and only once.
    EXPECT_EQ(world.Backend.Sdk.Sessions().size(), 1U);

    account().EndLogin();
    visitor.WaitFor("Forgotten your password?", 30s);
    // A second brush with a very strong signal lies close by while nobody is logged in. The app
    // must not take it for the player's own, as the last check confirms.
    world.Brush(2).Rssi = -30;
    brush();
    visitor.Tap("Password");
    visitor.Type("Secret 87");
    visitor.Tap("Continue");
    visitor.WaitFor("Start brushing", 30s);
    world.Wait(30s);
    EXPECT_EQ(world.Backend.Sdk.Sessions().size(), 2U);
    EXPECT_EQ(world.Sdk.GetSerial(1), world.Brush().GetSerialNumber()) << "still the own one";
}

TEST_F(AdultMenuTest, SaysThatTheBrushIsMissingUntilItComes) {
    Register();
    visitor.WaitFor("Your brush has two cleaning modes.", 1min);
    visitor.Tap("Confirm");
    // Hanging up alone would let the brush connect again, and the second one could step in, so
    // both are put out of reach first.
    for (const int player : {1, 2}) world.Brush(player).Rssi = Sim::Peripheral::OutOfReach;
    world.Brush().HangUp();
    world.Wait(2s);
    visitor.Tap("Start brushing");
    const char* first = "Your brush isn't connected yet. Press its button and hold it close.";
    visitor.WaitFor(first);
    const char* message = "The brush was not found. Is it switched on and nearby?";
    visitor.WaitFor(message, 1min);
    EXPECT_FALSE(visitor.Sees(first)) << "one message, not two";
    world.Brush().Rssi = -50;
    // The message must go by itself once the brush is back in reach. RunUntil returns false if
    // that takes longer than the minute.
    EXPECT_TRUE(world.Runtime.Loop.RunUntil([&] { return !visitor.Sees(message); }, 1min));
    EXPECT_EQ(world.Sdk.GetConnectionState(1), Molarix::Mobile::UIKit::ConnectionState::Ready);
}

// The results stay on the screen while someone brushes: the session is still counted, and its tips
// appear there without the page being opened again.
TEST_F(AdultMenuTest, WhatIsBrushedOverTheirResultsCounts) {
    Register();
    visitor.WaitFor("Your brush has two cleaning modes.", 1min);
    visitor.Tap("Confirm");
    world.Wait(2s);
    visitor.Tap("Results");
    visitor.WaitFor("Brushing time in two weeks");
    world.Brush().Hand().SwitchOn().Brush(Sim::Direction::Up, 40s).SwitchOff();
    world.Wait(1min);
    EXPECT_EQ(world.Backend.Sdk.Sessions().size(), 1U);
    EXPECT_TRUE(visitor.Sees("Brushing time in two weeks"));
    visitor.DragFrom({360, 300}, {0, 900});
    visitor.WaitFor("Tips from your last 7 days");
    // The brush was held in one direction throughout, so this is the tip to expect.
    visitor.WaitFor("Give each side its time.");
    EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty());
}

TEST_F(AdultMenuTest, TheirBarsAreAsLongAsWhatTheyStandFor) {
    Register();
    // Set after Register, which still needs the real replies of the simulated backend.
    world.Line.Answer = {.Status = 200, .Body = R"({"user_average":{"duration":180,"coverage":0},
        "community_average":{"duration":120,"coverage":0.5}})"};
    const AdultResults& results = world.Runtime.Scene.Build(
        nullptr, [](GameObject& root) -> AdultResults& { return AddCanvas(root).Put<AdultResults>(Fill()); });
    world.Wait(3s);
    std::vector<float> lengths;
    for (const BarChartController* chart : results.Object().GetBelow<BarChartController>()) {
        for (const Image* bar : chart->Object().GetBelow<Image>()) lengths.push_back(bar->GetBox().GetSize().X);
    }
    // Stops the test here if a bar is missing, as the lines below read by index.
    ASSERT_EQ(lengths.size(), 4U);
    // The bars come as user and community for the duration, then the same for the coverage. 120 of
    // 180 seconds gives two thirds of the longest bar.
    EXPECT_NEAR(lengths[1], lengths[0] * 2 / 3, 1);
    EXPECT_EQ(lengths[2], 0);
    // Coverage is measured against the whole, not against the larger of the two: 0.5 gives half a
    // bar, though the other value is 0.
    EXPECT_NEAR(lengths[3], lengths[0] / 2, 1);
}

TEST_F(AdultMenuTest, ResultsThatStayOpenFollowTheDays) {
    Register();
    visitor.WaitFor("Your brush has two cleaning modes.", 1min);
    visitor.Tap("Confirm");
    world.Brush().Hand().SwitchOn().Brush(Sim::Direction::Up, 40s).SwitchOff();
    world.Wait(1min);
    visitor.Tap("Results");
    visitor.WaitFor("1");
    // Moves the clock while the page is open. The 1 from the single brushing must turn to 0 and
    // the two weeks must end with the new day, without the page being opened again.
    world.Runtime.Loop.SetUtc(world.Runtime.Loop.UtcNow() + std::chrono::days(3));
    visitor.WaitFor("0");
    EXPECT_TRUE(visitor.Sees(Format().Date(std::chrono::year_month_day(Today())))) << "the last day of the two weeks";
}

TEST_F(AdultMenuTest, AWornBrushHeadLeadsToItsPage) {
    NoticeHistory().SetCurrentReminderDate(Today());
    Register();
    visitor.WaitFor("Time for a new brush head!", 30s);
    EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty());
    visitor.Tap("Open settings");
    visitor.WaitFor("Your brush has two cleaning modes.", 1min);
    visitor.Tap("Confirm");
    visitor.WaitFor("Settings of all kinds");
    // The link is still set because the pretend settings page never reads or clears it.
    EXPECT_EQ(MenuPages::Instance()->Link, MenuLink::Reminder);
}

struct MenuLookTest : MenuTest, testing::WithParamInterface<int> {
    MenuLookTest() : MenuTest(GetParam()) {}
};

TEST_P(MenuLookTest, EveryTextHasItsPlaceInEveryLanguage) {
    OpenMenuAs("Bartholomew");
    EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty());
    world.Visitor.Tap("Coach");
    CloseTip("Start your coach here. Got an electric brush? Just switch it on!");
    EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty());
}
// Against the height of 1280 these widths are about 9:19.5, then 9:16 and 3:4, from a slim phone
// to a tablet.
INSTANTIATE_TEST_SUITE_P(Shapes, MenuLookTest, testing::Values(591, 720, 960));

}  // namespace
}  // namespace App
