/*
 * Drives the app as a visitor who taps, types and reads, to check the pages around the games. The
 * main fixture signs a family up, adds three children and stops where their names can be tapped;
 * its tests go on from there, while NewFamilyTest begins without an account. Backend, line, brush
 * and phone belong to the test's world, so a test can cut the line, listen to what is sent or
 * press the brush's button. The look tests walk through the same pages in several screen shapes
 * and languages.
 */
#include "app/account/BackendTest.h"
#include "app/menu/Menu.h"
#include "app/profiles/Profiles.h"
#include "app/session/MXConnectUI.h"
#include "app/session/Session.h"
#include "app/settings/Settings.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/PageStack.h"
#include "games/frame/ChildFace.h"
#include "games/frame/EmailCapture.h"
#include "games/frame/Leaderboard.h"
#include "games/frame/LevelTip.h"
#include "games/frame/NewChildPage.h"
#include "games/frame/StarGameTest.h"
#include "games/frame/TutorialPages.h"
#include "sim/world/EveryLanguage.h"

namespace App {
namespace {

using testing::IsEmpty;

// A family with three children in an edition that lies down, or stands.
class FramePagesTest : public BackendTest {
protected:
    explicit FramePagesTest(int width = 720, int height = 1280)
        : BackendTest({.Edition = width > height ? "Glimmora Dance" : "Glimmora Sky",
                       .Rooms = {AddAccount, AddProfiles, AddSession, AddMenu, AddSettings, AddStarGame},
                       .Screen = {.Width = width, .Height = height, .IsHidden = true}}) {
        SignUp();
        for (const char* name : {"Mia", "Tom", "Wolfgangmax"}) AddChild(name);
        world.Hook.Reset();
        // The edition that lies down first asks how many play, and the children's names come only
        // after that answer.
        if (width > height) {
            visitor.WaitFor("Two of us", 30s);
            visitor.Tap("Two of us");
        }
        visitor.WaitFor("Tom", 30s);
        world.Wait(2s);
    }

    // Expects the page with the children's names. A year has to be typed before the parents' menu
    // opens; on return that menu is open, with "Delete children" to tap.
    void OpenParents() {
        visitor.Tap("Parents");
        visitor.Tap("Year");
        visitor.Type("1980");
        visitor.Tap("OK");
        visitor.WaitFor("Delete children");
        world.Wait(1s);
    }

