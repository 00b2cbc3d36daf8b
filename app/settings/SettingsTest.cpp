/*
 * Walks through the settings as a family would, on a simulated phone with a simulated backend and
 * brush. The fixture signs a family up, shows a SettingsMenu on a canvas, and offers short ways to
 * tap through the pages, to pass the question for the year of birth and to type. The tests then
 * compare what is on the screen with what has reached the account, the backend, the brush or the
 * phone. Time is simulated as well, so a wait lets slides, requests and reminders go on, and a
 * missing wait can make the next tap go nowhere.
 */
#include <algorithm>
#include <array>

#include "app/account/BackendTest.h"
#include "app/account/MX_AdultAPIHandler.h"
#include "app/menu/MainMenuController.h"
#include "app/menu/Menu.h"
#include "app/profiles/GameData.h"
#include "app/profiles/Profiles.h"
#include "app/session/LocalNotificationController.h"
#include "app/session/ParentsEntry.h"
#include "app/session/RateAppPopup.h"
#include "app/session/Session.h"
#include "app/settings/AccountForm.h"
#include "app/settings/Console.h"
#include "app/settings/DebugMenu.h"
#include "app/settings/DentistPage.h"
#include "app/settings/ReferralAfterGame.h"
#include "app/settings/Settings.h"
#include "app/settings/SettingsMenu.h"
#include "app/settings/UserDetailsPage.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/AppSystem.h"
#include "app/shell/Chronos.h"
#include "app/shell/Game.h"
#include "app/shell/LoadingOverlay.h"
#include "app/shell/Localization.h"
#include "app/shell/NoticeHistory.h"
#include "engine/core/Build.h"
#include "engine/core/Log.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Visitor.h"
#include "sdk/facade/PlayerSession.h"
#include "sim/world/EveryLanguage.h"

namespace App {
namespace {

using Molarix::Mobile::UIKit::PlayerSession;
using std::chrono::days;
using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::EndsWith;
using testing::Field;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Pair;
using testing::SizeIs;
using testing::StartsWith;

// The height stays at 1280; the width can be chosen, for the tests that look at narrow and wide
// screens.
Sim::WorldOptions Edition(std::string product = "Zenda Molarix", int width = 720) {
    return {.Edition = std::move(product),
            .Rooms = {AddAccount, AddProfiles, AddSession, AddMenu, AddSettings},
            .Screen = {.Width = width, .Height = 1280, .IsHidden = true}};
}

// Ada Moore has two children, and a brush that remembers what Tom brushed without the phone.
class SettingsTest : public BackendTest {
protected:
    explicit SettingsTest(Sim::WorldOptions options = Edition()) : BackendTest(std::move(options)) {
        // Links are collected here, so that tests can compare what the phone was asked to open.
        world.Runtime.Phone.LinkOpened.Add(&links, [this](const std::string& link) { links.Opened.push_back(link); });
    }

    void SetUp() override {
        SignUp();
        AddChild("Mia");
        // The profile id beginning with "offline-" links the brush to Tom: the account then lists
        // mxk0001 with his name. The page for offline data is only there with such a link.
        const auto reply = Ask<std::vector<ProfileInfo>>([](auto answer) {
            backend().EditProfile("Tom", {.profile_ids = {"offline-MXK0001"}, .profile_birthday = "2019-02-03"},
                                  answer);
        });
        account().ProfileInfoResponse(reply);
        account().AddMolarixDefaultName("MXK0001");
        account().UpdateAccountInfo();
        OpenSettings();
    }

    // Builds a new scene and points menu to the new object. A test that has restarted the app has
    // to call this again before it goes on in the settings.
    void OpenSettings() {
        world.Runtime.Scene.Build(nullptr,
                                  [this](GameObject& root) { menu = &AddCanvas(root).Put<SettingsMenu>(Fill()); });
        menu->ShowSettingsMenu();
        visitor.Wait(500ms);
    }

    void Open(std::initializer_list<const char*> way) {
        for (const char* step : way) {
            visitor.Tap(step);
            // Longer than the 250 ms that a page slides. Touches rest that long, and the next tap
            // would be lost.
            visitor.Wait(400ms);
        }
    }
    // The year given by default is that of a grown-up. With a late one, such as 2019, the same
    // steps show that a child is turned away.
    void PassGate(const char* year = "1980") {
        visitor.Tap("Year");
        visitor.Type(year);
        visitor.Tap("OK");
        visitor.Wait(1s);
    }
    // Writes something else into the field of that name.
    void Retype(const char* field, const std::string& text) {
        visitor.Tap(field);
        // What is typed now replaces the old text instead of being added to it.
        visitor.Press(KeyCode::SelectAll);
        visitor.Type(text);
    }
    void ScrollDown() {
        // The second pair is the way, not the goal: the finger goes up from 300 to 1200, which
        // brings the lower rows into view.
        visitor.DragFrom({360, 300}, {0, 900});
        visitor.Wait(1s);
    }

