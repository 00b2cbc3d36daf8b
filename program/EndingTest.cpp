/*
 * Closes the simulated app at many moments and, in several tests, starts it again with what it had
 * stored. A Copy is one run of the app: it ends with the scope or the loop pass that holds it, and
 * a folder given to the next Copy carries the data over. The folder therefore has to outlive the
 * copies that use it. Besides a clean end, the tests check which brush and which open questions
 * are still known afterwards.
 */
#include <gtest/gtest.h>

#include "app/account/BackendTest.h"
#include "app/account/MX_AdultAPIHandler.h"
#include "app/menu/ManualController.h"
#include "app/session/MXConnectUI.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/AppSystem.h"
#include "app/shell/Editions.h"
#include "app/shell/Sdk.h"
#include "engine/core/EnumName.h"
#include "engine/storage/TemporaryFolder.h"
#include "program/Rooms.h"
#include "sim/world/Walker.h"

// People close the app wherever they are. The sanitizers see what happens then.

namespace App {

// GoogleTest finds this through the type of its argument and then names the edition in its
// messages. Inside the unnamed namespace below it would not be found.
void PrintTo(const Edition& edition, std::ostream* out) {
    *out << edition.Name;
}

namespace {

struct Copy : BackendTest {
    explicit Copy(const Edition& edition, std::filesystem::path folder = {}, std::string region = "GB")
        : BackendTest({.Edition = edition.Product,
                       .Region = std::move(region),
                       .Rooms = Rooms(),
                       .Folder = std::move(folder)}) {}
    // Makes the fixture a class that can be created by hand. GoogleTest does not run a Copy, so
    // its SetUp and TearDown are not called; the constructor has to do the work.
    void TestBody() override {}

    // The children's edition ignores the address and signs up with a child, Mia. The adults'
    // edition registers the address and logs in with the reply, which has to hold a value.
    void MakeAccount(const std::string& adult = "eva@example.org") {
        if (!IsAdultApp()) {
            SignUp();
            return AddChild("Mia");
        }
        const auto reply = Ask<UserInfoResponseJSON>([&](auto answer) {
            MX_AdultAPIHandler::Instance()->RegisterNewUser({adult, "Secrets7", "Eva", "Moore", "de", "AT"}, answer);
        });
        account().SetUserAccountLoginData(*reply.Value());
    }
    Sim::World& World() { return world; }
};

class EndingTest : public testing::TestWithParam<Edition> {
protected:
    EndingTest() {
        // This run only leaves an account in the folder and is closed with the constructor, so the
        // test itself starts with somebody who is signed in.
        Copy copy(GetParam(), folder.Path());
        copy.MakeAccount();
        const AppScenes& app = AppScenes::Current();
        const AppState home = app.GetGameOf(AppStartHook::GetEdition());
        // An edition that starts in a game of its own gets that page four times. The loop below
        // then does not run, as home is part of its condition; the other editions collect the
        // pages that the app has.
        if (home != AppState::MainMenu) states.assign(4, home);
        for (int state = 0; state < static_cast<int>(AppState::Count) && home == AppState::MainMenu; ++state) {
            if (app.Has(static_cast<AppState>(state))) states.push_back(static_cast<AppState>(state));
        }
    }

