/*
 * Plays a parent who taps and types through the profile pages in a simulated world, with a phone,
 * a backend and a line between them that can be slow, down or lose an answer. The fixture signs a
 * family up and offers the steps that the tests share. A test then mostly compares two lists of
 * names, the phone's and the backend's, because a mistake in syncing shows as a child missing or
 * doubled on one side. Steps that talk to the backend are followed by a wait, without which the
 * lists would be read too early.
 */
#include <gmock/gmock.h>

#include "app/account/BackendTest.h"
#include "app/profiles/GameData.h"
#include "app/profiles/ProfileSelectUI.h"
#include "app/profiles/ProfileSync.h"
#include "app/profiles/Profiles.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/AppScenes.h"
#include "app/shell/LoadingOverlay.h"
#include "engine/ui/Look.h"
#include "engine/ui/PageStack.h"
#include "sim/world/EveryLanguage.h"

namespace App {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;
using testing::UnorderedElementsAreArray;

// A menu that has nothing but the children.
struct Menu final : Widget {
    void OnCreated() override {
        Pages = &Put<PageStack>(Fill());
        Pages->Open([this](Box& page) {
            page.Put<Image>(Fill(), Palette::Sky);
            Children = &page.Put<ProfileSelectUI>(Fill({.Bottom = 170, .Top = 230}));
        });
    }
    // OnCreated has to come first, as it sets Children.
    void OnStart() override { Children->ShowProfileSelect(); }

    PageStack* Pages = nullptr;
    ProfileSelectUI* Children = nullptr;
};

// The game's scene is empty: it only serves as somewhere to go when a test leaves the menu.
void AddPages(AppScenes& app) {
    app.Add(AppState::MainMenu, [](GameObject& root) { AddCanvas(root).Put<Menu>(Fill()).Object().Name = "Menu"; });
    app.Add(AppState::Game1, [](GameObject&) {});
}

// Each test starts with a family that has signed up and has no children yet. The width is a
// parameter for the sake of the tests that look at the layout.
class ProfilePagesTest : public BackendTest {
protected:
    explicit ProfilePagesTest(int width = 720)
        : BackendTest({.Rooms = {AddAccount, AddProfiles, AddPages},
                       .Screen = {.Width = width, .Height = 1280, .IsHidden = true}}) {
        SignUp();
    }

    // Goes through the pages of a child, from the first one on.
    void FillIn(const std::string& name) {
        // The field is found by its placeholder, so it must still be empty. The date is taken as
        // the picker offers it, and the questions are passed over without an answer.
        world.Visitor.Tap("First name");
        world.Visitor.Type(name);
        world.Visitor.Tap("Tap to choose");
        world.Visitor.Tap("OK");
        // Three steps lead from the first of the four pages to the last, where Done sends
        // everything.
        for (const char* button : {"Next", "Next", "Next", "Done"}) world.Visitor.Tap(button);
        world.Wait(2s);
    }
    void MakeChild(const std::string& name) {
        world.Visitor.Tap("New");
        FillIn(name);
    }
    // On the first of these pages.
    void Rename(const std::string& shown, const std::string& typed) {
        // The field is found by the name it shows, and selecting all makes the typed name replace
        // it instead of being added to it.
        world.Visitor.Tap(shown);
        world.Visitor.Press(KeyCode::SelectAll);
        world.Visitor.Type(typed);
        world.Visitor.Tap("Next");
    }
    void StartEditing() {
        world.Visitor.Tap("EditProfiles");
        // Before children can be edited, a year of birth is asked for; 1985 is that of an adult.
        world.Visitor.Tap("Year");
        world.Visitor.Type("1985");
        world.Visitor.Tap("OK");
        world.Wait(1s);
    }

    // A tap anywhere does it.
    void CloseAlert() {
        world.Visitor.TapAt({20, 20});
        world.Wait(1s);
    }

