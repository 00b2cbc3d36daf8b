/*
 * Tests live sessions on a virtual clock, and what is stored of them. One Brush() feeds the
 * session packets with fixed readings. The other lets a simulated hand move the sensors, whose
 * packets pass through the peripherals into both the session and its data collector. Decode() has
 * protoc read the stored bytes, so the fields are checked against the schema and not by the code
 * that wrote them. Either Brush() needs a session that the provider has started.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>

#include <cstdlib>
#include <fstream>
#include <map>
#include <string>
#include <vector>

#include "engine/core/Loop.h"
#include "engine/storage/TemporaryFolder.h"
#include "sdk/session/OnlineSessionsProvider.h"
#include "sim/brush/Hand.h"
#include "sim/brush/Sensors.h"

namespace Molarix::Mobile::SDK {
namespace {

using namespace std::chrono_literals;

using Core::BrushingDirection;
using Core::BrushingRegion;
using testing::ElementsAre;

// What the schema's own tool reads, by the path of each field: "sensors_data[2].motor.power".
std::map<std::string, std::string> Decode(const Engine::Bytes& bytes) {
    const Engine::TemporaryFolder folder;
    const std::string file = folder.Path() / "brush_data";
    // The stream has no name and is closed at the end of this statement, so the file is complete
    // before protoc opens it.
    std::ofstream(file, std::ios::binary) << Engine::ToText(bytes);
    const int result = std::system((PROTOC " --decode=com.molarix.mobile.sdk.BrushData --proto_path='" SCHEMA_FOLDER
                                           "' Protobufs/brush_data.proto < " +
                                    file + " > " + file + ".txt")
                                       .c_str());
    EXPECT_EQ(result, 0);

    std::map<std::string, std::string> fields;
    // Counts names under the full path of their parent, so the repeated fields of each message are
    // numbered anew.
    std::map<std::string, int> counts;
    std::vector<std::string> parents = {""};
    std::ifstream text(file + ".txt");
    for (std::string line; std::getline(text >> std::ws, line);) {
        if (line == "}") {
            parents.pop_back();
            continue;
        }
        const std::size_t end = line.find_first_of(": ");
        const std::string name = parents.back() + line.substr(0, end);
        // The first of a name gets no index: sensors_data, sensors_data[1], sensors_data[2]. An
        // index of 2399 thus is the 2400th entry.
        const int index = counts[name]++;
        const std::string path = index == 0 ? name : fmt::format("{}[{}]", name, index);
        // Skips the colon and blank before a value, but only the blank before a brace, so a
        // message itself is kept as "{".
        fields[path] = line.substr(end + 1 + (line[end] == ':'));
        if (line.ends_with('{')) parents.push_back(path + ".");
    }
    return fields;
}

class OnlineSessionTest : public testing::Test {
protected:
    // A hand brushes; the packets of the brush come in one by one.
    void Brush(Sim::Hand& hand) {
        while (!hand.IsDone()) {
            loop.RunFor(50ms);
            sensors.Feel(hand.Pass(50ms), 0);
            peripherals.ProcessIncomingPacket(sensors.Packet());
            Core::DeviceStatus status;
            status.BrushingDirection = peripherals.Direction.GetBrushingDirection();
            status.BrushingSpeed = peripherals.Speed.GetBrushingSpeed();
            provider.GetLastOnlineSession()->Update(status);
            // The session gets the packets of a pause too, the collector only those of brushing in
            // progress.
            if (IsInProgress()) provider.GetLastOnlineSession()->GetDataCollector().AddDataPoint(peripherals);
        }
    }
    // Sends packets at even distances, the first after one step: 30 s in 600 packets are 50 ms
    // each. The score depends on the direction, so that a mean over both can be checked.
    void Brush(BrushingDirection direction, Engine::Duration time, int packets) {
        for (int i = 0; i < packets; ++i) {
            loop.RunFor(time / packets);
            Core::DeviceStatus status;
            status.BrushingDirection = direction;
            status.BrushingRegion = BrushingRegion::Transition;
            status.TechnicalScore = direction == BrushingDirection::Up ? 80 : 40;
            provider.GetLastOnlineSession()->Update(status);
        }
    }
    static void Finish(BrushDataCollector& collector, const BrushingSession& session) {
        Core::PressureCalibrationData calibration;
        calibration.LoadedCurrent = 250;
        Core::AppInfo app;
        app.MiniGameName = "bubbles";
        collector.SetAppInfo(app);
        collector.SetUserInfo({"parent", "child"});
        // "1.00.3" is stored as 1.0.3, and "newest", which is no version, as 0.0.0.
        collector.SetDeviceInfo({"M123", "MXQ1", "1.00.3", "newest"});
        collector.SetSessionInfo(session, calibration);
        collector.Finish();
    }
    bool IsInProgress() const { return provider.GetLastOnlineSession()->GetState() == SessionState::InProgress; }

    Engine::Loop loop{{.VirtualTime = true, .Seed = 1, .LocalOffset = [](Engine::Instant) { return 2h; }}};
    Core::SdkFeatureFlags features;
    Core::DeviceConfiguration configuration{Core::DeviceModel::Gannet};
    Core::Peripherals peripherals{features};
    Sim::Sensors sensors{Sim::ModelFacts::Of(Sim::Model::Gannet), Sim::Accelerometer::LIS2DH12, 1};
    OnlineSessionsProvider provider{features};
};

TEST_F(OnlineSessionTest, CountsBrushingOnly) {
    provider.StartOnlineSession();
    OnlineSession& session = *provider.GetLastOnlineSession();
    Brush(BrushingDirection::Up, 30s, 600);
    EXPECT_EQ(session.GetDuration(), 30) << "long enough to be stored";

    provider.PauseOnlineSession();
    // These packets add nothing but keep the clock going, so the first one after the pause counts
    // its full 50 ms and the sum is exactly 30 + 10 s.
    Brush(BrushingDirection::Up, 10s, 200);
    provider.ResumeOnlineSession();
    Brush(BrushingDirection::Down, 10s, 200);
    EXPECT_EQ(session.GetDuration(), 40);

    provider.PauseOnlineSession();
    loop.RunFor(1min);  // no packets
    provider.ResumeOnlineSession();
    Brush(BrushingDirection::Down, 2s, 2);
    EXPECT_EQ(session.GetDuration(), 41) << "the first packet only starts the clock";

    session.StopClock();
    loop.RunFor(1min);
    // Only the time of day jumps. Of the two packets that follow, 10 s apart, the first starts the
    // stopped clock and the second adds 10 s: 41 + 10 = 51.
    loop.SetUtc(loop.UtcNow() + 24h);
    Brush(BrushingDirection::Down, 20s, 2);
    EXPECT_EQ(session.GetDuration(), 51);
    EXPECT_FLOAT_EQ(session.Stats.Region.GetTechnicalScore(BrushingRegion::Transition), (30 * 80 + 21 * 40) / 51.0f);
    // No time was spent on None. Its score is 0 then, not the result of a division by zero.
    EXPECT_EQ(session.Stats.Region.GetTechnicalScore(BrushingRegion::None), 0);
}

TEST_F(OnlineSessionTest, EndsAfterItsStartThoughTheClockIsSetBack) {
    provider.StartOnlineSession();
    Brush(BrushingDirection::Up, 1min, 60);
    // By the time of day the session would end 58 minutes before its start, so the steady clock
    // has to win with 2 minutes.
    loop.SetUtc(loop.UtcNow() - 1h);
    Brush(BrushingDirection::Up, 1min, 60);
    provider.FinishOnlineSession();
    const OnlineSession& session = *provider.GetLastOnlineSession();
    EXPECT_EQ(session.EndTime - session.StartTime, 2min);
}

struct Listener : Engine::Tracked {
    // Keeps the states but not the session: the change only refers to it, and the next start
    // replaces it.
    void OnChange(const OnlineSessionStateChange& change) { states.push_back({change.PreviousState, change.State}); }
    std::vector<std::pair<SessionState, SessionState>> states;
};

TEST_F(OnlineSessionTest, OneSessionFollowsTheOther) {
    using enum SessionState;
    Listener listener;
    provider.OnlineSessionStateChanged.Add(&listener, &Listener::OnChange);

    // There is nothing to pause or finish yet, so no session appears and no change is raised.
    provider.PauseOnlineSession();
    provider.FinishOnlineSession();
    EXPECT_EQ(provider.GetLastOnlineSession(), nullptr);
    provider.StartOnlineSession();
    // Resuming what isn't paused and starting what is paused raise nothing, while finishing twice
    // raises twice. So the nine calls of this test make five changes.
    provider.ResumeOnlineSession();
    provider.PauseOnlineSession();
    provider.StartOnlineSession();
    const std::string first = provider.GetLastOnlineSession()->Id;
    provider.FinishOnlineSession();
    provider.FinishOnlineSession();
    provider.StartOnlineSession();
    EXPECT_NE(provider.GetLastOnlineSession()->Id, first);
    EXPECT_THAT(listener.states,
                ElementsAre(std::pair(None, InProgress), std::pair(InProgress, Paused), std::pair(Paused, Finished),
                            std::pair(Finished, Finished), std::pair(None, InProgress)));
}

TEST_F(OnlineSessionTest, WhatIsStoredSaysWhatTheHandDid) {
    features.RegionDetection = true;
    peripherals.Initialise(configuration);
    provider.StartOnlineSession();
    OnlineSession& session = *provider.GetLastOnlineSession();
    BrushDataCollector& collector = session.GetDataCollector();
    collector.Initialise(&configuration);
    // Replaced by Finish() below: the stored profile is "child".
    collector.SetUserInfo({"nobody", "yet"});
    EXPECT_TRUE(collector.GetBrushDataBytes().empty());

    collector.Start();
    Sim::Hand hand;
    collector.SetExpectedDirection(BrushingDirection::Up);
    // The strokes take 40 + 50 + 30 = 120 s. The stored end thus lies 120 s after the start, with
    // 2400 samples 50 ms apart.
    Brush(hand.Brush(Sim::Direction::Up, 40s));
    collector.SetExpectedDirection(BrushingDirection::Left);
    Brush(hand.Brush(Sim::Direction::Left, 50s, {.Speed = Sim::Speed::VeryFast}));
    Brush(hand.Brush(Sim::Direction::Down, 30s));
    // Stored as 300: longer targets are cut.
    session.SetTargetDuration(1000);
    Finish(collector, session);

    auto stored = Decode(collector.GetBrushDataBytes());
    EXPECT_EQ(stored["app_info.mini_game_name"], "\"bubbles\"");
    EXPECT_EQ(stored["user_info.profile_id"], "\"child\"");
    EXPECT_EQ(stored["device_info.bootlaoder_version"], "\"1.0.3\"");
    EXPECT_EQ(stored["device_info.firmware_version"], "\"0.0.0\"");
    EXPECT_EQ(stored["session_info.session_id"], '"' + session.Id + '"');
    EXPECT_EQ(stored["session_info.start_time.seconds"], "1780300800");
    EXPECT_EQ(stored["session_info.end_time.seconds"], "1780300920");
    EXPECT_EQ(stored["session_info.local_utc_offset.seconds"], "7200");
    EXPECT_EQ(stored["session_info.target_duration"], "300");
    EXPECT_EQ(stored["session_info.calibration_data.loaded_current"], "250");

    const std::string stats = "session_info.session_stats.";
    // A field that is absent gives an empty text. The 0 in front turns that into 0 s and leaves
    // other numbers as they are.
    const auto seconds = [&](const std::string& entry) { return std::stof("0" + stored[stats + entry + ".time"]); };
    // Directions are recognised from the packets of the sensors, not told by the hand, so the
    // times agree only roughly.
    EXPECT_NEAR(seconds("direction_stats.stat_times[1]"), 40, 1);
    EXPECT_NEAR(seconds("direction_stats.stat_times[2]"), 30, 1);
    EXPECT_NEAR(seconds("direction_stats.stat_times[3]"), 50, 1);
    EXPECT_NEAR(seconds("speed_stats.stat_times[2]"), 70, 2);
    // The entries go by speed first, then by direction: 23 = 4 * 5 + 3, where 4 is very fast and 3
    // is left.
    EXPECT_NEAR(seconds("speed_stats.stat_times_by_direction[23]"), 50, 2) << "very fast to the left";
    EXPECT_EQ(stored[stats + "speed_stats.stat_times_by_direction[23].direction"], "BRUSHING_DIRECTION_LEFT");
    EXPECT_EQ(stored[stats + "region_stats.stat_entries[17].stat"], "17");

    const std::string samples = "sensors_data_info.sensors_data";
    EXPECT_TRUE(stored.contains(samples + "[2399]"));
    EXPECT_FALSE(stored.contains(samples + "[2400]"));
    // 40 s up make 800 samples, 0 to 799, so 800 is the first of the next stroke.
    EXPECT_EQ(stored[samples + "[799].expected_direction"], "BRUSHING_DIRECTION_UP");
    EXPECT_EQ(stored[samples + "[800].expected_direction"], "BRUSHING_DIRECTION_LEFT");
    EXPECT_EQ(stored[samples + "[799].predicted_direction"], "BRUSHING_DIRECTION_UP");
    EXPECT_TRUE(stored.contains(samples + "[799].magnetometer.x"));
    EXPECT_EQ(stored["sensors_data_info.sensors"], "\"accelerometer\"");
    EXPECT_FALSE(stored.contains("sensors_data_info.sensors[1]")) << "no field had been felt at the start";

    // The list of sensors is made at the start. By now the packets have brought a magnetic field,
    // so starting again lists more than the accelerometer.
    collector.Start();
    stored = Decode(collector.GetBrushDataBytes());
    EXPECT_EQ(stored["sensors_data_info.sensors[2]"], "\"orientation\"");
    EXPECT_EQ(stored["sensors_data_info.sensors_metadata[2].orientation_metadata.reference_orientation[3]"], "1");
    EXPECT_EQ(stored["sensors_data_info.sensors_metadata[1].magnetometer_metadata.calibration_data.scale[2]"], "1");
}

TEST_F(OnlineSessionTest, WhatTheBrushRecordedAloneBelongsToNoGame) {
    BrushingSession session;
    session.Type = SessionType::Offline;
    BrushDataCollector collector(features);
    collector.Initialise(&configuration);
    collector.Start();
    // Hands over a game and a profile all the same. For an offline session both have to be left
    // out, while the user stays.
    Finish(collector, session);

    const auto stored = Decode(collector.GetBrushDataBytes());
    EXPECT_EQ(stored.at("session_info.session_type"), "SESSION_TYPE_OFFLINE");
    EXPECT_EQ(stored.at("user_info.user_id"), "\"parent\"");
    for (const char* absent : {"sensors_data_info", "app_info.mini_game_name", "user_info.profile_id"}) {
        EXPECT_FALSE(stored.contains(absent)) << absent;
    }
}

}  // namespace
}  // namespace Molarix::Mobile::SDK