    const Visitor& visitor = world.Visitor;
};

// Goes through both ends of a deletion: without a line Tom is refused and stays in the store, with
// one he leaves the store and the account.
TEST_F(FramePagesTest, AChildGoesOnlyWhenTheAccountLetsItGo) {
    OpenParents();
    visitor.Tap("Delete children");
    visitor.Tap("Tom");
    world.Line.IsDown = true;
    // Cancel keeps the tick, so the second pass can tap "Delete" again without ticking Tom anew.
    // Only that pass sends a request, which fails on the line that is down.
    for (const char* answer : {"Cancel", "Delete"}) {
        visitor.Tap("Delete");
        visitor.WaitFor("Delete Tom and everything they have reached, in all games?");
        visitor.Tap(answer);
        world.Wait(1s);
    }
    visitor.WaitFor("Tom could not be deleted. Please try again later.");
    visitor.Tap("Tom could not be deleted. Please try again later.");
    EXPECT_NE(ChildStore::Instance()->FindByName("Tom"), nullptr);

    world.Line.IsDown = false;
    // The list was built anew after the refusal and has no ticks left, so Tom has to be ticked
    // again.
    visitor.Tap("Tom");
    visitor.Tap("Delete");
    world.Wait(1s);
    visitor.Tap("Delete");
    world.Wait(5s);
    EXPECT_EQ(ChildStore::Instance()->FindByName("Tom"), nullptr);
    // Three children were added by the fixture, so two are left in the account.
    EXPECT_THAT(account().GetProfileInfo(), testing::SizeIs(2));
}

TEST_F(FramePagesTest, AChildKeepsItsFaceUnderAnotherName) {
    GameChild& tom = *ChildStore::Instance()->FindByName("Tom");
    const int face = TileOf(tom).Colour;
    // Only the shown name changes, as when parents rename a child; Name stays, and the colour must
    // not follow the shown one.
    tom.m_displayName = "Thomas";
    EXPECT_EQ(TileOf(tom).Colour, face);
}

TEST_F(FramePagesTest, AMenuClosesWithItsChild) {
    visitor.Tap("Mia");
    visitor.WaitFor("Begin", 30s);
    world.TakeBrush();
    int rounds = 0;
    // Puts a connection menu of its own into the scene, whose launch only counts, so that a round
    // begun by the brush shows up in rounds.
    world.Runtime.Scene.Build(nullptr, [&rounds](GameObject& root) {
        AddCanvas(root).Put<MXConnectUI>(At(Anchor::BottomLeft, {}, {400, 400}),
                                         MXConnectUI::Menu{.Launch = [&rounds] { ++rounds; }});
    });
    visitor.WaitFor("DisConnButton_0", 30s);
    world.Wait(2s);
    OpenParents();
    visitor.Tap("Delete children");
    visitor.Tap("Mia");
    visitor.Tap("Delete");
    world.Wait(1s);
    visitor.Tap("Delete");
    // Stops as soon as no child is active and presses the button right then, when the menu may
    // still be there. The long wait afterwards gives a wrongly begun round the time to be counted.
    EXPECT_TRUE(world.Runtime.Loop.RunUntil([] { return !ChildStore::Instance()->GetActiveProfile(); }, 10s));
    world.Brush().PressButton();
    world.Wait(20s);
    EXPECT_EQ(rounds, 0) << "who plays is gone";
    EXPECT_EQ(WorldGame::Instance()->GetCurrentScene(), WorldScene::Login);
    EXPECT_TRUE(visitor.Sees("Tom"));
    EXPECT_FALSE(visitor.Sees("Mia"));
}

TEST_F(FramePagesTest, ParentsAreAskedForTheirAddressAfterEveryThirdGame) {
    PageStack& pages = world.Runtime.Scene.Build(
        nullptr, [](GameObject& root) -> PageStack& { return AddCanvas(root, Cover::Global).Put<PageStack>(Fill()); });
    std::vector<int> asked;
    // games is a reference to Mia's own count, so each step of the loop is one more game played,
    // and Offer sees it in the total of all children. The pages stay open on the stack, which is
    // why the count is compared before and after each call.
    for (int& games = ChildStore::Instance()->FindByName("Mia")->Games; games < 20; ++games) {
        const auto before = pages.Count();
        EmailCapture::Offer(pages, "Star_");
        if (pages.Count() > before) asked.push_back(games);
    }
    EXPECT_THAT(asked, testing::ElementsAre(3, 6, 9, 12)) << "and then never again";
}

TEST_F(FramePagesTest, ParentsSignUpForTheirDashboard) {
    // A serial like this one isn't enough for the dashboard: with it alone the form asks for a
    // toothbrush, and later the request names only the other serial.
    ChildStore::Instance()->FindByName("Tom")->DeviceIDs = {"QX9"};
    std::string sent;
    // Keeps the body of the last registration that was answered; the earlier ones are overwritten.
    world.Backend.Answered.Add(&world.Runtime.Scene, [&sent](const Sim::Call& call, const HttpResponse&) {
        if (call.Path.ends_with("authenticate/register")) sent = call.Body;
    });
    OpenParents();
    visitor.Tap("Parents' page");
    visitor.Tap("Create an account");
    // Each "Confirm" from here on meets the next obstacle: empty fields, no fitting brush, a taken
    // address, a line that is down. What was typed stays in the form throughout, so only the cause
    // is mended each time.
    visitor.Tap("Confirm");
    visitor.WaitFor("Please fill in all fields.");
    const std::pair<const char*, const char*> fields[] = {
        {"First name", "Ada"}, {"Last name", "Moore"}, {"E-mail", "ada@example.org"}, {"Password", "secret7"}};
    for (const auto& [field, text] : fields) {
        visitor.Tap(field);
        visitor.Type(text);
    }
    EXPECT_TRUE(visitor.Sees("Terms and conditions"));
    visitor.Tap("I accept the terms and conditions");
    visitor.Tap("Confirm");
    visitor.WaitFor("Please let a child open the game with its toothbrush first.");
    ChildStore::Instance()->FindByName("Mia")->DeviceIDs = {"QX9", "MXK0001"};
    visitor.Tap("Confirm");
    visitor.WaitFor("There is already an account with this e-mail address.");
    visitor.Tap("ada@example.org");
    visitor.Type(".uk");
    world.Line.IsDown = true;
    visitor.Tap("Confirm");
    visitor.WaitFor("Something went wrong. Please try again later.");
    world.Line.IsDown = false;
    visitor.Tap("Confirm");
    visitor.WaitFor("You're signed up! Please look into your e-mails.");
    EXPECT_THAT(sent, testing::HasSubstr(R"("molarix_id":["MXK0001"])"));
    // None of the refusals on the way may have logged the family out.
    EXPECT_TRUE(account().IsUserLoggedIn());
    EXPECT_FALSE(visitor.Sees("Confirm"));
    EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty());
    visitor.Tap("OK");
    visitor.WaitFor("Delete children");
}

TEST_F(FramePagesTest, WhoLogsInToTheParentsPageComesThere) {
    struct : Tracked {
        std::vector<std::string> Opened;
    } links;
    world.Runtime.Phone.LinkOpened.Add(&links, [&links](const std::string& link) { links.Opened.push_back(link); });
    OpenParents();
    visitor.Tap("Parents' page");
    visitor.Tap("E-mail");
    visitor.Type("ada@example.org");
    visitor.Tap("Password");
    visitor.Type("secret8");
    visitor.Press(KeyCode::Enter);
    world.Wait(1s);
    // The password was wrong, so no page may have been opened yet.
    EXPECT_THAT(links.Opened, IsEmpty());
    // The field shows a dot for each of the seven characters of "secret8". Selecting all lets the
    // next text replace them instead of being added.
    visitor.Tap("•••••••");
    visitor.Press(KeyCode::SelectAll);
    visitor.Type("secret7");
    visitor.Press(KeyCode::Enter);
    visitor.WaitFor("Welcome back!");
    EXPECT_THAT(links.Opened, testing::ElementsAre(testing::HasSubstr("parents_dashboard")));
}

struct NewFamilyTest : BackendTest {
    NewFamilyTest()
        : BackendTest({.Edition = "Glimmora Sky",
                       .Rooms = {AddAccount, AddProfiles, AddSession, AddMenu, AddSettings, AddStarGame}}) {}
};

TEST_F(NewFamilyTest, ReadsAboutItsBrushBeforeItPlays) {
    const Visitor& visitor = world.Visitor;
    // Going back on the first pages must not end the app, as there is nothing behind them to
    // return to.
    const auto pressBack = [&] {
        visitor.Press(KeyCode::Back);
        world.Wait(1s);
        EXPECT_FALSE(world.HasEnded());
    };
    visitor.WaitFor("First name");
    pressBack();
    visitor.Tap("First name");
    // Enter leads on to the next field, so only the first one is tapped. The password comes twice
    // because the form wants it repeated.
    for (const char* text : {"Ada", "Moore", "ada@example.org", "Secret 87", "Secret 87"}) {
        visitor.Type(text);
        visitor.Press(KeyCode::Enter);
    }
    visitor.Tap("I accept the terms and conditions");
    visitor.Tap("Confirm");
    visitor.WaitFor("Your account is ready!\n\nTap to continue.");
    visitor.Tap("Your account is ready!\n\nTap to continue.");
    visitor.WaitFor("Which brush is yours?");
    pressBack();
    visitor.Tap("Electric brush");
    // Five pages have to be turned before "Let's start" appears.
    for (int page = 0; page < 5; ++page) {
        world.Wait(1s);
        visitor.Tap("icons/forward");
    }
    visitor.WaitFor("Let's start");
    visitor.Tap("Let's start");
    visitor.WaitFor("Who is playing?", 30s);
}

TEST_F(FramePagesTest, WhoAsksForExplanationsMayLeaveThemAtOnce) {
    for (const bool leadsToRound : {false, true}) {
        bool hasLeft = false;
        GameObject& root = world.Runtime.Scene.Build(nullptr, [&](GameObject& scene) {
            AddCanvas(scene, Cover::Global)
                .Put<TutorialPages>(Fill(), std::vector<TutorialPages::Page>(3), leadsToRound)
                .Finished.Add(&scene, [&hasLeft] { hasLeft = true; });
        });
        // Explanations that were asked for can be closed from the first page. Those that lead to a
        // round don't show "Close" there, but have it on the last page.
        EXPECT_NE(visitor.Sees("Close"), leadsToRound);
        visitor.Tap("Page 3");
        visitor.WaitFor("3 of 3");
        visitor.Tap("Close");
        EXPECT_TRUE(hasLeft);
        // The pages have to be gone before the next pass, which looks for the same texts and has a
        // hasLeft of its own.
        root.Destroy();
        world.Wait(100ms);
    }
}

TEST_F(FramePagesTest, ALogOutFirstSendsWhatAChildHasReached) {
    world.Line.IsDown = true;
    // The cast holds only while the store under test makes its children as StarChild.
    static_cast<StarChild&>(*ChildStore::Instance()->FindByName("Mia")).RegisterGame(5);
    ChildStore::Instance()->SAVE();
    ASSERT_THAT(world.Hook.FindUnsent(), testing::Contains(testing::HasSubstr(": Mia")));
    world.Wait(1min);
    world.Line.IsDown = false;
    // Its result is not used here: the call is made for what it sets off, and five seconds later
    // another one must find nothing left.
    world.Hook.FindUnsent();
    world.Wait(5s);
    EXPECT_THAT(world.Hook.FindUnsent(), IsEmpty());
}

// The narrowest phone, the widest that stands, and one that lies.
class FramePagesLookTest : public FramePagesTest, public testing::WithParamInterface<std::pair<int, int>> {
protected:
    // The shape also picks the edition: 960 by 540 lies down and gets Glimmora Dance, the two
    // others get Glimmora Sky.
    FramePagesLookTest() : FramePagesTest(GetParam().first, GetParam().second) {}

