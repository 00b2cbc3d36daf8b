/*
 * Runs the controller in simulated time against simulated brushes and a simulated backend, and
 * checks what an app would see of it. The fixture builds the phone, the folders, the radio and the
 * backend and hands them to the controller; tests then script a brush's hand or disturb the link,
 * the radio or the line. Brushing, searching and sending go on while the loop runs, so most steps
 * are followed by a RunFor or a wait for a state. Results are read in three places: the
 * controller's getters, the files in the app's folder, and the sessions and logs that have reached
 * the backend.
 */
#include "sdk/facade/BrushSdkController.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "Protobufs/brush_data.pb.h"
#include "engine/core/Loop.h"
#include "engine/device/Phone.h"
#include "engine/storage/DataFolder.h"
#include "engine/storage/Resources.h"
#include "engine/storage/Settings.h"
#include "engine/storage/TemporaryFolder.h"
#include "sdk/core/host/SdkSettings.h"
#include "sdk/facade/PlayerSession.h"
#include "sim/backend/BackendLine.h"
#include "sim/brush/Firmware.h"
#include "sim/brush/SimCentral.h"

// The whole SDK, as the app sees it: brushes on one side, the backend on the other.

namespace Molarix::Mobile::UIKit {
namespace {

using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::SizeIs;

class BrushSdkControllerTest : public testing::Test {
protected:
    // Feature flags are fixed once the controller is built, so a test that needs other ones
    // derives a fixture and passes them here.
    explicit BrushSdkControllerTest(SDK::Core::SdkFeatureFlags features = {})
        : sdk({phone, appFolder, settings, resources, central, line}, {.Features = features}) {
        // Notes what the backend answers, in order, as path and status: "sessions 200". The
        // service's prefix is cut off by its length alone, without looking whether the path really
        // begins with it.
        backend.Answered.Add(&backendWatcher, [this](const Sim::Call& call, const Engine::HttpResponse& response) {
            asked.push_back(call.Path.substr(Sim::SdkService::Prefix.size()) + " " + std::to_string(response.Status));
        });
    }

    // The app, up to the moment when player 1's brush is ready.
    void Start() {
        // A failed ASSERT leaves only this function: the test that called it goes on, with a brush
        // that is not ready.
        sdk.Initialise("molarix", "EU", "anna", false);
        ASSERT_TRUE(WaitFor(ConnectionState::Ready));
    }
    // The hand gets its whole script first and plays it while the loop runs, so script and session
    // last equally long. Needs a brush that is ready, or no session starts. With 35 s a session is
    // kept, with 25 s it is too short.
    void Brush(Engine::Duration time) {
        brush.Hand().SwitchOn().Brush(Sim::Direction::Up, time).SwitchOff();
        sdk.StartOnlineSession(1);
        loop.RunFor(time);
        sdk.EndOnlineSession(1);
    }
    // Among the files that come with the app.
    void OfferFirmware(const std::string& name, Sim::Model model) {
        // The app's folder also serves as its resources, so files written here count as shipped
        // with it. The image is of version 2.0.0 whatever the name says; the names in use end in
        // 2.0.0 as well.
        appFolder.Write("firmware.txt", name + "\n");
        appFolder.Write("firmware/" + name + ".bin",
                        Sim::FirmwareImage{.Model = model, .Version = {2, 0, 0}}.GetFile());
    }
    std::vector<com::molarix::mobile::sdk::BrushData> ReceivedSessions() const {
        std::vector<com::molarix::mobile::sdk::BrushData> sessions;
        // Reads and parses everything anew at each call. A session that cannot be parsed fails the
        // test but stays in the list, so the sizes still tell how many have arrived.
        for (const std::string& id : backend.Sdk.Sessions()) {
            const Engine::Bytes content = backend.Sdk.Session(id);
            EXPECT_TRUE(sessions.emplace_back().ParseFromArray(content.data(), static_cast<int>(content.size())));
        }
        return sessions;
    }
    // Gives up after 30 s of the loop's time. Just after a link was cut the old Ready may still
    // stand, so tests of a return wait for Disconnected first and then for Ready.
    bool WaitFor(ConnectionState state, int player = 1) {
        return loop.RunUntil([&] { return sdk.GetConnectionState(player) == state; }, 30s);
    }