    struct Links final : Tracked {
        std::vector<std::string> Opened;
    } links;
    const Visitor& visitor = world.Visitor;
    SettingsMenu* menu = nullptr;
};

// The pages have to change their wording while they are open, without a restart, and the choice
// has to reach the backend.
TEST_F(SettingsTest, ParentsChangeTheLanguageAndEverythingFollows) {
    Open({"General", "Language", "Deutsch"});
    EXPECT_TRUE(visitor.Sees("Sprache"));
    visitor.Wait(1s);
    EXPECT_EQ(Ask<AccountInfo>([](auto answer) { backend().RetrieveAccountInfo(answer); }).Value()->language, 1);
    // The button is found by the name of its object, which is not translated.
    Open({"Back"});
    EXPECT_TRUE(visitor.Sees("Allgemein"));
    visitor.Press(KeyCode::Back);
    visitor.Wait(400ms);
    EXPECT_TRUE(visitor.Sees("Einstellungen"));
    visitor.Press(KeyCode::Back);  // is for whoever shows the settings
    visitor.Wait(400ms);
    EXPECT_TRUE(visitor.Sees("Einstellungen"));
}

TEST_F(SettingsTest, ADoubleTapOpensOnePage) {
    menu->OpenSubPage(SettingsMenu::Page::BrushSettings);
    // 80 of the 250 ms have passed, so the page is still sliding. Neither the key nor the tap may
    // count: the one would lead to the list, the other one page further.
    visitor.Wait(80ms);
    visitor.Press(KeyCode::Back);
    visitor.TapAt({600, 1010});  // on the second row, while it still comes
    visitor.Wait(500ms);
    EXPECT_EQ(menu->GetPage(), SettingsMenu::Page::BrushSettings);
    // The touches have to come back after the slide, and one Back has to take off one page.
    Open({"Brushing time", "Back"});
    EXPECT_EQ(menu->GetPage(), SettingsMenu::Page::BrushSettings);
}

TEST_F(SettingsTest, TheMainMenuLeadsToThem) {
    GameData::Instance()->globalTutorialsViewed = {0, 17};
    world.Open(AppState::MainMenu);
    visitor.WaitFor("More");
    visitor.Wait(1s);  // while the children come from the backend
    visitor.Tap("More");
    visitor.WaitFor("General");
    // The tab is already open with its list. The link has to bring the reminder nevertheless.
    MainMenuController::Instance()->FollowLink(MenuLink::Reminder);
    visitor.Wait(500ms);
    EXPECT_TRUE(visitor.Sees("60 of 60 days"));
    // The link has put nothing but the reminder on the path, so the first Back leads to the list.
    // Brushing time is two pages deep and needs two of them.
    Open({"Back", "Toothbrush", "Brushing time", "Back", "Back", "General"});
    EXPECT_TRUE(visitor.Sees("Sound"));
}

TEST_F(SettingsTest, TestersLookAtOtherAccountsAndReadTheLog) {
    // Written before the menu for testers is opened, to show that the log is kept all the time.
    Log(LogLevel::Information, "the brush has hiccups");
    Open({"General"});
    ScrollDown();
    Open({"DEBUG MENU"});
    Open({"Save log"});
    const auto logs = world.Data.List("Logs");
    ASSERT_THAT(logs, Contains(StartsWith("MolarixApp_Logs_01_06_2026")));
    EXPECT_THAT(world.Data.ReadText("Logs/" + logs.back()), HasSubstr("the brush has hiccups"));
    visitor.Press(KeyCode::Back);
    ScrollDown();
    Open({"Mail log"});
    // In a link of this kind a space has to be written as %20 and a slash as %2F, in the subject
    // as well as in the text.
    EXPECT_THAT(links.Opened, Contains(AllOf(StartsWith("mailto:"),
                                             HasSubstr("?subject=Zenda%20Molarix%20Debug%20Log%2001%2F06%2F2026"),
                                             HasSubstr("the%20brush%20has%20hiccups"))));
    visitor.Press(KeyCode::Back);
    Open({"icons/close", "DEBUG MENU"});

    Retype("User id", "another");
    Open({"Save overrides"});
    world.Wait(5s);
    EXPECT_EQ(world.Data.ReadText("config/API_UserID_Override.txt"), "another");
    EXPECT_FALSE(visitor.Sees("Save overrides"));
    world.RecordedLog.SetRecording(false);
    Log(LogLevel::Information, "and again");
    // Switching off has to do both: the new line is not kept, and the old ones are gone.
    EXPECT_THAT(world.RecordedLog.GetText(), IsEmpty());
}

TEST_F(SettingsTest, TestersSeeTheNewestLinesOfTheLogOverThePages) {
    Console::Show(world.Runtime.Scene, true);
    // The same line twice: the console shows both until it is told to collapse them into one.
    Log(LogLevel::Warning, "a hiccup");
    Log(LogLevel::Warning, "a hiccup");
    world.Wait(100ms);
    EXPECT_EQ(std::ranges::count(visitor.Texts(), "a hiccup"), 2);
    Open({"Collapse"});
    EXPECT_EQ(std::ranges::count(visitor.Texts(), "a hiccup"), 1);
    Open({"Clear"});
    EXPECT_FALSE(visitor.Sees("a hiccup"));
    Open({"General"});
    EXPECT_TRUE(visitor.Sees("Sound")) << "the pages go on";
    Console::Show(world.Runtime.Scene, false);
    EXPECT_FALSE(visitor.Sees("Collapse"));
}

TEST_F(SettingsTest, FamiliesGetNoDebugMenu) {
    // Has to be there before the page is built by the tap below, and lasts to the end of the test.
    const PretendBuild release(true);
    Open({"General"});
    ScrollDown();
    EXPECT_FALSE(visitor.Sees("DEBUG MENU"));
}

// Adds the room that shows the build. Options is static because the world is made by the base
// class, before there is an object of this one.
struct TestersSettingsTest : SettingsTest {
    static Sim::WorldOptions Options() {
        Sim::WorldOptions options = Edition();
        options.Rooms.push_back(DebugMenu::AddBuildInfo);
        return options;
    }
    TestersSettingsTest() : SettingsTest(Options()) {}
};

TEST_F(TestersSettingsTest, TestersSeeTheirBuildAndTheirOwnMessage) {
    EXPECT_THAT(visitor.Texts(), Contains(HasSubstr("Build Date: ")));
    // Opened directly, without the way through the general settings.
    DebugMenu::Show(world.Runtime.Scene);
    Open({"Send myself a message"});
    EXPECT_TRUE(visitor.Sees("Hello\nThis is what a message looks like."));
}

TEST_F(SettingsTest, OnlyParentsGetToTheAccount) {
    Open({"Account"});
    // A child gets no further than the list, and may be asked again at once.
    PassGate("2019");
    EXPECT_EQ(menu->GetPage(), SettingsMenu::Page::Main);
    Open({"Account"});
    PassGate();
    EXPECT_EQ(menu->GetPage(), SettingsMenu::Page::Account);
    EXPECT_TRUE(visitor.Sees("ada@example.org"));
}

TEST_F(SettingsTest, TheBrushHeadLastsSixtyDaysFromTheDayThatIsConfirmed) {
    world.Runtime.Loop.SetUtc(std::chrono::sys_days(std::chrono::year(2026) / 3 / 20) + 8h);
    // From 20 March it is 11 days to the end of the month and 19 more to this date, which makes
    // 30.
    NoticeHistory().SetCurrentReminderDate(std::chrono::local_days(std::chrono::year(2026) / 4 / 19));
    Open({"Toothbrush", "New brush head"});
    EXPECT_TRUE(visitor.Sees("30 of 60 days"));
    // Choosing a day changes nothing yet, only Save does.
    Open({"Change the date", "1", "Cancel"});
    EXPECT_TRUE(visitor.Sees("30 of 60 days"));
    // The present head was begun on 18 February, 60 days before 19 April, so the calendar starts
    // there. One month on, the 1 is 1 March, and 60 days from it end on 30 April.
    Open({"Change the date", "icons/forward", "1", "Save"});
    EXPECT_EQ(NoticeHistory().GetCurrentReminderDate(), std::chrono::local_days(std::chrono::year(2026) / 4 / 30));
    // Two sessions a day: 41 days are left from 20 March to 30 April, which makes 82, and 60 days
    // make 120.
    EXPECT_TRUE(visitor.Sees("82 of 120 brushing sessions"));
    // Midnight is enough for the next day to count; the page has to notice it without being opened
    // again.
    world.Runtime.Loop.SetUtc(std::chrono::sys_days(std::chrono::year(2026) / 3 / 21));
    visitor.Wait(100ms);
    EXPECT_TRUE(visitor.Sees("40 of 60 days")) << "the page was left open overnight";

    // The last day itself: nothing is left, and the page asks for a new head.
    world.Runtime.Loop.SetUtc(std::chrono::sys_days(std::chrono::year(2026) / 4 / 30) + 8h);
    Open({"Back", "New brush head"});
    EXPECT_TRUE(visitor.Sees("It's time for a new brush head"));
    EXPECT_TRUE(visitor.Sees("0 of 60 days"));
    Open({"I've changed it today", "Well done!"});
    EXPECT_TRUE(visitor.Sees("60 of 60 days"));
}

TEST_F(SettingsTest, ABrushGetsAnotherNameAndAnotherChild) {
    Open({"Toothbrush", "Brushing without the phone"});
    const auto renameTo = [&](const std::string& name) {
        // Taps whatever the brush is called now, so that the same steps work after each change.
        visitor.Tap(account().GetAccountInfo().named_molarixes.front().name);
        visitor.Press(KeyCode::SelectAll);
        visitor.Type(name);
        visitor.Press(KeyCode::Enter);
        visitor.Wait(1s);
        return account().GetAccountInfo().named_molarixes.front().name;
    };
    EXPECT_EQ(renameTo("shark!"), "Shark!");
    // A blank name is dropped, and the old one stays.
    EXPECT_EQ(renameTo(" "), "Shark!");
    EXPECT_EQ(renameTo("mx-7"), "Shark!") << "so are new brushes called";
    // Holds for every request until it is reset below, so the change of the child is refused as
    // well.
    world.Line.Answer = HttpResponse{.Status = 400};
    EXPECT_EQ(renameTo("Whale"), "Shark!") << "the backend has refused it";
    visitor.Press(KeyCode::Back);

    Open({"Tom", "Mia"});
    visitor.Wait(1s);
    // The page may not show the brush as Mia's while the backend still has it as Tom's.
    EXPECT_THAT(account().GetLinkedMolarixes(), ElementsAre(Pair("mxk0001", "Tom")));
    visitor.Press(KeyCode::Back);
    world.Line.Answer.reset();
    Open({"Tom", "Mia"});
    visitor.Wait(1s);
    EXPECT_THAT(account().GetLinkedMolarixes(), ElementsAre(Pair("mxk0001", "Mia")));
    EXPECT_TRUE(visitor.Sees("Mia"));
    // Giving the brush away must leave the rest of Tom's profile as it was, such as his birthday.
    EXPECT_EQ(account().GetProfileInfo().back().profile_birthday, "2019-02-03");

    // The app still knows the old name. It has to find the same child under the new one, and not
    // add a third.
    world.Backend.Kids.FindFamily("ada@example.org")->Find("Tom")->name = "Tim";  // on another phone
    Open({"Mia", "Tom"});
    visitor.Wait(1s);
    EXPECT_THAT(account().GetLinkedMolarixes(), ElementsAre(Pair("mxk0001", "Tim")));
    EXPECT_EQ(account().GetProfileInfo().size(), 2U);
}

TEST_F(SettingsTest, WhoLeavesAPageThatWaitsCanGoOn) {
    Open({"Toothbrush", "Brushing without the phone"});
    // Long enough to leave the page before the answer is there.
    world.Line.Delay = 3s;
    visitor.Tap(account().GetAccountInfo().named_molarixes.front().name);
    visitor.Press(KeyCode::SelectAll);
    visitor.Type("Shark");
    // Ends the typing, which sends the name, and leaves the page while the request is on its way.
    visitor.Tap("Back");
    visitor.Wait(1s);
    EXPECT_TRUE(LoadingOverlay::IsShown());
    // The answer comes when the page that has asked is gone. The overlay has to go all the same,
    // and the name has to be kept.
    visitor.Wait(10s);
    EXPECT_FALSE(LoadingOverlay::IsShown());
    Open({"Brushing without the phone"});
    EXPECT_TRUE(visitor.Sees("Shark"));
}

TEST_F(SettingsTest, TheMotorRunsAsTheFamilyLikesIt) {
    // Without a connected brush there is no motor whose mode could be read below.
    world.TakeBrush();
    Open({"Toothbrush", "Brushing mode", "Strong"});
    visitor.Wait(2s);
    EXPECT_EQ(world.Sdk.GetMotorMode(1), Molarix::Mobile::UIKit::MotorMode::Power);
}

TEST_F(SettingsTest, TheFamilyBrushesAsLongAsItWantsTo) {
    Open({"Toothbrush", "Brushing time"});
    // Pulls the two minutes upwards, so a longer time comes into the middle. How long exactly
    // doesn't matter here, just that it is more than 120 seconds.
    visitor.Drag("02:00", {0, 120});
    visitor.Wait(2s);
    Open({"Save"});
    visitor.Wait(1s);
    EXPECT_GT(Chronos::GetPlayTime(), 120);
    // The app and the backend have to agree on the time.
    EXPECT_EQ(world.Backend.Kids.FindFamily("ada@example.org")->target_duration, Chronos::GetPlayTime());
    visitor.Press(KeyCode::Back);  // closes the message
    visitor.Wait(1s);
    // 230 of 720 is too short a way: the page has to spring back. The 400 below are more than half
    // and take it away.
    visitor.DragFrom({100, 400}, {230, 0});  // a third of the way across
    visitor.Wait(400ms);
    EXPECT_EQ(menu->GetPage(), SettingsMenu::Page::BrushingTime);
    visitor.DragFrom({100, 400}, {400, 0});  // wherever the finger is
    visitor.Wait(400ms);
    EXPECT_EQ(menu->GetPage(), SettingsMenu::Page::BrushingMode);
    // The swipe has replaced the last step of the path and not added one, so a single Back is
    // enough.
    Open({"Back"});
    EXPECT_EQ(menu->GetPage(), SettingsMenu::Page::BrushSettings);
}

TEST_F(SettingsTest, ABrushIsCalibratedHere) {
    world.TakeBrush();
    Open({"Toothbrush", "Pressure"});
    EXPECT_EQ(menu->GetPage(), SettingsMenu::Page::Calibration);
    world.Brush().Hand().SwitchOn();
    world.Wait(1s);
    // Nobody touches the phone while the brush is calibrated, so it must not fall asleep. Leaving
    // the page has to end that, or the phone would stay awake for good.
    EXPECT_EQ(world.Runtime.Phone.GetSleepTimeout(), Phone::NeverSleep);
    Open({"Back"});
    EXPECT_NE(world.Runtime.Phone.GetSleepTimeout(), Phone::NeverSleep);
}

TEST_F(SettingsTest, ABrushGoesIntoFlightModeOnlyWhileItIsThere) {
    world.TakeBrush();
    Open({"General", "Brush in flight mode", "Cancel"});
    EXPECT_FALSE(visitor.Sees("The brush goes into flight mode."));
    Open({"Brush in flight mode"});
    // The brush goes away between the question and the answer. Saying OK then must not change what
    // the page shows.
    world.Sdk.DisconnectMolarix(1);
    world.Wait(2s);
    Open({"OK"});
    EXPECT_TRUE(visitor.Sees("OFF")) << "nobody was there to hear it";
    world.TakeBrush();
    world.Wait(100ms);
    Open({"Brush in flight mode", "OK"});
    EXPECT_TRUE(visitor.Sees("The brush goes into flight mode.\n\nTo end flight mode, put the brush on its charger."));
    visitor.Press(KeyCode::Back);
    world.Wait(20s);
    // Starts the app anew. That the brush is in flight mode has to outlast this, as nobody can ask
    // a brush that doesn't answer.
    world.Hook.Reset();
    world.Wait(10s);
    OpenSettings();
    Open({"General"});
    EXPECT_FALSE(visitor.Sees("OFF")) << "it is still in the suitcase";
    // Ends flight mode; the page, still open, has to show it once the brush is connected again.
    world.Brush().PutOnCharger();
    world.Wait(10s);
    world.TakeBrush();
    world.Wait(100ms);
    EXPECT_TRUE(visitor.Sees("OFF"));
}

TEST_F(SettingsTest, ADentistCanBeAskedOnceThereIsOne) {
    // This family has no dentist yet, so there is advice but nobody to call or to write to.
    Open({"Dentist"});
    EXPECT_TRUE(visitor.Sees("See your dentist twice a year."));
    for (const char* way : {"Call", "E-mail"}) EXPECT_FALSE(visitor.Sees(way)) << way;
    world.Runtime.Scene.Build(nullptr, [](GameObject& root) {
        // Without an e-mail address the page must not offer to send one.
        AddCanvas(root).Put<DentistPage>(Fill(), DentistPage::Dentist{.Name = "Dr. Lee", .Phone = "+43 1 2345"});
    });
    visitor.Wait(500ms);
    EXPECT_FALSE(visitor.Sees("E-mail"));
    Open({"+43 1 2345"});
    EXPECT_THAT(links.Opened, ElementsAre("tel:+43 1 2345"));
}

TEST_F(SettingsTest, WhoIsAskedForHisOpinionIsAskedForStarsOrReasons) {
    Open({"General", "Tell us what you think"});
    PassGate();
    // The first answer tells whether they like the app, the second whether they want to say so:
    // content families get to the store, the others below write a mail.
    Open({"Yes", "Yes"});
    EXPECT_THAT(links.Opened, ElementsAre("https://store.molarix.example/apps/details?id=com.molarix.kids"));
    Open({"Tell us what you think"});
    PassGate();
    Open({"Not really", "Yes"});
    EXPECT_EQ(links.Opened.back(), "mailto:feedback@molarix.example?subject=Zenda%20Molarix%20Feedback&body=");
    Open({"Terms of use"});
    // Links that lead out of the app ask for a grown-up again, though one has just answered.
    PassGate();
    EXPECT_THAT(links.Opened.back(), HasSubstr("link_type=terms_and_conditions&language=en"));
}

TEST_F(SettingsTest, ANewPasswordIsOnlyPromisedWhenTheBackendHasSentIt) {
    Open({"Account"});
    PassGate();
    Open({"Forgotten your password?"});
    EXPECT_TRUE(visitor.Sees(
        "Do you want a new password? We'll send a link to ada@example.org, and you'll be signed out here."));
    // After a no they are still signed in, and the page is as it was.
    visitor.Tap("No");
    visitor.Wait(5s);
    EXPECT_TRUE(visitor.Sees("Log out"));
    world.Line.IsDown = true;
    Open({"Forgotten your password?", "Yes"});
    // Leaves the request time to give up. A failure has to be told, and must not sign anybody out.
    visitor.Wait(20s);
    EXPECT_THAT(visitor.Texts(), Contains(StartsWith("Something went wrong.")));
    EXPECT_TRUE(account().IsUserLoggedIn());
    visitor.Press(KeyCode::Back);
    world.Line.IsDown = false;
    Open({"Forgotten your password?", "Yes"});
    visitor.WaitFor("We have sent you an e-mail. Follow the link in it to choose a new password.");
    EXPECT_TRUE(account().IsUserLoggedIn()) << "until somebody has read it";
    // Closing the message is what starts the log-out.
    visitor.Press(KeyCode::Back);
    world.Wait(10s);
    EXPECT_FALSE(account().IsUserLoggedIn());
}

TEST_F(SettingsTest, PersonalDetailsAreSavedOneAfterTheOther) {
    Open({"Account"});
    PassGate();
    Open({"Edit"});
    // Only this field is changed. No password is needed as long as the e-mail address and the
    // password stay.
    Retype("_FN", "Eve");
    ScrollDown();
    Open({"Save"});
    visitor.Wait(1s);
    EXPECT_TRUE(visitor.Sees("Your details are saved."));
    Open({"OK"});
    visitor.Wait(3s);
    EXPECT_TRUE(visitor.Sees("Eve Moore")) << "back on the overview";

    Open({"Edit"});
    ScrollDown();
    Retype("_SettingsPage_Account_UserDetails_NewPassword_Header", "secret8");
    Retype("_SettingsPage_Account_UserDetails_ConfirmPassword_Header", "secret8");
    // The backend knows another password, so nothing may be saved yet.
    Retype("_SettingsPage_Account_UserDetails_CurrentPassword_Header", "wrong77");
    Open({"Save"});
    visitor.Wait(1s);
    EXPECT_TRUE(visitor.Sees("The current password is missing or not correct."));
    // The two new fields keep what was typed, so correcting this one is enough.
    Retype("_SettingsPage_Account_UserDetails_CurrentPassword_Header", "secret7");
    Open({"Save"});
    visitor.Wait(1s);
    EXPECT_TRUE(visitor.Sees("Your details are saved. Please log in with them again."));
    Open({"OK"});
    world.Wait(10s);
    EXPECT_FALSE(account().IsUserLoggedIn());
    // Asks the backend itself whether the new password works, as the message alone would prove
    // little.
    EXPECT_TRUE(Ask<AccountInfo>([](auto answer) {
                    backend().UserLoginAccount("ada@example.org", "secret8", answer);
                }).Value());
}

// Has a SetUp of its own that signs up one adult and shows no settings: menu stays null here, and
// tests build the page they need.
struct AdultSettingsTest : SettingsTest {
    AdultSettingsTest() : SettingsTest(Edition("Molarix Adults")) {}
    void SetUp() override {
        const auto reply = Ask<UserInfoResponseJSON>([](auto answer) {
            MX_AdultAPIHandler::Instance()->RegisterNewUser({"eva@example.org", "Secrets7", "Eva", "Moore", "en", "GB"},
                                                            answer);
        });
        account().SetUserAccountLoginData(*reply.Value());
        world.Wait(1s);
    }
};

TEST_F(AdultSettingsTest, ALastNameThatWasNotKnownYetStays) {
    account().TakeAccount({});  // as after a start, until the backend has answered
    world.Runtime.Scene.Build(nullptr, [](GameObject& root) { AddCanvas(root).Put<UserDetailsPage>(Fill()); });
    // The answer comes while the page is already open with empty fields. The last name has to be
    // taken over from it, or saving would wipe it out.
    account().RefreshAccountInfo();
    world.Wait(1s);
    Retype("_FN", "Eve");
    Open({"Save"});
    visitor.WaitFor("Your details are saved.");
    const auto user =
        Ask<UserInfoResponseJSON>([](auto answer) { MX_AdultAPIHandler::Instance()->GetUserInfo(answer); });
    EXPECT_EQ(user.Value()->first_name, "Eve");
    EXPECT_EQ(user.Value()->family_name, "Moore");
}

TEST_F(SettingsTest, ALogOutLosesNothingWithoutAWord) {
    // Progress that is only on this phone so far, and that a log-out could lose.
    BrusherProfile& mia = GameData::Instance()->Profiles[0];
    mia.Alive = true;
    mia.Name = mia.displayName = "Mia";
    mia.GamesPlayed = 3;
    Open({"Account"});
    PassGate();
    ScrollDown();
    // Without a line the progress can't be handed over, so the parents have to be warned and can
    // still turn back.
    world.Runtime.Phone.SetOnline(false);
    Open({"Log out", "OK"});
    EXPECT_THAT(visitor.Texts(), Contains(HasSubstr("What the children have reached in games")));
    Open({"Cancel"});
    EXPECT_TRUE(account().IsUserLoggedIn());

    world.Runtime.Phone.SetOnline(true);
    // Now it can be sent: it has to be at the backend, and the child gone from the phone.
    Open({"Log out", "OK"});
    world.Wait(10s);
    EXPECT_FALSE(account().IsUserLoggedIn());
    EXPECT_THAT(world.Backend.Kids.FindFamily("ada@example.org")->Find("Mia")->scores["MiniGames"],
                HasSubstr("\"GamesPlayed\":3"));
    EXPECT_FALSE(GameData::Instance()->Profiles[0].Alive);
}

TEST_F(SettingsTest, TheAccountIsDeletedOnlyByTheButtonThatSaysSo) {
    world.TakeBrush();
    Open({"Account"});
    PassGate();
    ScrollDown();
    // The first tap only opens the question; keeping the account has to leave everything as it is.
    Open({"Delete account", "Keep it"});
    world.Wait(2s);
    EXPECT_EQ(menu->GetPage(), SettingsMenu::Page::Account);
    // A request that doesn't get through has to be told, and the family stays signed in.
    world.Line.IsDown = true;
    Open({"Delete account", "Delete"});
    visitor.WaitFor("Your request didn't reach us. Please try again later.", 30s);
    visitor.Press(KeyCode::Back);
    EXPECT_TRUE(account().IsUserLoggedIn());
    {
        world.Sdk.SetUserInfo(account().GetUserId(), "Mia", 1);
        // Lives just for this block, so the brushing is over before the line comes back. The line
        // is down, so the session waits on the phone.
        const PlayerSession brushing(world.Sdk, 1);
        world.Brush().Hand().SwitchOn().Brush(Sim::Direction::Up, 40s).SwitchOff();
        world.Wait(40s);
    }
    world.Wait(75s);  // the next try to send it comes within a minute
    world.Line.IsDown = false;
    Open({"Delete account", "Delete"});
    visitor.WaitFor("We have your request and will delete the account soon. You are now being logged out.");
    visitor.Press(KeyCode::Back);
    world.Wait(10s);
    EXPECT_FALSE(account().IsUserLoggedIn());
    // Going to the background must not bring the waiting session to the backend after all.
    world.Runtime.Phone.SetFocus(false);
    world.Wait(10s);
    EXPECT_THAT(world.Backend.Sdk.Sessions(), IsEmpty()) << "what was not sent yet goes, too";
}

TEST_F(SettingsTest, AnotherAppStartsOnceThereIsOne) {
    std::vector<std::string> started;
    world.Runtime.Phone.EditionStarted.Add(&links, [&](const std::string& name) { started.push_back(name); });
    // No scene for this game is there yet, so a message comes instead of a start.
    Open({"Our other apps", "PAINT"});
    EXPECT_TRUE(visitor.Sees("This game isn't ready yet. It's coming soon!"));
    visitor.Press(KeyCode::Back);
    world.Wait(1s);
    EXPECT_THAT(started, IsEmpty());
    // An empty scene is enough for the app to count as there.
    world.Scenes.Add({.State = AppState::Paint, .Scene = {.Build = [](GameObject&) {}}, .Edition = AppType::PAINT});
    Open({"PAINT"});
    EXPECT_THAT(started, ElementsAre("paint"));
    ScrollDown();
    Open({"ADULTAPP"});
    EXPECT_THAT(started, ElementsAre("paint", "adults"));
}

TEST_F(SettingsTest, ChildrenAreRemindedWhenTheyStopPlaying) {
    struct Messages final : Tracked {
        std::vector<std::string> Texts;
    } messages;
    world.Runtime.Phone.Notified.Add(
        &messages, [&](const std::string&, const std::string& text) { messages.Texts.push_back(text); });
    // Moves the clock on and tells how many messages have come since the last call. The exchange
    // empties the list, so none is counted twice.
    const auto pass = [&](Duration time) {
        world.Runtime.Loop.SetUtc(world.Runtime.Loop.UtcNow() + duration_cast<Ticks>(time));
        world.Wait(2min);
        return std::exchange(messages.Texts, {}).size();
    };
    LocalNotificationController::SetPostGameNotifications();
    EXPECT_EQ(pass(22h), 0u);
    // The count begins anew: without it, 44 hours would have passed after the next step, and a
    // message would be due.
    LocalNotificationController::SetPostGameNotifications();  // it has played again
    EXPECT_EQ(pass(22h), 0u);
    // Counted from the last game, with the two minutes of each step, the messages come between 22
    // and 23 hours, and by 72, 144 and 216 hours.
    EXPECT_EQ(pass(1h), 1u);
    EXPECT_EQ(pass(48h), 0u);
    EXPECT_EQ(pass(1h), 1u);
    EXPECT_EQ(pass(71h), 0u);
    EXPECT_EQ(pass(1h), 1u);
    EXPECT_EQ(pass(71h), 0u);
    EXPECT_EQ(pass(1h), 1u) << "every three days from then on";

    // What fell due while the app was closed: yesterday's is shown, older ones are not.
    const auto restartAfter = [&](Duration time) {
        world.Runtime.Loop.SetUtc(world.Runtime.Loop.UtcNow() + duration_cast<Ticks>(time));
        world.Hook.Reset();
        world.Wait(10s);
        return std::exchange(messages.Texts, {}).size();
    };
    // The message of hour 288 fell due 20 hours before the new start, so it is shown late. It may
    // not come again an hour later.
    EXPECT_EQ(restartAfter(72h + 20h), 1u);
    EXPECT_EQ(restartAfter(1h), 0u);
    // By now some 386 hours have passed: the message of hour 360 is 26 hours old, and is dropped.
    EXPECT_EQ(restartAfter(72h + 5h), 0u);
}

// Checks the form by itself, without a phone or a backend. FindFault names the first field that
// stands in the way, or nothing.
TEST(AccountForm, SaysWhatIsWrongBeforeAnythingIsSent) {
    const AccountInfo account{.email = "ada@example.org", .first_name = "Ada", .last_name = "Moore"};
    struct Case {
        std::array<std::string, AccountForm::FieldCount> Typed;
        std::optional<AccountForm::Field> Fault;
    };
    // The longest password that is accepted. One more character is too many, six are enough and
    // five are too few.
    const std::string longest(20, 'x');
    // The columns are first name, last name, e-mail, new password, the same again, and the current
    // password. The last one is needed for a new e-mail address or a new password; blanks alone do
    // not count as a new password.
    const Case cases[] = {
        {{"Ada", "Moore", "ada@example.org", "", "", ""}, {}},
        {{" ", "Moore", "ada@example.org", "", "", ""}, AccountForm::FirstName},
        {{"Ada", "", "ada@example.org", "", "", ""}, AccountForm::LastName},
        {{"Ada", "Moore", "ada", "", "", "secret7"}, AccountForm::Email},
        {{"Ada", "Moore", "eve@example.org", "", "", ""}, AccountForm::CurrentPassword},
        {{"Ada", "Moore", "eve@example.org", "", "", "secret7"}, {}},
        {{"Ada", "Moore", "ada@example.org", " ", "  ", ""}, {}},
        {{"Ada", "Moore", "ada@example.org", "secret8", "secret9", "secret7"}, AccountForm::ConfirmPassword},
        {{"Ada", "Moore", "ada@example.org", "secret8", "secret8", ""}, AccountForm::CurrentPassword},
        {{"Ada", "Moore", "ada@example.org", "secret7", "secret7", "secret7"}, AccountForm::NewPassword},
        {{"Ada", "Moore", "ada@example.org", "12345", "12345", "secret7"}, AccountForm::NewPassword},
        {{"Ada", "Moore", "ada@example.org", "123456", "123456", "secret7"}, {}},
        {{"Ada", "Moore", "ada@example.org", longest, longest, "secret7"}, {}},
        {{"Ada", "Moore", "ada@example.org", longest + "x", longest + "x", "secret7"}, AccountForm::NewPassword},
    };
    for (const auto& [typed, fault] : cases) {
        const auto found = AccountForm{typed}.FindFault(account);
        EXPECT_EQ(found ? std::optional(found->Field) : std::nullopt, fault) << testing::PrintToString(typed);
    }
    // An adult's form is content without a last name, which the families' form refuses.
    const AccountForm adult{{"Ada", "", "ada@example.org", "", "", ""}, false};
    EXPECT_FALSE(adult.FindFault(account));
}

TEST_F(SettingsTest, FriendsAreInvitedByWhoAgreesToTheTerms) {
    // No game with a coach was running, so the offer counts its invitations under settings_home.
    ShowReferralAfterGame();
    visitor.Wait(500ms);
    EXPECT_TRUE(visitor.Sees("£15"));
    Open({"Share"});
    EXPECT_TRUE(visitor.Sees("Please agree to the terms first."));
    // The message alone is not enough: nothing may be sent before the terms are agreed to.
    EXPECT_THAT(links.Opened, IsEmpty());
    Open({"Agree", "Share"});
    // %3D is an escaped equals sign, as the shop's address is itself part of a link.
    EXPECT_THAT(links.Opened, ElementsAre(AllOf(StartsWith("mailto:?"), HasSubstr("utm_campaign%3Dsettings_home"))));
    Open({"Copy"});
    EXPECT_THAT(world.Runtime.Screen.GetClipboard(), StartsWith("FRIEND-"));
}

// The same family in another region, which has to be known before the world is made.
struct AustrianSettingsTest : SettingsTest {
    static Sim::WorldOptions Options() {
        Sim::WorldOptions options = Edition();
        options.Region = "AT";
        return options;
    }
    AustrianSettingsTest() : SettingsTest(Options()) {}
};

TEST_F(AustrianSettingsTest, TheOfferOverTheGamesLeadsBackToThem) {
    GameData::Instance()->globalTutorialsViewed = {0, 17};
    world.Open(AppState::MainMenu);
    visitor.WaitFor("Mia");
    visitor.Wait(1s);
    // Goes through the tab, which shows the offer with the campaign of the banner and a way back
    // to the games.
    MainMenuController::Instance()->FollowLink(MenuLink::ReferAFriend);
    visitor.Wait(500ms);
    Open({"Agree", "Share"});
    EXPECT_THAT(links.Opened, ElementsAre(HasSubstr("utm_campaign%3Dbanner")));
    // Leads to the children and not to the list of settings, because ShowOffer was given a
    // function to leave by.
    Open({"Back"});
    EXPECT_TRUE(visitor.Sees("Mia"));
}

TEST_F(SettingsTest, StarsLeadToTheStoreOrToTheMakers) {
    RateAppPopup::ShowRateAppPopup();
    visitor.Wait(500ms);
    Open({"Continue"});
    EXPECT_TRUE(visitor.Sees("Please tap a star first."));
    // Three stars lead to a mail, four below to the store.
    Open({"Star 3", "Continue"});
    EXPECT_THAT(links.Opened, ElementsAre(StartsWith("mailto:feedback@")));
    RateAppPopup::ShowRateAppPopup();
    visitor.Wait(500ms);
    EXPECT_FALSE(visitor.Sees("Continue"));

    // 89 days after the first question it is too early, one more day makes 90. The app starts anew
    // each time, so the day has to be stored.
    for (const auto& [pause, isAskedAgain] : {std::pair(days(89), false), {days(1), true}}) {
        world.Runtime.Loop.SetUtc(world.Runtime.Loop.UtcNow() + pause);
        world.Hook.Reset();
        world.Wait(10s);
        RateAppPopup::ShowRateAppPopup();
        visitor.Wait(500ms);
        EXPECT_EQ(visitor.Sees("Continue"), isAskedAgain);
    }
    Open({"Star 4", "Continue"});
    EXPECT_THAT(links.Opened.back(), StartsWith("https://store."));
    // Keeps in mind that they have been to the store.
    EXPECT_TRUE(NoticeHistory().ratedApp);
}

TEST_F(SettingsTest, AGameOfItsOwnHasADoorForParents) {
    // Takes away the settings from SetUp, so that the words looked for below can't come from them.
    // menu points to nothing from here on.
    menu->Object().GetAbove<Canvas>()->Object().Destroy();
    world.Runtime.Scene.Build(
        nullptr, [](GameObject& root) { ParentsEntry::Instance()->PutParentMenu(AddCanvas(root), {}, nullptr); });
    Open({"Parents"});
    PassGate("2018");
    // A child stays before the door.
    EXPECT_FALSE(visitor.Sees("Settings"));
    Open({"Parents"});
    PassGate();
    Open({"General"});
    visitor.Press(KeyCode::Back);
    visitor.Wait(400ms);
    EXPECT_TRUE(visitor.Sees("Settings"));
    Open({"Account"});
    EXPECT_TRUE(visitor.Sees("Log out")) << "they have just said how old they are";
    visitor.Press(KeyCode::Back);
    visitor.Wait(400ms);
    // On the list itself the key closes the settings and leads back to the door.
    visitor.Press(KeyCode::Back);
    visitor.Wait(400ms);
    EXPECT_FALSE(visitor.Sees("Settings"));
}

// The narrowest and the widest phone that there is.
class SettingsPages : public SettingsTest, public testing::WithParamInterface<int> {
protected:
    // The width is the parameter of the test, with the same family and height.
    SettingsPages() : SettingsTest(Edition("Zenda Molarix", GetParam())) {}
};

TEST_P(SettingsPages, AreWholeInEveryLanguage) {
    // Relies on Main being the last value of the enum. Where a page isn't offered, OpenSubPage
    // does nothing and the one before is looked at again.
    for (int page = 0; page <= static_cast<int>(SettingsMenu::Page::Main); ++page) {
        menu->OpenSubPage(static_cast<SettingsMenu::Page>(page));
        visitor.Wait(500ms);
        EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty()) << page;
    }
}
// Both are widths for a height of 1280.
INSTANTIATE_TEST_SUITE_P(Shapes, SettingsPages, testing::Values(591, 960));

}  // namespace
}  // namespace App