    // Shows one page by itself, on a canvas and a PageStack of its own, since pages such as
    // EmailCapture look for a stack above them. It is destroyed afterwards so that its texts don't
    // get into the next check.
    template <typename T, typename... Args>
    void Check(Args&&... args) {
        GameObject& root = world.Runtime.Scene.Build(nullptr, [&](GameObject& scene) {
            const Canvas& canvas = AddCanvas(scene);
            canvas.Put<Image>(Fill(), Palette::Sky);
            canvas.Put<PageStack>(Fill()).Open([&](Box& page) { page.Put<T>(Fill(), std::forward<Args>(args)...); });
        });
        Check();
        root.Destroy();
        world.Wait(100ms);
    }
    // Mia is in the family already, so "Done" brings up the refusal, a text that the page doesn't
    // show when it is merely opened.
    void CheckTakenName() {
        GameObject& root = world.Runtime.Scene.Build(nullptr, [](GameObject& scene) {
            AddCanvas(scene).Put<Image>(Fill(), Palette::Sky).Put<NewChildPage>(Fill());
        });
        for (const auto& [field, text] : {std::pair("Name", "Mia"), std::pair("Age", "6")}) {
            visitor.Tap(field);
            visitor.Type(text);
        }
        visitor.Tap("Done");
        visitor.WaitFor("Somebody has this name!");
        Check();
        root.Destroy();
        world.Wait(100ms);
    }
    // Looks at whatever is on the screen now, after a second for it to settle. A call without a
    // type in angle brackets ends up here, as the template can't deduce its T.
    void Check() {
        world.Wait(1s);
        EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty());
    }
};