    const Engine::TemporaryFolder folder;
    std::vector<AppState> states;  // that people of this edition get to
};

TEST_P(EndingTest, HurtsNobodyOnAnyPage) {
    Sim::Walker walker;
    int touches = 0;
    for (const AppState state : states) {
        SCOPED_TRACE(Engine::EnumName(state));
        Copy copy(GetParam(), folder.Path());
        UserAccount::Instance()->SetActiveProfile("Mia");
        copy.World().Open(state);
        copy.World().Brush().Hand().SwitchOn();
        // The walks get 0, 2, 4, 1 and 3 in turn and then start over, so the app is closed after
        // walks of different lengths. An edition with four visits gets the first four of these.
        walker.Walk(copy.World(), touches % 5);
        touches += 2;
    }
}

INSTANTIATE_TEST_SUITE_P(Editions, EndingTest, testing::ValuesIn(Editions),
                         [](const auto& edition) { return std::string(edition.param.Name); });

struct Moment {
    const char* Name;
    AppType Edition;
    void (*Begin)(Sim::World& world);
};

TEST(EndingTest, HurtsNobodyWhileTheScreenIsKeptOn) {
    const Moment moments[] = {{"which brush is yours?", AppType::MOLARIXAPP,
                               [](Sim::World& world) {
                                   world.Runtime.Scene.Build(nullptr, [](GameObject& root) {
                                       AddCanvas(root).Put<ManualController>(Fill());
                                   });
                               }},
                              {"a game's download", AppType::MOLARIXAPP,
                               [](Sim::World& world) {
                                   // Slows the network down, so that the download is still under
                                   // way when the screen is looked at.
                                   world.Line.Delay = 1s;
                                   AppSystem::ChangeState(AppState::Game9);
                               }},
                              {"brushing without a game", AppType::ADULTAPP, [](Sim::World& world) {
                                   world.TakeBrush();
                                   MXConnectUI::Instance()->ToggleBackgroundBrushing();
                               }}};
    for (const Moment& moment : moments) {
        SCOPED_TRACE(moment.Name);
        Copy copy(EditionOf(moment.Edition));
        copy.MakeAccount();
        copy.World().Open(AppState::MainMenu);
        const Phone& phone = copy.World().Runtime.Phone;
        // If the screen were kept on already, the wait below would succeed whatever Begin does.
        ASSERT_NE(phone.GetSleepTimeout(), Phone::NeverSleep);
        moment.Begin(copy.World());
        // The pass ends right after this, which closes the app while the screen is still kept on.
        EXPECT_TRUE(copy.World().Runtime.Loop.RunUntil(
            [&phone] { return phone.GetSleepTimeout() == Phone::NeverSleep; }, 1min));
    }
}

TEST(EndingTest, LetsAdultsFindTheirOwnBrushAgainBesideAPartners) {
    const Engine::TemporaryFolder folder;
    for (const bool isFirstTime : {true, false}) {
        Copy copy(EditionOf(AppType::ADULTAPP), folder.Path());
        if (isFirstTime) copy.MakeAccount();
        Sim::World& world = copy.World();
        Sim::SimBrush& own = world.Brush(1);
        // On the second start the partner's brush is the nearer one, so choosing by distance would
        // give the wrong serial number.
        if (!isFirstTime) world.Brush(2).Rssi = -30;
        world.Open(AppState::MainMenu);
        world.Wait(30s);
        EXPECT_EQ(Sdk().GetSerial(1), own.GetSerialNumber());
        if (isFirstTime) continue;

        own.Rssi = Sim::Peripheral::OutOfReach;
        own.HangUp();
        world.Wait(10min);
        // The partner's brush is still close by, so this also fails if the app takes it as a
        // substitute during the ten minutes.
        EXPECT_NE(Sdk().GetConnectionState(1), Molarix::Mobile::UIKit::ConnectionState::Ready);
        own.Rssi = -60;
        world.Wait(30s);
        EXPECT_EQ(Sdk().GetSerial(1), own.GetSerialNumber());

        Sdk().DisconnectMolarix(1);  // as who wants no update does
        world.Wait(10s);
        world.Runtime.Phone.SetPaused(true);
        world.Wait(1min);
        world.Runtime.Phone.SetFocus(true);
        world.Wait(30s);
        EXPECT_EQ(Sdk().GetSerial(1), own.GetSerialNumber());
    }
}

TEST(EndingTest, LetsAnAdultsBrushGoWithTheAccount) {
    const Engine::TemporaryFolder folder;
    Copy copy(EditionOf(AppType::ADULTAPP), folder.Path());
    copy.MakeAccount();
    Sim::World& world = copy.World();
    world.Open(AppState::MainMenu);
    world.Wait(30s);
    ASSERT_EQ(Sdk().GetSerial(1), world.Brush(1).GetSerialNumber());

    // Brush 1 stays in reach. The new account gets the nearer brush 2 only if the first one was
    // forgotten along with the old account.
    world.Brush(2).Rssi = -30;
    AppStartHook::Current().LogoutAndReset();
    world.Wait(10s);
    copy.MakeAccount("bob@example.org");
    world.Open(AppState::MainMenu);
    world.Wait(30s);
    EXPECT_EQ(Sdk().GetSerial(1), world.Brush(2).GetSerialNumber());
}

TEST(EndingTest, OffersTheInsuranceAlsoToAdultsWhoClosedTheAppBeforeTheyWereAsked) {
    const Engine::TemporaryFolder folder;
    {
        // The inner scope closes the app straight after the registration, before the second copy
        // opens the same folder.
        Copy copy(EditionOf(AppType::ADULTAPP), folder.Path(), "AT");
        // Set before the account is made, so that the first run does not depend on somebody going
        // through the introduction.
        copy.World().Settings.Set("OnboardingViewed", 1);
        copy.MakeAccount();
    }
    Copy copy(EditionOf(AppType::ADULTAPP), folder.Path(), "AT");
    const Engine::Visitor& visitor = copy.World().Visitor;
    visitor.WaitFor("Your brush has two cleaning modes.", 30s);
    visitor.Tap("Confirm");
    visitor.WaitFor("Dental insurance", 30s);
}

}  // namespace
}  // namespace App