    // The order of these members counts: each is built from those above it, and they are destroyed
    // from the last to the first. The temporary folder therefore outlives everything that is kept
    // in it.
    Engine::TemporaryFolder temporary;
    Engine::DataFolder appFolder{temporary.Path() / "app"};
    Engine::DataFolder backendFolder{temporary.Path() / "backend"};
    Engine::Settings settings{appFolder};
    Engine::Resources resources{appFolder.PathOf("")};
    // With virtual time, waits of many minutes cost next to nothing, and the fixed seed makes each
    // run go the same way.
    Engine::Loop loop{{.VirtualTime = true, .Seed = 7}};
    Engine::Phone phone;
    Sim::SimCentral central;
    // The brush that player 1 gets when it is alone. One added with an Rssi of -30 is nearer and
    // is taken before it; one with -80 is farther away.
    Sim::SimBrush& brush = central.AddBrush();
    Sim::Backend backend{backendFolder};
    Sim::BackendLine line{backend};
    std::vector<std::string> asked;
    struct : Engine::Tracked {
    } backendWatcher;
    // Last, so that it goes first and all that it was given is still there meanwhile.
    BrushSdkController sdk;
};

TEST_F(BrushSdkControllerTest, DeliversABrushing) {
    Start();
    // Before the session starts, since it applies to sessions to come. It takes the place of the
    // user given to Initialise and adds the profile.
    sdk.SetUserInfo("anna", "tim", 1);
    sdk.SetMiniGameInfo("Dance");
    brush.Hand().SwitchOn().Brush(Sim::Direction::Up, 20s).Brush(Sim::Direction::Left, 15s);
    sdk.StartOnlineSession(1);
    loop.RunFor(10s);
    // At 10 s the hand is still in its first stretch, which lasts 20 s. The 25 s that follow bring
    // it to the end of the second: 20 + 15 = 35.
    EXPECT_EQ(sdk.GetDirection(1), BrushingDirection::Up);
    EXPECT_EQ(sdk.GetSpeed(1), BrushingSpeed::Good);
    EXPECT_TRUE(sdk.IsMotorRunning(1));
    EXPECT_TRUE(sdk.IsInGameplay());
    loop.RunFor(25s);
    sdk.EndOnlineSession(1);
    // The loop has not run since the session ended, so the file is written within that call. It
    // goes once the backend has taken the session, which is why it is gone 5 s later.
    EXPECT_THAT(appFolder.List("sensorsData"), SizeIs(1));
    loop.RunFor(5s);
    EXPECT_THAT(appFolder.List("sensorsData"), IsEmpty());
    // The whole conversation in its order, with nothing asked twice. The 204 says that the backend
    // has no calibration for this brush.
    EXPECT_THAT(asked, ElementsAre("health 200", "account/login 200", "calibration/pressure 204", "sessions 200"));

    const std::vector<com::molarix::mobile::sdk::BrushData> sessions = ReceivedSessions();
    ASSERT_THAT(sessions, SizeIs(1));
    const auto& data = sessions.front();
    EXPECT_EQ(data.app_info().app_id() + data.app_info().app_region() + data.app_info().mini_game_name(),
              "molarixEUDance");
    EXPECT_EQ(data.user_info().user_id() + data.user_info().profile_id(), "annatim");
    EXPECT_EQ(data.device_info().serial_number(), brush.GetSerialNumber());
    const auto& directions = data.session_info().session_stats().direction_stats().stat_times();
    // The times are looked up by the number of the direction, so the SDK's enum and the message
    // have to number them alike.
    EXPECT_NEAR(directions[static_cast<int>(BrushingDirection::Up)].time(), 20, 1);
    EXPECT_NEAR(directions[static_cast<int>(BrushingDirection::Left)].time(), 15, 1);
    // One sample for each tick of the sample rate over 35 s, give or take 10.
    EXPECT_NEAR(data.sensors_data_info().sensors_data_size(), 35 * data.sensors_data_info().samplerate(), 10);
}

TEST_F(BrushSdkControllerTest, ABrushThatComesBackKnowsWhatTheGameAsksForMeanwhile) {
    Start();
    // Set before the session starts, and still valid for its first sample, as the check at the end
    // shows.
    sdk.SetExpectedDirection(BrushingDirection::Down, 1);
    sdk.StartOnlineSession(1);
    brush.Hand().SwitchOn().Brush(Sim::Direction::Up, 2min);
    loop.RunFor(20s);
    brush.HangUp();
    ASSERT_TRUE(WaitFor(ConnectionState::Disconnected));
    // Said while there is no link to send it over: the controller has to keep it and pass it on
    // when the brush is back. Nobody calls ConnectMolarix here, as the lost brush returns by
    // itself.
    sdk.SetExpectedDirection(BrushingDirection::Left, 1);
    ASSERT_TRUE(WaitFor(ConnectionState::Ready));
    loop.RunFor(20s);
    sdk.EndOnlineSession(1);
    EXPECT_EQ(sdk.GetExpectedDirection(1), BrushingDirection::None);
    loop.RunFor(5s);
    ASSERT_THAT(ReceivedSessions(), SizeIs(1));
    // A copy, not a reference: the list it comes from is gone at the end of this line, while the
    // samples are read below.
    const com::molarix::mobile::sdk::BrushData session = ReceivedSessions().front();
    const auto& samples = session.sensors_data_info().sensors_data();
    // The message has an enum type of its own, so both sides are compared as numbers.
    EXPECT_EQ(static_cast<int>(samples.begin()->expected_direction()), static_cast<int>(BrushingDirection::Down));
    EXPECT_EQ(static_cast<int>(samples.rbegin()->expected_direction()), static_cast<int>(BrushingDirection::Left));
}

// The same fixture with region detection switched on.
class ObjectStoreTest : public BrushSdkControllerTest {
protected:
    ObjectStoreTest() : BrushSdkControllerTest({.RegionDetection = true}) {}
};

TEST_F(ObjectStoreTest, DeliversABrushingAndTheLogOfIt) {
    Start();
    // The log is sent when the app loses the focus, so it must have it first. The session arrives
    // before that, and so the log already contains the line about its upload.
    phone.SetFocus(true);
    Brush(35s);
    loop.RunFor(1s);
    EXPECT_THAT(ReceivedSessions(), SizeIs(1));
    phone.SetFocus(false);
    loop.RunFor(5s);
    ASSERT_THAT(backend.Sdk.Logs(), SizeIs(1));
    EXPECT_NE(backendFolder.ReadText("logs/" + backend.Sdk.Logs().front()).find("Brushing session uploaded."),
              std::string::npos);
    EXPECT_THAT(appFolder.List("Logs"), IsEmpty());
}

TEST_F(BrushSdkControllerTest, DeliversAllBrushingsOnceTheBackendIsBack) {
    Start();
    // Four ways to fail: no line, an answer that takes 40 s, a refusal, and a 200 whose body is
    // not the backend's. The last shows that the status alone does not prove a delivery, and the
    // file has to stay.
    const std::function<void()> troubles[] = {
        [this] { line.IsDown = true; },
        [this] { line.Delay = 40s; },
        [this] { line.Answer = {.Status = 403}; },
        [this] { line.Answer = {.Status = 200, .Body = "<html>Buy a ticket to go online!"}; },
    };
    std::size_t brushings = 0;
    for (const auto& begin : troubles) {
        begin();
        Brush(35s);
        loop.RunFor(1min);
        // One more file after each trouble, from 1 up to 4: a failed attempt loses neither the new
        // brushing nor those before it.
        EXPECT_THAT(appFolder.List("sensorsData"), SizeIs(++brushings));
        // Undoes whichever trouble was set. The loop does not run before the next one begins, or
        // before the check after the last, so nothing slips through in between.
        line.IsDown = false;
        line.Delay = 50ms;
        line.Answer.reset();
    }
    EXPECT_THAT(ReceivedSessions(), IsEmpty());
    // A new brushing also takes along the four that were waiting: 4 + 1 = 5 arrive.
    Brush(35s);
    loop.RunFor(5s);
    EXPECT_THAT(appFolder.List("sensorsData"), IsEmpty());
    EXPECT_THAT(ReceivedSessions(), SizeIs(brushings + 1));

    Brush(25s);
    loop.RunFor(5s);
    EXPECT_THAT(ReceivedSessions(), SizeIs(brushings + 1)) << "too short to count";
}

TEST_F(BrushSdkControllerTest, SendsNothingMoreOfWhoLeavesForGood) {
    Start();
    phone.SetFocus(true);
    line.IsDown = true;
    // With the line down, both users' sessions are still on the disk when anna's are deleted, so a
    // deletion that took too much or too little would show.
    for (const char* user : {"berta", "anna"}) {
        sdk.SetUserInfo(user, "", 1);
        Brush(35s);
    }
    sdk.DeleteRecordsOf("anna");
    line.IsDown = false;
    // Losing the focus also sends off the logs, which are checked below by their first lines.
    phone.SetFocus(false);
    loop.RunFor(1min);
    ASSERT_THAT(ReceivedSessions(), SizeIs(1));
    EXPECT_EQ(ReceivedSessions().front().user_info().user_id(), "berta");

    std::vector<std::string> beginnings;
    for (const std::string& id : backend.Sdk.Logs()) {
        const std::string log = backendFolder.ReadText("logs/" + id);
        beginnings.push_back(log.substr(0, log.find('\n')));
    }
    // Two logs arrive: the first begins with berta, and the second must not begin with anna,
    // though she was the last to brush.
    EXPECT_THAT(beginnings, ElementsAre(HasSubstr("berta"), Not(HasSubstr("anna"))));
}

TEST_F(BrushSdkControllerTest, SeeksABrushAsSoonAsBluetoothMayBeUsed) {
    central.SetAllowed(false);
    sdk.Initialise("molarix", "EU", "anna", false);
    loop.RunFor(5s);
    EXPECT_TRUE(sdk.BlePermissionDenied);
    central.SetAllowed(true);
    // Permission alone is not enough: the app has to call this again. The search then starts
    // without ConnectMolarix.
    sdk.EnableBluetooth();
    EXPECT_TRUE(WaitFor(ConnectionState::Ready));
}

TEST_F(BrushSdkControllerTest, GivesEachPlayerABrush) {
    EXPECT_EQ(sdk.GetConnectionState(1), ConnectionState::None);
    // Without an SDK the handles are empty, so both calls have to pass without effect.
    sdk.StartOnlineSession(1);
    sdk.ConnectMolarix(1);  // before there is an SDK

    Start();
    const std::string first = sdk.GetSerial(1);
    sdk.ConnectMolarix(2);
    loop.RunFor(10s);
    EXPECT_NE(sdk.GetConnectionState(2), ConnectionState::Ready) << "there is only one brush";
    central.AddBrush({.Model = Sim::Model::Avocet, .Rssi = -80});
    // Any number but 1 means player 2, so -5 asks for a brush for the second one. The only free
    // brush is the far one, as player 1 holds the other.
    sdk.ConnectMolarix(-5);
    ASSERT_TRUE(WaitFor(ConnectionState::Ready, 2));
    EXPECT_TRUE(sdk.IsAdults(2));
    EXPECT_FALSE(sdk.IsAdults(1));

    sdk.ConnectMolarix(1);  // again: the old link ends, and the brush is found anew
    // The states are ordered, and all that come before Ready compare as less.
    EXPECT_LT(sdk.GetConnectionState(1), ConnectionState::Ready);
    ASSERT_TRUE(WaitFor(ConnectionState::Ready));
    EXPECT_EQ(sdk.GetSerial(1), first);

    sdk.StartOnlineSession(1);
    sdk.ConnectMolarix(1);
    EXPECT_EQ(sdk.GetConnectionState(1), ConnectionState::Ready) << "a session keeps its brush";
    sdk.EndOnlineSession(1);
    // Lets go of a brush that is linked; the second call, with none linked, seeks one.
    sdk.ToggleMolarix(1);
    EXPECT_TRUE(WaitFor(ConnectionState::Disconnected));
    sdk.ToggleMolarix(1);
    EXPECT_TRUE(WaitFor(ConnectionState::Ready));
}

TEST_F(BrushSdkControllerTest, GivesWhoLostABrushThatOneAgain) {
    Start();
    phone.SetFocus(true);
    // Nearer than the first brush, so it would win any search for the nearest. Getting the first
    // one again therefore proves that it was remembered.
    Sim::SimBrush& sibling = central.AddBrush({.Rssi = -30});
    // IsLost says whether the old brush is to be given again, not what HasLostBrush answers: after
    // six minutes that is still true, yet the nearer brush is taken.
    const struct {
        const char* Why;
        std::function<void()> End;
        bool IsLost;
    } cases[] = {
        {"a moment in another app",
         [this] {
             phone.SetFocus(false);
             loop.RunFor(30s);
             phone.SetFocus(true);
         },
         true},
        {"a dropped link", [this] { brush.HangUp(); }, true},
        {"an update that is given up while the brush is away",
         [this] {
             brush.HangUp();
             loop.RunFor(1s);
             // With the brush already away this does not count as letting it go. The same call in
             // the last case, with the brush linked, does.
             sdk.DisconnectMolarix(1);
         },
         true},
        {"Bluetooth off and on",
         [this] {
             central.SwitchOff();
             loop.RunFor(5s);
             central.SwitchOn();
         },
         true},
        {"a brush that went to sleep long ago",
         [this] {
             brush.HangUp();
             // Longer than a lost brush keeps its precedence.
             loop.RunFor(6min);
         },
         false},
        {"a brush that was let go", [this] { sdk.DisconnectMolarix(1); }, false},
    };
    for (const auto& [why, end, isLost] : cases) {
        SCOPED_TRACE(why);
        // Each case has to begin with the first brush, and the end of the loop sees to that.
        ASSERT_EQ(sdk.GetSerial(1), brush.GetSerialNumber());
        end();
        ASSERT_TRUE(loop.RunUntil([this] { return sdk.GetConnectionState(1) < ConnectionState::Ready; }, 10s));
        EXPECT_EQ(sdk.HasLostBrush(1), std::string_view(why) != "a brush that was let go");
        sdk.ConnectMolarix(1);
        ASSERT_TRUE(WaitFor(ConnectionState::Ready));
        EXPECT_EQ(sdk.GetSerial(1), isLost ? brush.GetSerialNumber() : sibling.GetSerialNumber());
        if (isLost) continue;
        sdk.DisconnectMolarix(1);  // the families' way to change brushes
        // Out of reach, the nearer brush cannot be found, so the first one is taken. Afterwards it
        // comes near again to tempt the next case.
        sibling.Rssi = Sim::Peripheral::OutOfReach;
        loop.RunFor(5s);
        sdk.ConnectMolarix(1);
        ASSERT_TRUE(WaitFor(ConnectionState::Ready));
        sibling.Rssi = -30;
    }
}

TEST_F(BrushSdkControllerTest, LeavesTwoBrushesOfOneModelTheirOwnModes) {
    Start();
    central.AddBrush({.Rssi = -80});
    sdk.ConnectMolarix(2);
    ASSERT_TRUE(WaitFor(ConnectionState::Ready, 2));
    // If modes were kept by model, the second call would change both brushes, and player 1 would
    // be told Sensitive.
    sdk.SetMotorMode(MotorMode::Power, 1);
    sdk.SetMotorMode(MotorMode::Sensitive, 2);
    loop.RunFor(5s);
    EXPECT_EQ(sdk.GetMotorMode(1), MotorMode::Power);
    EXPECT_EQ(sdk.GetMotorMode(2), MotorMode::Sensitive);
}

TEST_F(BrushSdkControllerTest, KeepsTheBrushingWhoseOwnerGoes) {
    Start();
    brush.Hand().SwitchOn().Brush(Sim::Direction::Up, 2min);
    {
        // The session lives as long as this object: leaving the block ends it without a call.
        // Either 20 s alone would be too short to be kept, but together they make 40.
        PlayerSession session(sdk, 1);
        loop.RunFor(20s);
        session.Pause();
        loop.RunFor(20s);
        EXPECT_THAT(appFolder.List("sensorsData"), IsEmpty());
        session.Resume();
        loop.RunFor(20s);
    }
    EXPECT_FALSE(sdk.IsInGameplay());
    EXPECT_THAT(appFolder.List("sensorsData"), SizeIs(1));
}

TEST_F(BrushSdkControllerTest, KeepsThePausedBrushingOfABrushThatIsReplaced) {
    Start();
    brush.Hand().SwitchOn().Brush(Sim::Direction::Up, 35s);
    sdk.StartOnlineSession(1);
    loop.RunFor(35s);
    sdk.PauseOnlineSession(1);
    // Unlike a running session, a paused one does not hold on to its brush. It is ended and stored
    // within this call, as the check follows without running the loop.
    sdk.ConnectMolarix(1);
    EXPECT_THAT(appFolder.List("sensorsData"), SizeIs(1));
}

TEST_F(BrushSdkControllerTest, GoesOnWithAPausedBrushingAfterBluetoothWasOff) {
    Start();
    brush.Hand().SwitchOn().Brush(Sim::Direction::Up, 5min);
    sdk.StartOnlineSession(1);
    loop.RunFor(20s);
    sdk.PauseOnlineSession(1);
    central.SwitchOff();
    loop.RunFor(5s);
    central.SwitchOn();
    ASSERT_TRUE(WaitFor(ConnectionState::Ready));
    // Goes on with the session from before the pause. If a new one had begun, there would be two
    // of 20 s, both too short to arrive.
    sdk.ResumeOnlineSession(1);
    loop.RunFor(20s);
    sdk.EndOnlineSession(1);
    loop.RunFor(5s);
    EXPECT_THAT(ReceivedSessions(), SizeIs(1)) << "20 s and 20 s are one brushing";
}

TEST_F(BrushSdkControllerTest, LeavesThePlayerWhoBrushesAloneTheBrushAfterBluetoothWasOff) {
    Start();
    sdk.DisconnectMolarix(1);
    // Time for the link to end, so that the brush can be found again for player 2.
    loop.RunFor(3s);
    sdk.ConnectMolarix(2);
    ASSERT_TRUE(WaitFor(ConnectionState::Ready, 2));
    sdk.StartOnlineSession(2);
    // When Bluetooth returns, player 1 is sought a brush unasked. The only one around was player
    // 2's a moment ago, and the search must not take it.
    central.SwitchOff();
    loop.RunFor(5s);
    central.SwitchOn();
    EXPECT_TRUE(WaitFor(ConnectionState::Ready, 2));
    EXPECT_NE(sdk.GetConnectionState(1), ConnectionState::Ready);
}

TEST_F(BrushSdkControllerTest, GivesBothPlayersTheirOwnBrushesAgainAfterALongCall) {
    settings.Set("BluetoothRefocusAllowed", 1);
    Start();
    phone.SetFocus(true);
    sdk.SetWantMultiplayer(true);
    Sim::SimBrush& second = central.AddBrush({.Rssi = -30});
    sdk.ConnectMolarix(2);
    ASSERT_TRUE(WaitFor(ConnectionState::Ready, 2));
    phone.SetFocus(false);
    // Longer than the six minutes after which a single player gets the nearest brush. As two play,
    // both still get their own, although the second brush is nearer to start with.
    loop.RunFor(10min);
    phone.SetFocus(true);
    ASSERT_TRUE(WaitFor(ConnectionState::Ready, 1) && WaitFor(ConnectionState::Ready, 2));
    EXPECT_EQ(sdk.GetSerial(1), brush.GetSerialNumber());
    EXPECT_EQ(sdk.GetSerial(2), second.GetSerialNumber());
}

TEST_F(BrushSdkControllerTest, GivesTheSecondPlayerNoBrushThatTheFirstHasJustLost) {
    Start();
    sdk.SetWantMultiplayer(true);
    // Asks every 100 ms for 10 s, but only for players who have no brush and no search going on,
    // since each new call would begin the search anew.
    const auto seek = [this](std::initializer_list<int> players) {  // as menus do, again and again
        for (int i = 0; i < 100; ++i) {
            for (const int player : players) {
                if (sdk.GetConnectionState(player) <= ConnectionState::Disconnected) sdk.ConnectMolarix(player);
            }
            loop.RunFor(100ms);
        }
    };
    // The first brush is lost at different moments of the search for player 2, as a search that is
    // already running must not pick it up either.
    for (const Engine::Duration into : {0s, 1s, 2s}) {  // the search for the second one's
        SCOPED_TRACE(into.count());
        seek({2});
        sdk.ConnectMolarix(2);
        loop.RunFor(into);
        brush.HangUp();
        loop.RunFor(300ms);
        // Player 2 asks first in each round, which is the harder order for player 1.
        seek({2, 1});
        EXPECT_EQ(sdk.GetConnectionState(1), ConnectionState::Ready);
        EXPECT_NE(sdk.GetConnectionState(2), ConnectionState::Ready);
    }
    sdk.DisconnectMolarix(1);
    EXPECT_TRUE(WaitFor(ConnectionState::Ready, 2)) << "also by the search that is under way";
}

TEST_F(BrushSdkControllerTest, FindsNoBrushForASecondPlayerWhoHasLeft) {
    Start();
    sdk.SetWantMultiplayer(true);
    sdk.ConnectMolarix(2);
    loop.RunFor(1s);
    ASSERT_EQ(sdk.GetConnectionState(2), ConnectionState::Scanning);
    sdk.SetWantMultiplayer(false);
    // Comes only after player 2 has left. A search still going on would catch it within the next
    // 10 s, and player 1 would then get the first brush again.
    Sim::SimBrush& second = central.AddBrush({.Rssi = -30});
    loop.RunFor(10s);
    sdk.DisconnectMolarix(1);
    loop.RunFor(3s);
    sdk.ConnectMolarix(1);
    ASSERT_TRUE(WaitFor(ConnectionState::Ready));
    EXPECT_EQ(sdk.GetSerial(1), second.GetSerialNumber()) << "it is nobody else's";
}

TEST_F(BrushSdkControllerTest, RemembersToBrushWithoutPressureFeedback) {
    // Said before there is an SDK, so the controller has to remember it until a session starts.
    sdk.SetPressureFeedback(false);
    Start();
    brush.SelectMode(Sim::MotorMode::Power);
    brush.Hand().SwitchOn().Brush(Sim::Direction::Up, 1min, {.Newtons = Sim::Stroke::TooHard});
    loop.RunFor(10s);
    // Without a session the pressure is still told: switching the feedback off takes effect with
    // the session, as the None below shows.
    EXPECT_EQ(sdk.GetPressure(1), BrushingPressure::High);
    sdk.StartOnlineSession(1);
    loop.RunFor(1s);
    EXPECT_EQ(sdk.GetPressure(1), BrushingPressure::None);
    sdk.SetPressureFeedback(true);
    loop.RunFor(10s);
    EXPECT_EQ(sdk.GetPressure(1), BrushingPressure::High);
}

TEST_F(BrushSdkControllerTest, BrushesOnWithoutPressureFeedbackOnceALostBrushIsBack) {
    // Read by the backend as this brush's calibration; without such a file it answers 204.
    backendFolder.Write("calibration/pressure/" + brush.GetSerialNumber() + ".json",
                        R"({"MolarixID":")" + brush.GetSerialNumber() + R"(","CalibrationData":{"UnloadedCurrent":45,
        "LoadedCurrent":100,"UnloadedVoltage":160,"LoadedVoltage":160,"CalibrationForce":3,"IsValid":true,
        "Version":"0000000B"},"PressureCoefficients":{}})");
    Start();
    // Leaves time for the calibration to be fetched.
    loop.RunFor(5s);
    brush.SelectMode(Sim::MotorMode::Power);
    sdk.SetPressureFeedback(false);
    sdk.StartOnlineSession(1);
    brush.Restart();
    ASSERT_TRUE(WaitFor(ConnectionState::Disconnected));
    ASSERT_TRUE(WaitFor(ConnectionState::Ready));
    ASSERT_EQ(sdk.GetPressureCalibrationData(brush.GetSerialNumber())->Version, "0000000B");
    brush.Hand().SwitchOn().Brush(Sim::Direction::Up, 1min, {.Newtons = Sim::Stroke::TooHard});
    loop.RunFor(10s);
    EXPECT_EQ(sdk.GetPressure(1), BrushingPressure::None);
    brush.Restart();
    ASSERT_TRUE(WaitFor(ConnectionState::Disconnected));
    // The brush is away, so this is kept and told to it once it is back.
    sdk.SetPressureFeedback(true);
    ASSERT_TRUE(WaitFor(ConnectionState::Ready));
    brush.Hand().SwitchOn().Brush(Sim::Direction::Up, 1min, {.Newtons = Sim::Stroke::TooHard});
    EXPECT_TRUE(loop.RunUntil([this] { return sdk.GetPressure(1) == BrushingPressure::High; }, 2min))
        << "switched on again while it was away";
}