TEST_P(FramePagesLookTest, EveryTextHasItsPlace) {
    Check();
    OpenParents();
    Check();
    // Each page closes back to the parents' menu, where the next one is tapped.
    for (const char* page : {"Delete children", "Parents' page"}) {
        visitor.Tap(page);
        Check();
        visitor.Tap("Close");
        world.Wait(1s);
    }
    visitor.Tap("Close");
    const Wording text = Key("_ParentsMenu_DeleteFailed");  // a long one
    Check<NewChildPage>();
    CheckTakenName();
    Check<TutorialPages>(std::vector<TutorialPages::Page>{{.Title = Key("_Leaderboard_You"), .Text = text},
                                                          {.Text = text, .Side = Direction::LEFT}});
    Check<LevelTip>(GetPicture("nubo/waving"), text);
    // A long name with a number of seven digits beside a short one tries the width of the rows.
    Check<Leaderboard>(Leaderboard::Sorted({{"Wolfgangmax", 3000000}}, {"Mia", 20}), Key("_GenericText_Name"));
    Check<EmailCapture>("Star_");
}
INSTANTIATE_TEST_SUITE_P(Shapes, FramePagesLookTest,
                         testing::Values(std::pair(443, 960), std::pair(720, 960), std::pair(960, 540)));

}  // namespace
}  // namespace App
