/*
 * Runs the session controller against a simulated brush, radio and phone, and checks what reaches
 * a store held in memory. The tests move a simulated hand and then the loop's clock, so minutes
 * and hours pass only as the loop is run or the time is set. Finished sessions go to the store as
 * serialized messages, which the tests parse again to compare durations, users and samples. The
 * store can be made full and the brush lost, to see what is kept for later. The second fixture
 * builds on the first and fetches what a brush recorded alone.
 */
#include "sdk/control/SessionController.h"

#include <Protobufs/brush_data.pb.h>

#include <map>
#include <ranges>
#include <set>
#include <stdexcept>
#include <string>

#include "sdk/brush/DeviceTest.h"

namespace Molarix::Mobile::SDK {
namespace {

using com::molarix::mobile::sdk::BrushData;
using Core::ConnectionState;
using Core::DeviceHandle;
using testing::IsEmpty;
using testing::SizeIs;

// A store that may be full.
class Store final : public IBrushingSessionsRepository {
public:
    std::vector<StoredSession> GetAll() const override {
        const auto all = std::views::values(sessions);
        return {all.begin(), all.end()};
    }
    std::vector<std::string> GetIds() const override {
        const auto ids = std::views::keys(sessions);
        return {ids.begin(), ids.end()};
    }
    std::optional<StoredSession> GetById(std::string_view id) const override {
        const auto found = sessions.find(id);
        return found != sessions.end() ? std::optional(found->second) : std::nullopt;
    }
    // Adding an id that is already there changes nothing and uses no space; only Update replaces a
    // session.
    void Add(const StoredSession& session) override {
        if (!GetById(session.Id)) Update(session);
    }
    void Update(const StoredSession& session) override {
        // Throws before the map is touched, so a failed write leaves the stored sessions as they
        // were.
        if (Space == 0) throw std::runtime_error("disk full");
        // Counts writes, not sessions: replacing one also costs a unit, and Delete gives none
        // back. That lets a test see from Space alone that something was written twice.
        --Space;
        sessions.insert_or_assign(session.Id, session);
    }
    void Delete(std::string_view id) override { sessions.erase(std::string(id)); }

    int Space = 10'000;  // sessions

private:
    std::map<std::string, StoredSession, std::less<>> sessions;
};

// Sets up one controller on top of the simulated devices. The store and the screen timeout are
// declared before the controller because members are built in that order and its constructor takes
// both.
class SessionControllerTest : public DeviceTest {
protected:
    SessionControllerTest() {
        sessions.SessionsEnded.Add(this, [this] { ++ended; });
        sessions.SetAppInfo({.AppId = "app", .MiniGameName = "bubbles"});
    }

    // Queues the strokes and then runs the loop for just as long, so the hand has finished when
    // this returns. The motor stays on afterwards.
    void BrushFor(Sim::SimBrush& brush, Engine::Duration time) {
        brush.Hand().SwitchOn().Brush(Sim::Direction::Up, time);
        loop.RunFor(time);
    }
    std::vector<BrushData> GetStored() const {
        std::vector<BrushData> stored;
        for (const StoredSession& session : store.GetAll()) {
            // The entry is made first and parsed in place. A failed parse fails the test but does
            // not stop it, so callers still check the number of sessions.
            EXPECT_TRUE(stored.emplace_back().ParseFromArray(session.RawSessionData.data(),
                                                             static_cast<int>(session.RawSessionData.size())));
            EXPECT_EQ(stored.back().session_info().session_id(), session.Id);
        }
        return stored;
    }
    bool IsScreenKeptOn() {
        // Gives the loop a moment to pass the wish on to the phone. Each call therefore moves the
        // clock by 20 ms.
        loop.RunFor(20ms);
        return phone.GetSleepTimeout() == Engine::Phone::NeverSleep;
    }