TEST_F(BrushSdkControllerTest, FetchesWhatABrushHasRecordedAlone) {
    brush.Hand().BrushTeeth(90s);
    // Longer than the 90 s of brushing, so that it is over and recorded before the SDK first sees
    // the brush.
    loop.RunFor(2min);
    Start();
    ASSERT_TRUE(loop.RunUntil([this] { return sdk.IsOfflineDataAvailable(1); }, 30s));
    EXPECT_EQ(sdk.OfflineDataRetrievalProgress(1), 0);
    sdk.RetrieveOfflineData(1);
    // Comparing with exactly 1 is fine, as that value is given only when all is done.
    ASSERT_TRUE(loop.RunUntil([this] { return sdk.OfflineDataRetrievalProgress(1) == 1; }, 1min));
    loop.RunFor(5s);
    ASSERT_THAT(ReceivedSessions(), SizeIs(1));
    EXPECT_EQ(ReceivedSessions().front().session_info().session_type(),
              com::molarix::mobile::sdk::SESSION_TYPE_OFFLINE);
}

TEST_F(BrushSdkControllerTest, CountsWhatAManualBrushHasRecordedAgainstTheFamilysTime) {
    // Nearer than the fixture's own brush, so Start links this one.
    Sim::SimBrush& manual = central.AddBrush({.Model = Sim::Model::Gannet, .Rssi = -30});
    manual.Settings().Set(Sim::Setting::TargetSessionDuration, 240);
    manual.Hand().BrushTeeth(2min);
    loop.RunFor(3min);
    Start();
    // Asked for as soon as the brush is ready, without waiting until data is reported: the request
    // has to hold until there is some.
    sdk.RetrieveOfflineData(1);
    ASSERT_TRUE(loop.RunUntil([this] { return !ReceivedSessions().empty(); }, 1min));
    // The brush's own setting of 240 s counts, not the 2 min that were brushed.
    EXPECT_EQ(ReceivedSessions().front().session_info().target_duration(), 240);
}