    // In the order of the slots, leaving out the free ones.
    std::vector<std::string> OnPhone() const {
        std::vector<std::string> names;
        for (const BrusherProfile& child : GameData::Instance()->Profiles) {
            if (child.Alive) names.push_back(child.displayName);
        }
        return names;
    }
    static int AvatarOf(const char* child) { return GameData::Instance()->GetProfileFromName(child)->avatarIndex; }
    std::vector<std::string> OnBackend() {
        std::vector<std::string> names;
        // Asks through the app's own backend calls, not the simulation's data. The reply is used
        // unchecked, so the line has to work at this moment.
        const auto reply = Ask<std::vector<ProfileInfo>>([](auto answer) { backend().RetrieveProfiles(answer); });
        for (const ProfileInfo& child : *reply.Value()) names.push_back(child.name);
        return names;
    }
};

TEST_F(ProfilePagesTest, ChildrenAreMadeRenamedAndDeleted) {
    world.Open(AppState::MainMenu);
    world.Wait(1s);
    FillIn("ada");  // the first one needs no tap on "New"
    world.Runtime.Phone.SetOnline(false);
    world.Visitor.Tap("New");
    EXPECT_FALSE(world.Visitor.Sees("First name")) << "only to fail at the end";
    CloseAlert();
    world.Runtime.Phone.SetOnline(true);
    MakeChild("ben");
    EXPECT_THAT(OnPhone(), ElementsAre("Ada", "Ben"));
    // Neither child chose a picture, so the second must have been offered another one than the
    // first.
    EXPECT_NE(AvatarOf("Ben"), AvatarOf("Ada"));
    // FillIn skips the question, and ToRequest then writes NoChoice, which is 4, instead of an
    // empty list.
    EXPECT_THAT(world.Backend.Kids.FindFamily("ada@example.org")->Find("Ben")->goals.front().device_ownership,
                ElementsAre(4))
        << "not answered";

    world.Visitor.Tap("New");
    world.Visitor.Tap("First name");
    // Capitals don't make another name: Ada exists, so ADA is refused as early as the first page.
    world.Visitor.Type("ADA");
    world.Visitor.Tap("Tap to choose");
    world.Visitor.Tap("OK");
    world.Visitor.Tap("Next");
    world.Visitor.WaitFor("There is already a child with this name. Please choose another name.");
    CloseAlert();
    world.Visitor.Tap("icons/back");
    EXPECT_THAT(OnPhone(), ElementsAre("Ada", "Ben"));

    // The coins are set on the phone only. If renaming made a new child instead of changing this
    // one, they would be gone.
    GameData::Instance()->GetProfileFromName("Ben")->BH_CoinsCollected = 7;
    StartEditing();
    world.Visitor.Tap("Edit Ben");
    world.Wait(1s);
    world.Visitor.Tap("Ben");
    // One for each letter of Ben.
    for (int i = 0; i < 3; ++i) world.Visitor.Press(KeyCode::Backspace);
    world.Visitor.Type("bo");
    world.Visitor.Tap("Next");
    world.Visitor.Press(KeyCode::Back);  // as the arrow does
    // Back has returned to the first page, so again all three steps are needed.
    for (const char* button : {"Next", "Next", "Next", "Done"}) world.Visitor.Tap(button);
    world.Wait(2s);
    EXPECT_THAT(OnPhone(), UnorderedElementsAre("Ada", "Bo"));
    EXPECT_EQ(GameData::Instance()->GetProfileFromName("Bo")->BH_CoinsCollected, 7);
    EXPECT_THAT(OnBackend(), UnorderedElementsAre("Ada", "Bo"));

    StartEditing();
    world.Runtime.Phone.SetOnline(false);
    world.Visitor.Tap("EditProfiles");
    world.Wait(1s);
    EXPECT_FALSE(world.Visitor.Sees("Delete Ada"));
    world.Runtime.Phone.SetOnline(true);
    StartEditing();
    world.Visitor.Tap("Delete Ada");
    world.Visitor.Tap("Delete");
    world.Wait(2s);
    EXPECT_THAT(OnPhone(), ElementsAre("Bo"));
    EXPECT_THAT(OnBackend(), ElementsAre("Bo"));

    world.Visitor.Tap("Bo");
    // Account and game data each keep the active child, and one tap has to set both.
    EXPECT_EQ(account().GetActiveProfile(), "Bo");
    EXPECT_EQ(GameData::Instance()->GetActiveProfile()->displayName, "Bo");
}

TEST_F(ProfilePagesTest, AFamilyWhoseFirstAnswerIsLostGetsItsChildrenAllTheSame) {
    // The first round has a family without children, the second one with Mia. With the answer lost
    // the app can't tell them apart, so it may not offer to make a first child in either.
    for (const bool hasChild : {false, true}) {
        if (hasChild) AddChild("Mia");
        world.Line.Losses = {{Sim::Loss::Answer, "data/scores", HttpRequest::Kind::Get}};
        world.Hook.Reset();
        world.Wait(10s);
        EXPECT_THAT(world.Visitor.Texts(), testing::Contains(testing::StartsWith("Something went wrong.")));
        EXPECT_FALSE(world.Visitor.Sees("First name")) << "it may be there already";
        CloseAlert();
        // The tap makes the app ask again, and this time the answer arrives: a family without
        // children gets the name page, the other one sees Mia instead.
        world.Visitor.Tap("New");
        world.Wait(2s);
        EXPECT_EQ(world.Visitor.Sees("First name"), !hasChild);
        EXPECT_EQ(world.Visitor.Sees("Mia"), hasChild);
    }
}

TEST_F(ProfilePagesTest, WhenTheBackendFailsAllChildrenStay) {
    world.Open(AppState::MainMenu);
    world.Wait(1s);
    FillIn("ada");
    MakeChild("ben");

    StartEditing();
    // An error, a refusal, and a success with an empty list. The last is the treacherous one:
    // taken at its word, it would remove Ben, and Ada with him.
    const Engine::HttpResponse failures[] = {
        {.Status = 500}, {.Status = 404, .Body = R"({"detail": "no"})"}, {.Status = 200, .Body = "[]"}};
    for (const Engine::HttpResponse& failure : failures) {
        // Stands in for the backend's answers until it is reset, which must happen before the next
        // round starts editing.
        world.Line.Answer = failure;
        world.Visitor.Tap("Delete Ada");
        world.Visitor.Tap("Delete");
        world.Wait(3s);
        EXPECT_THAT(OnPhone(), UnorderedElementsAre("Ada", "Ben")) << failure.Status;
        // An overlay left standing after a failure would keep the parent from trying again.
        EXPECT_FALSE(LoadingOverlay::IsShown());
        world.Line.Answer.reset();
        CloseAlert();
        StartEditing();
    }

    world.Visitor.Tap("Edit Ada");
    world.Wait(1s);
    // The line goes down only after the page has opened, so that it is the sending that fails.
    world.Line.IsDown = true;
    for (const char* button : {"Next", "icons/forward", "Next", "Boy", "Next", "Done"}) world.Visitor.Tap(button);
    world.Wait(2s);
    world.Line.IsDown = false;
    CloseAlert();  // the answers are kept for another try
    // Done alone is enough, as the failed try has left the last page open. The picture chosen by
    // one step forward, index 1, must still be part of what is sent.
    world.Visitor.Tap("Done");
    world.Wait(2s);
    EXPECT_EQ(GameData::Instance()->GetProfileFromName("Ada")->avatarIndex, 1);
    EXPECT_THAT(OnPhone(), UnorderedElementsAre("Ada", "Ben"));
}

TEST_F(ProfilePagesTest, WhoGotAnotherNameElsewhereStaysOneChild) {
    world.Open(AppState::MainMenu);
    world.Wait(1s);
    FillIn("ada");
    // Changed directly at the backend, as another phone would do it; this phone still shows Ada.
    world.Backend.Kids.FindFamily("ada@example.org")->Find("Ada")->name = "Ida";
    AddChild("Ben");  // on the other phone, too
    StartEditing();
    world.Visitor.Tap("Edit Ada");
    // The page shows the backend's name for the child although the tile said Ada.
    world.Visitor.WaitFor("Ida");
    Rename("Ida", "ben");
    world.Visitor.WaitFor("There is already a child with this name. Please choose another name.");
    // Still two children: the refused name has changed nothing, and the phone has taken over Ida
    // instead of adding her beside Ada.
    EXPECT_THAT(OnPhone(), UnorderedElementsAre("Ida", "Ben"));
    EXPECT_THAT(OnBackend(), UnorderedElementsAre("Ida", "Ben"));
}

TEST_F(ProfilePagesTest, NobodyGetsTheNameOfASiblingForWhomThePhoneHasNoPlace) {
    const std::vector<std::string> names{"Ada", "Ben", "Cleo", "Dan", "Eva", "Fay", "Gil"};
    for (const std::string& name : names) AddChild(name);
    world.Open(AppState::MainMenu);
    world.Wait(2s);
    StartEditing();
    world.Visitor.Tap("Edit Ada");
    world.Visitor.WaitFor("Ada");
    // Gil is the last of seven. Looking for the name among the phone's slots alone wouldn't find
    // him, so the backend's list has to be consulted.
    Rename("Ada", "gil");
    world.Visitor.WaitFor("There is already a child with this name. Please choose another name.");
    EXPECT_THAT(OnBackend(), UnorderedElementsAreArray(names));
}

TEST_F(ProfilePagesTest, ASecondThoughtAfterALostAnswerMakesNoSecondChild) {
    world.Open(AppState::MainMenu);
    world.Wait(1s);
    // The request arrives and only its answer is lost: the backend has Ada now, while the phone
    // believes that sending failed.
    world.Line.Losses = {{Sim::Loss::Answer, "account/profiles"}};
    FillIn("ada");
    CloseAlert();
    // From the last page back to the first. Rename then goes on to the second, so two more steps
    // follow before Done.
    for (int page = 0; page < 3; ++page) world.Visitor.Tap("icons/back");
    Rename("Ada", "ida");
    for (const char* button : {"Next", "Next", "Done"}) world.Visitor.Tap(button);
    world.Wait(2s);
    EXPECT_THAT(OnPhone(), ElementsAre("Ida"));
    // The second request has to name Ada as a previous name; otherwise the backend would keep her
    // and add Ida.
    EXPECT_THAT(OnBackend(), ElementsAre("Ida"));
}

TEST_F(ProfilePagesTest, AChildWhoseIdGotLostIsKnownAllTheSame) {
    world.Open(AppState::MainMenu);
    world.Wait(1s);
    // Used up by the first answer it hits, so it is armed anew before each child that is made.
    const auto loseId = [this] { world.Line.Losses = {{Sim::Loss::Answer, "data/scores", HttpRequest::Kind::Get}}; };
    const auto sync = [this] {
        world.Runtime.Scene.Find("Menu")->Get<Menu>()->Children->SyncAndRefreshProfiles();
        world.Wait(5s);
    };
    Sim::Family& family = *world.Backend.Kids.FindFamily("ada@example.org");
    loseId();
    FillIn("leo");
    EXPECT_EQ(GameData::Instance()->Profiles[0].profileID, "");
    // The phone's child has no id to be compared by. It must still be recognised as deleted, and
    // not be sent to the backend as a new one.
    family.children.clear();  // on another phone
    sync();
    EXPECT_THAT(OnPhone(), IsEmpty());
    EXPECT_THAT(OnBackend(), IsEmpty());

    loseId();
    MakeChild("leo");
    family.Find("Leo")->scores["MiniGames"] = R"({"GamesPlayed":2})";  // on another phone
    GameData::Instance()->GetProfileFromName("Leo")->GamesPlayed = 3;
    sync();
    // Both phones have counted for themselves: 2 at the backend and 3 here make 5. Taking either
    // side alone would lose games.
    EXPECT_EQ(GameData::Instance()->GetProfileFromName("Leo")->GamesPlayed, 5);
}

TEST_F(ProfilePagesTest, WhoWaitsForTheBackendStaysAndWhoIsTakenAwayIsFree) {
    // Every answer takes long enough for the states in between to be seen.
    world.Line.Delay = 5s;
    world.Open(AppState::MainMenu);
    world.Wait(1s);
    for (const ProfileIcon* tile : world.Runtime.Scene.Find("Menu")->GetBelow<ProfileIcon>()) {
        EXPECT_FALSE(tile->Object().IsActive()) << "nobody knows yet whose it is";
    }
    world.Wait(20s);
    FillIn("ada");
    ASSERT_TRUE(LoadingOverlay::IsShown());
    // While the answer is awaited, Back may not close the page; the child has to arrive as if
    // nothing had been pressed.
    world.Visitor.Press(KeyCode::Back);
    world.Wait(20s);
    EXPECT_THAT(OnPhone(), ElementsAre("Ada"));

    // The sync is still waiting when its scene is left. Its overlay must not stay behind over the
    // next scene, where nobody would take it away.
    world.Runtime.Scene.Find("Menu")->Get<Menu>()->Children->SyncAndRefreshProfiles();
    AppSystem::ChangeState(AppState::Game1);  // such as by a brush that is switched on
    world.Wait(20s);
    EXPECT_FALSE(LoadingOverlay::IsShown());
}

TEST_F(ProfilePagesTest, TwoChildrenBecomeOneOnTheSmallSheet) {
    for (const char* name : {"Ada", "Ben"}) AddChild(name);
    world.Open(AppState::MainMenu);
    world.Wait(2s);
    world.Visitor.Tap("New");
    world.Visitor.Tap("First name");
    world.Visitor.Type("ben");
    // Switches from the four pages to a single sheet, which keeps the name typed so far and asks
    // for an age.
    world.Visitor.Tap("Fewer questions");
    world.Visitor.Tap("OK");
    EXPECT_THAT(OnPhone(), UnorderedElementsAre("Ada", "Ben")) << "without an age nothing happens";
    // The letter is dropped and only two digits fit, so 1x22 becomes 12, the age that is expected
    // below.
    world.Visitor.Type("1x22");
    world.Visitor.Tap("OK");
    // A new child can't take a sibling's name here either; only for an existing child, further
    // down, does the sheet offer to join the two.
    world.Visitor.WaitFor("There is already a child with this name. Please choose another name.");
    CloseAlert();
    world.Visitor.Tap("Ben");
    world.Visitor.Press(KeyCode::SelectAll);
    world.Visitor.Type("cleo");
    world.Visitor.Tap("OK");
    world.Wait(2s);
    EXPECT_THAT(OnPhone(), UnorderedElementsAre("Ada", "Ben", "Cleo"));
    EXPECT_EQ(GameData::Instance()->GetProfileFromName("Cleo")->age, 12) << "the backend knows no birthday";
    EXPECT_NE(AvatarOf("Cleo"), AvatarOf("Ada"));

    // Different amounts for each child show what is added and what is chosen when they become one.
    for (const auto& [name, tokens] : {std::pair("Ada", 9), {"Ben", 5}}) {
        backend().SendNuboTokens(tokens, {}, name);
        GameData::Instance()->GetProfileFromName(name)->GamesPlayed = tokens;
        world.Wait(1s);
    }
    // The backend has to know both results before the children are joined.
    ProfileSync::Instance()->Send();
    world.Wait(5s);
    StartEditing();
    world.Visitor.Tap("Edit Ada");
    world.Visitor.WaitFor("Ada");
    world.Visitor.Tap("Ada");
    world.Visitor.Press(KeyCode::SelectAll);
    world.Visitor.Type("ben");
    world.Visitor.Tap("Fewer questions");
    world.Visitor.Tap("OK");
    world.Visitor.WaitFor(
        "These profiles will become one: Ada & Ben.\n\nTokens and Nubo's things are added up. This is lost: the "
        "smaller "
        "Nubo, the puzzle that Ada has begun and, in every game, the results of whoever has played it less.");
    // Checked while the alert is open, since its long text with two names is the hardest to fit.
    EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty());
    world.Visitor.Tap("OK");
    world.Wait(2s);
    // Tokens are added, 9 + 5 = 14, but of the games played only the larger result stays, 9 and
    // not 14.
    EXPECT_EQ(world.Backend.Kids.FindFamily("ada@example.org")->Find("Ben")->tokens, 14);
    EXPECT_EQ(GameData::Instance()->GetProfileFromName("Ben")->GamesPlayed, 9);
    EXPECT_THAT(OnPhone(), UnorderedElementsAre("Ben", "Cleo"));
    EXPECT_THAT(OnBackend(), UnorderedElementsAre("Ben", "Cleo"));
}