    Store store;
    Core::ScreenTimeout screenTimeout{phone};
    SessionController sessions{devices, gateway, phone, appState, screenTimeout, store, users, features};
    int ended = 0;
};

TEST_F(SessionControllerTest, StoresWhatTheHandDid) {
    features.RegionDetection = true;
    phone.SetMagneticHeading(90);
    Sim::SimBrush& brush = central.AddBrush({.Model = Sim::Model::Gannet});
    const DeviceHandle handle = Connect();
    // The second value is the profile: "child" is what the stored profile_id must be.
    sessions.SetUserInfo(handle, {"anna", "child"});
    sessions.StartOnlineSession(handle);
    sessions.SetTargetDuration(handle, 90);
    sessions.SetExpectedDirection(handle, Core::BrushingDirection::Up);
    EXPECT_TRUE(IsScreenKeptOn());
    // The strokes follow each other, 50 s and then 70 s, which is why the loop runs for 120 s
    // next.
    brush.Hand().Brush(Sim::Direction::Up, 50s).Brush(Sim::Direction::Left, 70s);
    loop.RunFor(120s);
    sessions.PauseOnlineSession(handle);
    loop.RunFor(10s);
    EXPECT_TRUE(IsScreenKeptOn());
    sessions.ResumeOnlineSession(handle);
    sessions.FinishOnlineSession(handle);
    // Finishing twice is deliberate: the second call must neither raise SessionsEnded nor write
    // again, so ended stays 1 and Space drops just from 10,000 to 9,999.
    sessions.FinishOnlineSession(handle);
    EXPECT_FALSE(IsScreenKeptOn());
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(store.Space, 9'999) << "what is finished is not stored again";

    const std::vector<BrushData> stored = GetStored();
    ASSERT_THAT(stored, SizeIs(1));
    const BrushData& data = stored[0];
    EXPECT_EQ(data.app_info().mini_game_name(), "bubbles");
    EXPECT_EQ(data.user_info().profile_id(), "child");
    EXPECT_EQ(data.device_info().serial_number(), brush.GetSerialNumber());
    // Not the 90 that was set above.
    EXPECT_EQ(data.session_info().target_duration(), 120);
    // The pause counts between start and end: 120 s of brushing and 10 s of pause make 130 s.
    EXPECT_EQ(data.session_info().end_time().seconds() - data.session_info().start_time().seconds(), 130);
    const auto& directions = data.session_info().session_stats().direction_stats().stat_times();
    // Index 1 is Up and index 3 is Left, as the 50 s and 70 s strokes show.
    EXPECT_NEAR(directions[1].time(), 50, 1);
    EXPECT_NEAR(directions[3].time(), 70, 1);
    // A heading of 90 degrees becomes half that angle in a quaternion, and the sine of 45 degrees
    // is 0.707.
    EXPECT_NEAR(data.sensors_data_info().sensors_metadata(2).orientation_metadata().reference_orientation(2), 0.707,
                0.001)
        << "the face looks east";
    const auto& samples = data.sensors_data_info().sensors_data();
    // Twenty samples a second over 120 s make 2400. The 10 s of pause would add 200, so this also
    // shows that nothing is recorded while paused.
    EXPECT_NEAR(samples.size(), 2400, 5);
    EXPECT_EQ(samples[1000].expected_direction(), com::molarix::mobile::sdk::BRUSHING_DIRECTION_UP);
}

TEST_F(SessionControllerTest, StoresOnlyWhatWasLongEnough) {
    Sim::SimBrush& brush = central.AddBrush();
    // Discovers the brush without waiting until it is ready, so the start that follows comes too
    // early and must leave no session behind.
    const DeviceHandle handle = Discover();
    sessions.StartOnlineSession(handle);
    EXPECT_EQ(sessions.GetOnlineSessionState(handle), SessionState::None) << "too early";
    sessions.FinishOnlineSession(handle);
    ASSERT_TRUE(WaitFor(handle, ConnectionState::Ready));
    // The two times lie half a second on either side of the 30 s that a session needs.
    for (const Engine::Duration time : {29'500ms, 30'500ms}) {
        // Checked at the head of each pass: in the second one it proves that the 29.5 s session
        // was not stored.
        EXPECT_THAT(store.GetAll(), IsEmpty());
        sessions.StartOnlineSession(handle);
        BrushFor(brush, time);
        sessions.FinishOnlineSession(handle);
        // A session that is too short to store still ends as Finished.
        EXPECT_EQ(sessions.GetOnlineSessionState(handle), SessionState::Finished);
    }
    EXPECT_THAT(store.GetAll(), SizeIs(1));
}

TEST_F(SessionControllerTest, StoresWhatWasBrushedAndNotWhatABrushHasLain) {
    Sim::SimBrush& brush = central.AddBrush();
    const DeviceHandle handle = Connect();
    for (const Engine::Duration time : {40s, 20s}) {
        // The first pass has the usual limit of 30 s. Before the second one pieces are allowed, so
        // that 20 s are enough.
        if (time < 30s) sessions.StorePieces();
        const std::size_t before = store.GetAll().size();
        // The idle session has to come first: the count must still equal before after it, and grow
        // by one after the other.
        for (const bool isOnTeeth : {false, true}) {
            sessions.StartOnlineSession(handle);
            // Five seconds of strokes are enough, since the limit applies to the length of the
            // session and not to the time on the teeth. Without any stroke even 40 s are not
            // stored.
            if (isOnTeeth) brush.Hand().SwitchOn().Brush(Sim::Direction::Up, 5s).SwitchOff();
            loop.RunFor(time);
            sessions.FinishOnlineSession(handle);
            EXPECT_THAT(store.GetAll(), SizeIs(before + (isOnTeeth ? 1 : 0))) << time.count();
        }
    }
}

TEST_F(SessionControllerTest, NotesWhatIsBrushedWithoutASessionInPlaceOfTheLinkedBrush) {
    Sim::SimBrush& brush = central.AddBrush();
    const DeviceHandle handle = Connect();
    sessions.SetUserInfo(handle, {"anna", "child"});
    BrushFor(brush, 1min);
    // The minute brushed before this call is not noted. The number returned here becomes the
    // target duration of noted sessions, as the 180 below shows.
    sessions.NoteUnasked([] { return 180; });
    // Thirty seconds of rest end a brushing, while the 10 s further down are only a pause within
    // one.
    loop.RunFor(30s);
    BrushFor(brush, 25s);
    loop.RunFor(30s);
    EXPECT_THAT(store.GetAll(), IsEmpty()) << "not wanted, and too short";

    BrushFor(brush, 40s);
    loop.RunFor(10s);
    BrushFor(brush, 40s);
    loop.RunFor(30s);
    const std::vector<BrushData> stored = GetStored();
    ASSERT_THAT(stored, SizeIs(1)) << "with a pause";
    EXPECT_EQ(stored[0].user_info().user_id(), "anna");
    EXPECT_EQ(stored[0].user_info().profile_id() + stored[0].app_info().mini_game_name(), "") << "nobody knows";
    const auto& session = stored[0].session_info();
    // The strokes add up to 40 + 40 = 80 s, while start and end lie 40 + 10 + 40 = 90 s apart. The
    // 30 s of rest that closed the session are not part of it.
    EXPECT_NEAR(session.session_stats().direction_stats().stat_times()[1].time(), 80, 3);
    EXPECT_EQ(session.target_duration(), 180);
    EXPECT_NEAR(session.end_time().seconds() - session.start_time().seconds(), 90, 3) << "with the last stroke";

    // Plays for the given time against a target of 120 s, then brushes on for 95 s without a
    // session and rests until a noted one would be closed.
    const auto playAndGoOn = [&](Engine::Duration played) {
        sessions.StartOnlineSession(handle);
        sessions.SetTargetDuration(handle, 120);
        BrushFor(brush, played);
        sessions.FinishOnlineSession(handle);
        BrushFor(brush, 95s);
        loop.RunFor(30s);
    };
    // 110 of 120 s is nearly the whole target, so the 95 s afterwards are not noted. The second
    // session in the store is the played one.
    playAndGoOn(110s);
    EXPECT_THAT(store.GetAll(), SizeIs(2)) << "what goes on after a session is no other brushing";
    // Here the played session is too short to be stored. The third one is the 95 s that followed
    // it.
    playAndGoOn(25s);
    EXPECT_THAT(store.GetAll(), SizeIs(3)) << "unless that was left early";

    BrushFor(brush, 40s);
    // Starting a session closes the noted one at once: its 40 s are in the store before the loop
    // runs again.
    sessions.StartOnlineSession(handle);
    EXPECT_THAT(store.GetAll(), SizeIs(4)) << "a game is chosen at last";
    sessions.FinishOnlineSession(handle);
    loop.RunFor(30s);
    BrushFor(brush, 40s);
    // Losing the connection also closes a noted session, without the 30 s of rest.
    brush.HangUp();
    loop.RunFor(1s);
    EXPECT_THAT(store.GetAll(), SizeIs(5)) << "from now on the brush remembers again";
}

TEST_F(SessionControllerTest, KeepsWhatDoesNotFitOnTheDiskUntilItDoes) {
    Sim::SimBrush& brush = central.AddBrush();
    const DeviceHandle handle = Connect();
    // Every write throws from here on, so both sessions below have to wait in the controller.
    store.Space = 0;
    for (int i = 0; i < 2; ++i) {
        sessions.StartOnlineSession(handle);
        BrushFor(brush, 40s);
        sessions.FinishOnlineSession(handle);
        // The failed write is not seen by the player: the session is finished and the screen may
        // sleep.
        EXPECT_EQ(sessions.GetOnlineSessionState(handle), SessionState::Finished);
        EXPECT_FALSE(IsScreenKeptOn());
    }
    // What waits must outlive the handle of its brush, and the stored data must still carry the
    // serial number.
    devices.ReleaseHandle(handle);
    loop.RunFor(10min);
    EXPECT_THAT(store.GetAll(), IsEmpty());
    EXPECT_THAT(sessions.GetUnstoredSessions(), SizeIs(2)) << "from where they can be uploaded";

    store.Space = 10;
    // Nothing is called to trigger it: the controller has to try again by itself within a minute.
    loop.RunFor(1min);
    const std::vector<BrushData> stored = GetStored();
    ASSERT_THAT(stored, SizeIs(2));
    for (const BrushData& data : stored) {
        EXPECT_EQ(data.device_info().serial_number(), brush.GetSerialNumber());
        // 40 s at twenty samples a second.
        EXPECT_NEAR(data.sensors_data_info().sensors_data_size(), 800, 5);
    }
    // Two writes take Space from 10 to 8; a session written twice would take it lower.
    EXPECT_EQ(store.Space, 8) << "each is stored once";
    EXPECT_THAT(sessions.GetUnstoredSessions(), IsEmpty());
}

TEST_F(SessionControllerTest, TriesOnceMoreToStoreWhatWaitsForRoomWhenTheAppIsLeftOrClosed) {
    Sim::SimBrush& brush = central.AddBrush();
    const DeviceHandle handle = Connect();
    for (const Core::AppState end : {Core::AppState::Defocused, Core::AppState::Quitting}) {
        const std::size_t before = store.GetAll().size();
        store.Space = 0;
        sessions.StartOnlineSession(handle);
        BrushFor(brush, 40s);
        sessions.FinishOnlineSession(handle);
        loop.RunFor(5s);
        store.Space = 10;
        // The loop does not run between making room and the checks, so the store must be tried
        // during this call and not at the next regular attempt.
        appState.ChangeAppState(end);
        EXPECT_THAT(store.GetAll(), SizeIs(before + 1));
        EXPECT_THAT(sessions.GetUnstoredSessions(), IsEmpty());
        // Back to the foreground, so that the next pass begins like the first.
        appState.ChangeAppState(Core::AppState::Focused);
    }
}

TEST_F(SessionControllerTest, ALostBrushComesBackIntoItsSession) {
    Sim::SimBrush& brush = central.AddBrush();
    const DeviceHandle handle = Connect();
    // The same device object is read after several reconnections to see how its session has grown.
    const Device& device = *devices.Find(handle);
    sessions.StartOnlineSession(handle);
    BrushFor(brush, 20s);
    brush.Restart();
    ASSERT_TRUE(WaitFor(handle, ConnectionState::Disconnected));
    // The test does not ask for a connection here. The open session makes the controller look for
    // the brush.
    ASSERT_TRUE(WaitFor(handle, ConnectionState::Ready)) << "by itself";

    phone.SetFocus(false);
    ASSERT_TRUE(WaitFor(handle, ConnectionState::Disconnected));
    // The session is still open, but while the app is without focus the controller must not
    // reconnect.
    loop.RunFor(5min);
    EXPECT_EQ(devices.GetConnectionState(handle), ConnectionState::Disconnected) << "not in the background";
    phone.SetFocus(true);
    ASSERT_TRUE(WaitFor(handle, ConnectionState::Ready));
    BrushFor(brush, 20s);
    // Two strokes of 20 s make 40 s. The five minutes away would push this far beyond 45.
    EXPECT_GT(device.OnlineSessions.GetLastOnlineSession()->GetDuration(), 39);
    EXPECT_LT(device.OnlineSessions.GetLastOnlineSession()->GetDuration(), 45) << "an outage is no brushing";

    brush.Restart();
    ASSERT_TRUE(WaitFor(handle, ConnectionState::Disconnected));
    // The brush is gone at this moment, so the session has to be stored from what the phone
    // already holds.
    sessions.FinishOnlineSession(handle);
    EXPECT_THAT(store.GetAll(), SizeIs(1)) << "also without its brush";
    // With no session open the controller stops looking, unlike after the first restart above.
    loop.RunFor(1min);
    EXPECT_EQ(devices.GetConnectionState(handle), ConnectionState::Disconnected) << "nobody needs it now";
}

// The first session is never finished, so it would go on growing if the brush's data still reached
// the first handle.
TEST_F(SessionControllerTest, ABrushThatAnotherPlayerTakesRecordsForThatPlayerOnly) {
    Sim::SimBrush& brush = central.AddBrush({.Model = Sim::Model::Gannet});
    const DeviceHandle first = Connect();
    sessions.StartOnlineSession(first);
    BrushFor(brush, 40s);
    brush.Rssi = Sim::Peripheral::OutOfReach;
    loop.RunFor(90s);
    // Compares by the order of the states: Disconnected and whatever comes before it count as
    // gone.
    loop.RunUntil([&] { return devices.GetConnectionState(first) <= ConnectionState::Disconnected; });
    brush.Rssi = -50;
    const DeviceHandle second = Connect();
    sessions.StartOnlineSession(second);
    BrushFor(brush, 60s);
    const auto duration = [&](const DeviceHandle& handle) {
        return devices.Find(handle)->OnlineSessions.GetLastOnlineSession()->GetDuration();
    };
    // The second player's 60 s must not be added here, which would make about 100.
    EXPECT_NEAR(duration(first), 40, 5);
    EXPECT_NEAR(duration(second), 60, 3);
}

TEST_F(SessionControllerTest, ABrushThatStaysAwayIsSoughtLessAndLessOften) {
    Sim::SimBrush& brush = central.AddBrush();
    const DeviceHandle handle = Connect();
    sessions.StartOnlineSession(handle);
    BrushFor(brush, 20s);
    int attempts = 0;
    devices.Find(handle)->ConnectionStateChanged.Add(this, [&attempts](Device&, ConnectionState state) {
        // Counts each change to a state above Disconnected, so one attempt that passes through
        // several states counts more than once.
        if (state > ConnectionState::Disconnected) ++attempts;
    });
    // Out of reach before the restart, so that the brush cannot be found again as soon as the
    // connection breaks.
    brush.Rssi = Sim::Peripheral::OutOfReach;
    brush.Restart();
    loop.RunFor(5min);
    // Fewer than 30 in 300 s is less than one change in ten seconds on average.
    EXPECT_LT(attempts, 30);
}

TEST_F(SessionControllerTest, ALostBrushIsNoticedSoonAfterItIsBack) {
    Sim::SimBrush& brush = central.AddBrush();
    const DeviceHandle handle = Connect();
    sessions.StartOnlineSession(handle);
    // Absences of 60, 67, 74 and so on up to 116 s let the brush return at different moments
    // between two attempts. However long it was away, it must be ready within 8 s.
    for (Engine::Duration absence = 1min; absence < 2min; absence += 7s) {
        const int before = brush.Rssi;
        brush.Rssi = Sim::Peripheral::OutOfReach;
        brush.Restart();
        loop.RunFor(absence);
        brush.Rssi = before;
        EXPECT_TRUE(WaitFor(handle, ConnectionState::Ready, 8s)) << absence.count();
    }
}

TEST_F(SessionControllerTest, ALostBrushIsFoundBesideOneThatIsNearer) {
    Sim::SimBrush& brush = central.AddBrush({.Rssi = -70});
    const DeviceHandle handle = Connect();
    sessions.StartOnlineSession(handle);
    // Added after the connection is made, so that the handle surely belongs to the farther brush.
    // The search must then not settle for the stronger signal, which the serial number proves.
    central.AddBrush({.Rssi = -40});
    brush.Rssi = Sim::Peripheral::OutOfReach;
    brush.Restart();
    loop.RunFor(1min);
    brush.Rssi = -70;
    EXPECT_TRUE(WaitFor(handle, ConnectionState::Ready, 2min));
    EXPECT_EQ(devices.GetDeviceInfo(handle).SerialNumber, brush.GetSerialNumber());
}

TEST_F(SessionControllerTest, StoresWhatIsUnderWayWhenTheAppIsClosed) {
    Sim::SimBrush& brush = central.AddBrush();
    const DeviceHandle handle = Connect();
    sessions.StartOnlineSession(handle);
    BrushFor(brush, 40s);
    // The session is not finished by the test; closing the app has to store it before the call
    // returns.
    phone.Quit();
    EXPECT_THAT(store.GetAll(), SizeIs(1));
    loop.RunFor(1s);
    EXPECT_FALSE(brush.IsConnected());
}

// A phone that is put away may end the app without a word.
TEST_F(SessionControllerTest, StoresWhatIsUnderWayWhenTheAppIsLeftUntilTheWholeTakesItsPlace) {
    Sim::SimBrush& brush = central.AddBrush();
    const DeviceHandle handle = Connect();
    sessions.StartOnlineSession(handle);
    const Engine::Instant start = loop.UtcNow();
    // Brushes, leaves the app and reads the store while away, then comes back and waits for the
    // brush. The clock jumps by 10 h, so an end time taken on return would be far off.
    const auto brushAndLeave = [&](Engine::Duration time) {
        BrushFor(brush, time);
        phone.SetPaused(true);
        loop.SetUtc(loop.UtcNow() + 10h);
        loop.RunFor(10s);
        const std::vector<BrushData> stored = GetStored();
        phone.SetFocus(true);
        EXPECT_TRUE(WaitFor(handle, ConnectionState::Ready));
        return stored;
    };
    // 20 s are too short to be stored; after the second 20 s the open session has 40 s.
    EXPECT_THAT(brushAndLeave(20s), IsEmpty());
    const std::vector<BrushData> half = brushAndLeave(20s);
    ASSERT_THAT(half, SizeIs(1));
    EXPECT_NEAR(half[0].session_info().session_stats().direction_stats().stat_times()[1].time(), 40, 3);

    BrushFor(brush, 40s);
    // Taken before the app is left for the third time. The length thus includes the two earlier
    // jumps of 10 h, but not the one that follows.
    const Engine::Instant end = loop.UtcNow();
    phone.SetPaused(true);
    loop.SetUtc(loop.UtcNow() + 10h);
    sessions.FinishOnlineSession(handle);
    const std::vector<BrushData> whole = GetStored();
    // Still one: the whole session replaces the half that was stored under the same id.
    ASSERT_THAT(whole, SizeIs(1));
    const auto& session = whole[0].session_info();
    EXPECT_NEAR(session.session_stats().direction_stats().stat_times()[1].time(), 80, 5);
    // 80 s at twenty samples a second.
    EXPECT_NEAR(whole[0].sensors_data_info().sensors_data_size(), 1600, 100);
    const std::chrono::duration<double> length = end - start;
    EXPECT_NEAR(session.end_time().seconds() - session.start_time().seconds(), length.count(), 2)
        << "with the last stroke, not when the app is opened again";
}

TEST_F(SessionControllerTest, StoresWhatIsBrushedWithoutASessionWhenTheAppIsLeft) {
    Sim::SimBrush& brush = central.AddBrush();
    const DeviceHandle handle = Connect();
    sessions.NoteUnasked([] { return 120; });
    BrushFor(brush, 40s);
    phone.SetPaused(true);
    // The loop has not run since the app was paused, so the noted session is stored within that
    // call.
    EXPECT_THAT(store.GetAll(), SizeIs(1));
    brush.Hand().Brush(Sim::Direction::Left, 1min);
    loop.RunFor(5s);
    EXPECT_THAT(store.GetAll(), SizeIs(1)) << "once";

    phone.SetFocus(true);
    // No session is open, so the test has to ask for the connection itself.
    devices.Discover(handle);
    ASSERT_TRUE(WaitFor(handle, ConnectionState::Ready));
    // Long enough for the rest of the minute to the left and for the 30 s without strokes that
    // close a noted session.
    loop.RunFor(90s);
    EXPECT_THAT(store.GetAll(), SizeIs(2)) << "the brush remembers nothing of the rest";
}

TEST_F(SessionControllerTest, LetsTheScreenSleepWhenTheBrushIsReplaced) {
    central.AddBrush();
    const DeviceHandle handle = Connect();
    sessions.StartOnlineSession(handle);
    // A paused session still keeps the screen on.
    sessions.PauseOnlineSession(handle);
    EXPECT_TRUE(IsScreenKeptOn());
    // The session is never finished; giving up the handle alone must release the screen.
    devices.ReleaseHandle(handle);
    EXPECT_FALSE(IsScreenKeptOn());
}

// Adds what is needed to fetch recordings. Some tests write them straight into the brush's
// recorder, others let the hand brush while no phone is connected.
class OfflineRetrievalTest : public SessionControllerTest {
protected:
    // More than its memory holds.
    static void RecordALot(Sim::SimBrush& brush) {
        for (std::uint32_t i = 0; i < 1000; ++i) {
            // Each recording lasts 60 s and they begin 1000 s apart: the first runs from 0 to 60,
            // the second from 1000 to 1060. No two share a start.
            brush.Recorder().Store({.Start = 1000 * i, .End = 1000 * i + 60, .Sides = {{{.Time = 60s}}}});
        }
        // A failure here leaves only this helper, not the test that called it.
        ASSERT_TRUE(brush.Memory().HasOverflowed());
    }
    // Until the sessions are stored, or could not be had.
    void Retrieve(const DeviceHandle& handle) {
        // A retrieval raises SessionsEnded too. Starting from zero lets a test retrieve more than
        // once and wait for exactly one end each time.
        ended = 0;
        sessions.RetrieveOfflineSessions(handle);
        EXPECT_TRUE(IsScreenKeptOn());
        EXPECT_TRUE(loop.RunUntil([this] { return ended == 1; }));
        loop.RunFor(5s);
        EXPECT_FALSE(IsScreenKeptOn());
    }
    // Without the phone. Says when it began.
    Engine::Instant BrushAlone(Sim::SimBrush& brush) {
        const Engine::Instant start = loop.UtcNow();
        brush.Hand().BrushTeeth(90s);
        // The 30 s beyond the brushing let the brush close its recording.
        loop.RunFor(2min);
        return start;
    }
    void ExpectOneFrom(Engine::Instant start, const DeviceHandle& handle) {
        Retrieve(handle);
        const std::vector<BrushData> stored = GetStored();
        ASSERT_THAT(stored, SizeIs(1));
        const auto& session = stored[0].session_info();
        EXPECT_TRUE(session.timestamp_valid());
        EXPECT_NEAR(session.start_time().seconds(),
                    std::chrono::floor<std::chrono::seconds>(start.time_since_epoch()).count(), 2);
        // Empties the store again, so that a test can call this once for each brush.
        store.Delete(session.session_id());
    }
};

TEST_F(OfflineRetrievalTest, AFullMemoryIsHandedOverInEveryFormat) {
    Sim::SimBrush& brush = central.AddBrush({.Model = Sim::Model::Gannet});
    const DeviceHandle handle = Connect();
    // Taken once and read after every retrieval: the status behind the reference is updated in
    // place.
    const OfflineSessionsStatus& status = sessions.GetOfflineSessionsStatus(handle);
    for (const int mode : {2, 3, 5, 6, 7}) {
        SCOPED_TRACE(mode);
        brush.Settings().Set(Sim::Setting::OfflineMode, mode);
        RecordALot(brush);
        std::set<float> progress;
        // Collects the different values of the progress, one look a frame, to show that it moves
        // in small steps.
        loop.On(Engine::Phase::Frame).Add(this, [&] { progress.insert(status.Progress); });
        Retrieve(handle);
        // The listener refers to the set of this pass, which is gone when the pass ends.
        loop.On(Engine::Phase::Frame).RemoveAll(this);
        EXPECT_GT(progress.size(), 100);
        EXPECT_EQ(status.State, OfflineSessionsState::Retrieved);
        EXPECT_GT(status.Sessions.size(), mode == 3 ? 100 : 700);

        const std::vector<BrushData> stored = GetStored();
        EXPECT_EQ(stored.size(), status.Sessions.size());
        for (const BrushData& data : stored) {
            ASSERT_EQ(data.session_info().session_stats().direction_stats().stat_times()[1].time(), 60);
            // Frees the store for the count of the next mode but not its Space. Five modes of at
            // most 1000 sessions stay below the 10,000 writes.
            store.Delete(data.session_info().session_id());
        }
        // The brush is cleared only after a complete retrieval, and the next mode needs it empty.
        EXPECT_EQ(brush.Memory().GetBytesWritten(), 0);
        EXPECT_TRUE(brush.Clock().IsSet());
    }
    EXPECT_THAT(brush.GetComplaints(), IsEmpty());
}

TEST_F(OfflineRetrievalTest, ABrushKeepsWhatIsNotStored) {
    Sim::SimBrush& brush = central.AddBrush({.Model = Sim::Model::Gannet});
    const DeviceHandle handle = Connect();
    RecordALot(brush);
    // Room for 100 sessions, fewer than the brush hands over, so that storing fails midway.
    store.Space = 100;
    Retrieve(handle);
    EXPECT_THAT(store.GetAll(), SizeIs(100));
    EXPECT_EQ(sessions.GetOfflineSessionsStatus(handle).State, OfflineSessionsState::Failed);
    // The memory must remain completely full: one session that is not stored keeps all of them on
    // the brush.
    EXPECT_EQ(brush.Memory().GetBytesWritten(), Sim::DataMemory::Size);

    // One transmission in ten is lost, and the store has no space left from before.
    central.SetWeather({.Lost = 0.1f});
    Retrieve(handle);
    EXPECT_EQ(sessions.GetOfflineSessionsStatus(handle).State, OfflineSessionsState::Failed);
    EXPECT_EQ(brush.Memory().GetBytesWritten(), Sim::DataMemory::Size);

    central.SetWeather({});
    store.Space = 10'000;
    Retrieve(handle);
    // The first 100 are handed over again and must be recognized by their ids, or the store would
    // hold more than the status lists.
    EXPECT_THAT(store.GetAll(), SizeIs(sessions.GetOfflineSessionsStatus(handle).Sessions.size())) << "none twice";
    EXPECT_EQ(brush.Memory().GetBytesWritten(), 0);
}

TEST_F(OfflineRetrievalTest, KnowsWhenWasBrushedBeforeARestart) {
    for (const int mode : {7, 5}) {  // the right one, and one that is set right
        SCOPED_TRACE(mode);
        Sim::SimBrush& brush = central.AddBrush({.Model = Sim::Model::Gannet});
        brush.Settings().Set(Sim::Setting::OfflineMode, mode);
        const DeviceHandle handle = Connect();  // the brush is new: there is nothing to fetch
        devices.Disconnect(handle);
        loop.RunFor(5s);
        const Engine::Instant start = BrushAlone(brush);
        brush.Restart();
        loop.RunFor(1min);
        devices.Discover(handle);
        EXPECT_TRUE(WaitFor(handle, ConnectionState::Ready));
        ExpectOneFrom(start, handle);
        // Gives up this brush and moves it out of reach, so that Connect in the next pass can only
        // find the new one.
        devices.ReleaseHandle(handle);
        brush.Rssi = Sim::Peripheral::OutOfReach;
    }
}

TEST_F(OfflineRetrievalTest, LeavesTheClockByWhichABrushHasRecorded) {
    Sim::SimBrush& brush = central.AddBrush({.Model = Sim::Model::Gannet});
    const Engine::Instant start = BrushAlone(brush);
    central.GetAir().Said.Add(this, [](Sim::Transmission& said) {  // so that the memory still looks empty
        if (said.About == Sim::Transmission::Subject::Write && said.Value == Engine::Bytes{0x30}) said.IsLost = true;
    });
    const DeviceHandle handle = Connect();
    // Only the writes made while connecting are lost; the retrieval itself runs undisturbed.
    central.GetAir().Said.RemoveAll(this);
    ExpectOneFrom(start, handle);
}

TEST_F(OfflineRetrievalTest, LeavesOutWhatIsTooShortUnlessPiecesCount) {
    Sim::SimBrush& brush = central.AddBrush({.Model = Sim::Model::Gannet});
    const DeviceHandle handle = Connect();
    const auto fetch = [&](std::uint32_t start) {
        // One second on either side of the 30 s limit. Both begin at the same time and must still
        // be kept apart.
        for (const int seconds : {29, 31}) {
            brush.Recorder().Store({.Start = start, .End = start + seconds, .Sides = {{{.Time = seconds * 1s}}}});
        }
        Retrieve(handle);
        // The recording that was left out is cleared as well, so it does not come back with the
        // next retrieval.
        EXPECT_EQ(brush.Memory().GetBytesWritten(), 0);
        return store.GetAll().size();
    };
    EXPECT_EQ(fetch(1000), 1);
    sessions.StorePieces();
    // One from before and now both new ones, 29 s included.
    EXPECT_EQ(fetch(2000), 3);
}

TEST_F(OfflineRetrievalTest, ABrushThatMissesItsClearingTellsTheSameAgain) {
    Sim::SimBrush& brush = central.AddBrush({.Model = Sim::Model::Gannet});
    brush.Hand().BrushTeeth(90s);  // nobody has set its clock yet
    loop.RunFor(2min);
    const DeviceHandle handle = Connect();
    // Stays in place for both retrievals, so the brush keeps its recording and hands it over
    // twice.
    central.GetAir().Said.Add(this, [](Sim::Transmission& said) {
        if (said.About == Sim::Transmission::Subject::Write && said.Value == Engine::Bytes{0x35}) said.IsLost = true;
    });
    Retrieve(handle);
    ASSERT_THAT(store.GetAll(), SizeIs(1));
    const std::int64_t start = GetStored()[0].session_info().start_time().seconds();
    Retrieve(handle);
    ASSERT_THAT(store.GetAll(), SizeIs(1));
    // The brush had no time of its own when it recorded. The start worked out for it must not move
    // between retrievals, or the same brushing would look like a new one.
    EXPECT_NEAR(GetStored()[0].session_info().start_time().seconds(), start, 1);
}

}  // namespace
}  // namespace Molarix::Mobile::SDK