TEST_F(BrushSdkControllerTest, TellsGamesOfEverySpeedThatIsTooFast) {
    Sim::SimBrush& fine = central.AddBrush({.Model = Sim::Model::Gannet, .Rssi = -30});
    Start();
    for (const auto& [speed, told] : {std::pair(Sim::Speed::VerySlow, BrushingSpeed::None),
                                      {Sim::Speed::Good, BrushingSpeed::Good},
                                      {Sim::Speed::Fast, BrushingSpeed::Fast},
                                      {Sim::Speed::VeryFast, BrushingSpeed::Fast}}) {
        // Stop ends what is left of the stretch before, so the new speed begins at once. After 9
        // of its 10 s the hand is still moving.
        fine.Hand().Stop().Brush(Sim::Direction::Up, 10s, {.Speed = speed});
        loop.RunFor(9s);
        EXPECT_EQ(sdk.GetSpeed(1), told);
    }
}

TEST_F(BrushSdkControllerTest, UpdatesABrush) {
    OfferFirmware("MolarixElectric~1.0.0~2.0.0", Sim::Model::Kestrel);
    Start();
    ASSERT_TRUE(sdk.IsNewerFirmwareAvailable(1));
    sdk.RebootToBootloader(1);
    loop.RunFor(1s);
    // Must not take the brush away from its update, or the progress below would not get past one
    // half.
    sdk.ConnectMolarix(1);  // somebody is impatient
    ASSERT_TRUE(loop.RunUntil([this] { return sdk.FirmwareUpdateProgress(1) > 0.5f; }));
    // The new revision can be read only after the brush has restarted with it and is linked again.
    ASSERT_TRUE(loop.RunUntil([this] { return sdk.GetFirmwareRevision(1) == "2.0.0"; }));
    EXPECT_TRUE(WaitFor(ConnectionState::Ready));
    EXPECT_FALSE(sdk.IsNewerFirmwareAvailable(1));
}