TEST_F(ProfilePagesTest, WhoWantsFewerQuestionsHasAnsweredWhenTheChildWasBorn) {
    const auto born = [this](const char* name) {
        return world.Backend.Kids.FindFamily("ada@example.org")->Find(name)->birthday;
    };
    world.Open(AppState::MainMenu);
    world.Wait(1s);
    world.Visitor.Tap("First name");
    world.Visitor.Type("ada");
    for (const char* step : {"Tap to choose", "2026", "2025", "OK", "Fewer questions"}) world.Visitor.Tap(step);
    // The sheet has worked out the age from the chosen birthday, so OK needs no typing.
    EXPECT_TRUE(world.Visitor.Sees("1"));
    world.Visitor.Tap("OK");
    world.Wait(2s);
    EXPECT_THAT(born("Ada"), testing::StartsWith("2025-"));
    EXPECT_EQ(GameData::Instance()->GetProfileFromName("Ada")->age, 1);

    StartEditing();
    world.Visitor.Tap("Edit Ada");
    world.Visitor.WaitFor("Ada");
    // The same for an existing child: the date is tapped as the page shows it, and a birthday one
    // year earlier must raise the age from 1 to 2.
    for (const char* step : {"01/06/2025", "2025", "2024", "OK", "Fewer questions", "OK"}) world.Visitor.Tap(step);
    world.Wait(2s);
    EXPECT_THAT(born("Ada"), testing::StartsWith("2024-"));
    EXPECT_EQ(GameData::Instance()->GetProfileFromName("Ada")->age, 2);
}

TEST_F(ProfilePagesTest, ABrushGetsTheNameThatTheBackendAgreesTo) {
    world.Open(AppState::MainMenu);
    world.Wait(1s);
    FillIn("ada");
    StartEditing();
    world.Sdk.DisconnectMolarix(1);
    world.Wait(1s);
    EXPECT_FALSE(world.Visitor.Sees("RenameBrush")) << "there is no brush";
    world.TakeBrush();
    account().AddMolarixDefaultName(world.Sdk.GetSerial(1));
    world.Wait(1s);

    // Expects the editing mode to be on already, and a brush that has a name.
    const auto rename = [this](const std::string& name) {
        world.Visitor.Tap("RenameBrush");
        world.Visitor.Tap(account().GetAccountInfo().named_molarixes.front().name);
        // Enough to clear a name of up to eleven letters; further presses find nothing to delete.
        for (int i = 0; i < 11; ++i) world.Visitor.Press(KeyCode::Backspace);
        world.Visitor.Type(name);
        EXPECT_TRUE(world.Visitor.Sees(name)) << "as it is typed";
        world.Visitor.Tap("OK");
        world.Wait(2s);
    };
    const auto name = [] { return account().GetAccountInfo().named_molarixes.front().name; };
    rename("blitz");
    EXPECT_EQ(name(), "Blitz");
    StartEditing();
    // A refusal is final, so the old name stays. With the line down, as below, nobody has refused,
    // and the new name is kept for later.
    world.Line.Answer = Engine::HttpResponse{.Status = 403, .Body = R"({"detail": "no"})"};
    rename("donner");
    EXPECT_EQ(name(), "Blitz") << "refused";
    CloseAlert();
    world.Line.Answer.reset();
    StartEditing();
    world.Line.IsDown = true;
    rename("donner");
    EXPECT_EQ(name(), "Donner") << "to be sent later";
    world.Line.IsDown = false;
    account().UpdateAccountInfo();
    world.Wait(1s);
    // The account on the phone said Donner even before sending, so only asking the backend proves
    // that the name has arrived.
    const auto reply = Ask<AccountInfo>([](auto answer) { backend().RetrieveAccountInfo(answer); });
    EXPECT_EQ(reply.Value()->named_molarixes.front().name, "Donner");
}