// From the third generation on, bootloaders obey only who knows their codes.
class GuardedBrushTest : public BrushSdkControllerTest {
protected:
    // Runs when the controller is built but not yet started, so the firmware and the nearer brush
    // are there when the search begins. The brush's two codes have to match those that the next
    // test puts into the settings.
    GuardedBrushTest() {
        OfferFirmware("MXQ1~1.0~2.0.0", Sim::Model::Gannet);
        central.AddBrush({.Model = Sim::Model::Gannet, .Rssi = -30, .RebootCode = 0x21, .ActivationCode = 0x42});
    }
};

TEST_F(GuardedBrushTest, IsUpdatedWithItsCodes) {
    // Both codes are set before the start and equal the brush's own; the second one is filed under
    // the model's name.
    settings.Set("BootloaderRebootCode", 0x21);
    settings.Set("BootloaderActivationCode.Gannet", 0x42);
    Start();
    ASSERT_TRUE(sdk.IsNewerFirmwareAvailable(1));
    sdk.RebootToBootloader(1);
    EXPECT_TRUE(loop.RunUntil([this] { return sdk.GetFirmwareRevision(1) == "2.0.0"; }, 5min));
}

TEST_F(GuardedBrushTest, IsOfferedNoUpdateWithoutThem) {
    Start();
    // Makes sure that the guarded brush is the one linked: with the other, no update would be
    // offered either, and the test would prove nothing.
    EXPECT_EQ(sdk.GetDeviceInfo(1).DeviceModel, SDK::Core::DeviceModel::Gannet);
    EXPECT_FALSE(sdk.IsNewerFirmwareAvailable(1));
}

}  // namespace
}  // namespace Molarix::Mobile::UIKit