TEST(ProfileIcon, WearsWinterClothesInWinter) {
    // A world of its own, because the clock has to start in December; the fixture offers no date.
    Sim::World world({.Rooms = {AddAccount, AddProfiles},
                      .Loop = {.VirtualTime = true, .Seed = 1, .Start = std::chrono::sys_days(2026y / 12 / 6)}});
    world.Wait(5s);
    GameData::Instance()->Profiles[0].avatarIndex = 3;
    ProfileIcon& icon = world.Runtime.Scene.Build(nullptr, [](GameObject& root) -> ProfileIcon& {
        return AddCanvas(root).Put<ProfileIcon>(At(Anchor::Center, {}, {400, 400}));
    });
    icon.SetIcon(0);
    std::vector<Sprite> shown;
    // Collects what is visible anywhere in the tile, so the test doesn't depend on where the
    // avatar sits. Index 3 leads to winter-03.
    icon.Object().ForEachActive<Image>([&shown](const Image& image) { shown.push_back(image.Sprite); });
    EXPECT_THAT(shown, testing::Contains(GetPicture("avatars/winter-03")));
}

struct ProfilePagesLookTest : ProfilePagesTest, testing::WithParamInterface<int> {
    ProfilePagesLookTest() : ProfilePagesTest(GetParam()) {}
};

TEST_P(ProfilePagesLookTest, EveryTextHasItsPlaceInEveryLanguage) {
    // Names of eleven letters, the last one with wide ones at its end, to strain the tiles.
    for (const char* name : {"Maximiliano", "Bartholomew", "Wolfgangwww"}) AddChild(name);
    world.Open(AppState::MainMenu);
    world.Wait(2s);
    EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty());
    world.Visitor.Tap("New");
    world.Visitor.Tap("First name");
    world.Visitor.Type("mimi");
    // Checked after each step, as each brings texts that weren't there before: the tiles, the name
    // page, the date picker and then the other pages.
    EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty());
    world.Visitor.Tap("Tap to choose");
    EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty());
    world.Visitor.Tap("OK");
    for (int page = 0; page < 3; ++page) {
        world.Visitor.Tap("Next");
        // The loop counts from 0 and has already left the first page, so 0 stands for page 2.
        EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty()) << "page " << page + 2;
    }
}
// With a height of 1280 these are screens of about 6:13, 9:16 and 3:4, from a slim phone to a
// tablet.
INSTANTIATE_TEST_SUITE_P(Shapes, ProfilePagesLookTest, testing::Values(591, 720, 960));

}  // namespace
}  // namespace App
