/*
 * Checks the command service against a simulated brush by comparing, as hex, the frames that the
 * phone writes and then looking at what the brush holds afterwards. Link comes first; a command is
 * then run with SentBy, which drives the simulated loop until the command has ended. Meanwhile
 * OnSaid notes the phone's frames and lets the test's own spoil function lose or change what is on
 * the air. As a command begins only after the present event, nothing is sent until the loop runs,
 * so tests can start several commands or stop them before the first frame.
 */
#include "sdk/command/BleServiceCom.h"

#include <gmock/gmock.h>

#include <functional>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/core/Encoding.h"
#include "sdk/ble/BleTest.h"
#include "sdk/core/device/DeviceClock.h"

namespace Molarix::Mobile::SDK {
namespace {

using Core::MotorMode;
using Core::MotorModeChangeSource;
using Engine::Pending;
using Sim::Setting;
using testing::_;
using testing::ElementsAre;
using testing::ElementsAreArray;
using testing::IsEmpty;
using testing::Pair;
using testing::StartsWith;

// A phone linked to a brush, and a note of every command that goes over the air.
class BleServiceComTest : public BleTest {
protected:
    using Said = Sim::Transmission;

    // Links com to a new brush and returns it. The model and the address are set before
    // connecting, since the model decides where the service is found.
    Sim::SimBrush& Link(Sim::Model model) {
        Sim::SimBrush& brush = central.AddBrush({.Model = model});
        // Rests on both enums giving a model the same number.
        configuration = Core::DeviceConfiguration(static_cast<Core::DeviceModel>(model));
        com.SetDeviceConfiguration(configuration, brush.GetSerialNumber());
        com.SetAddress(brush.GetAddress());
        bool isLinked = false;
        com.NotificationsEnabled.Add(this, [&isLinked] { isLinked = true; });
        Connect(brush);
        com.EnableNotifications();
        EXPECT_TRUE(loop.RunUntil([&isLinked] { return isLinked; }, 10s));
        // The handler refers to the local isLinked and must not outlive this call.
        com.NotificationsEnabled.Clear();
        com.MotorModeChanged.Add(
            this, [this](MotorMode mode, MotorModeChangeSource source) { modes.emplace_back(mode, source); });
        // Added only once the link is up, so that sent holds the frames of commands and not those
        // of linking.
        central.GetAir().Said.Add(this, &BleServiceComTest::OnSaid);
        return brush;
    }

    // What the phone sends until the command has ended.
    std::vector<std::string> SentBy(const Pending<>& command) {
        sent.clear();
        // A command waits one turn of the loop before it begins. Clearing sent after the command
        // was created therefore loses none of its frames.
        EXPECT_FALSE(command.IsDone());
        EXPECT_TRUE(loop.RunUntil([&command] { return command.IsDone(); }, 5min));
        return std::exchange(sent, {});
    }

    // Runs a retrieval whose sessions are dropped; Keep only answers whether they could be stored.
    Pending<> Retrieve() {
        return com.RetrieveOfflineSessions([this](std::vector<BrushingSession>) { return Keep(); });
    }
    Engine::Task<bool> Keep() {
        EXPECT_EQ(com.GetOfflineSessionsStatus().State, OfflineSessionsState::Retrieving) << "nothing is kept yet";
        co_return hasRoom;
    }

    // Notes a frame before spoil sees it, so a frame that is then lost still counts as sent. Both
    // work on the text as it was before any change.
    void OnSaid(Said& said) {
        if (said.Characteristic.Characteristic != com.ReadUuid()) return;
        const std::string text = Engine::ToHex(said.Value);
        if (said.About == Said::Subject::Write && !said.IsFromPeripheral) sent.push_back(text);
        if (spoil) spoil(said, text);
    }

    // The service keeps a reference to these: a test can change a flag after com was built, and
    // they have to be declared before it.
    Core::SdkFeatureFlags features;
    Core::DeviceConfiguration configuration;
    BleServiceCom com{gateway, features};

    // What the store answers. With false a retrieval fails and the brush keeps its memory.
    bool hasRoom = true;
    std::vector<std::string> sent;
    std::vector<std::pair<MotorMode, MotorModeChangeSource>> modes;
    std::function<void(Said& said, const std::string& text)> spoil;
};

// After a0 come two intervals and the timeout, each in two bytes with the low one first: 0c00 is
// 12, or 15 ms, and 9001 is 0x0190 = 400, or 4 s. The default frame has 24 and 40, the slow one 84
// and 100.
constexpr const char* FastInterval = "a00c000c009001";
constexpr const char* DefaultInterval = "a0180028009001";
constexpr const char* SlowInterval = "a0540064009001";

TEST_F(BleServiceComTest, LooksAfterABrushInBadWeather) {
    Sim::SimBrush& brush = Link(Sim::Model::Kestrel);
    brush.Settings().Set(Setting::OfflineStopTime, 100);
    brush.Settings().Set(Setting::MotorMode, 3);
    Engine::Bytes content(Sim::DataMemory::Size);
    // Seven equal bytes in a row, wrapping after 256 values, so the content is neither uniform nor
    // empty.
    for (std::size_t i = 0; i < content.size(); ++i) content[i] = static_cast<Engine::Byte>(i / 7);
    brush.Memory().Replace(content);

    central.SetWeather({.Late = 0.05f, .Doubled = 0.1f, .MostLateness = 200ms, .Slowness = 2});
    bool isPageLost = false;
    spoil = [&isPageLost](Said& said, const std::string& text) {
        if (text.starts_with("102e")) said.IsLost = said.IsFromPeripheral;  // never tells its motor's power
        // Lost the first time only: exchange returns false once and true from then on. The page
        // then has to be asked for again.
        if (text.starts_with("32104001")) said.IsLost = !std::exchange(isPageLost, true);
    };

    // A parameter is read with 10 and its id, and written with 11, the id and four bytes, low one
    // first: 5d000000 is 93. One 12 at the end saves them all.
    EXPECT_THAT(SentBy(com.FixDefaultMotorMode()),
                ElementsAre("1029",                  // is this one of those with wrong settings?
                            "1031", "113102000000",  // motor mode: sensitive
                            "102e", "112e5d000000",  // its power; written because nobody knows
                            "102f", "112f0a000000",  //
                            "102c", "112c41000000",  //
                            "12"));
    EXPECT_THAT(modes, ElementsAre(Pair(MotorMode::Sensitive, MotorModeChangeSource::App)));
    EXPECT_TRUE(brush.Settings().IsSaved());

    // The page request stands here twice because its first answer is lost. A retrieval that could
    // not be stored ends with the default interval, without the 35 that empties the memory.
    const std::vector<std::string> reading = {FastInterval, "21",         "34", "30",           "3100",
                                              "3200400000", "3200400000", "1b", DefaultInterval};
    hasRoom = false;
    EXPECT_EQ(SentBy(Retrieve()), reading);
    EXPECT_EQ(com.GetOfflineSessionsStatus().State, OfflineSessionsState::Failed);
    EXPECT_GT(brush.Memory().GetBytesWritten(), 0) << "what is not kept must not be forgotten";

    hasRoom = true;
    std::vector<std::string> all = SentBy(Retrieve());
    // Setting the clock comes last, after the memory was emptied. Only the start is compared, as
    // the rest depends on the time.
    EXPECT_THAT(all.back(), StartsWith("1a"));
    all.pop_back();
    EXPECT_EQ(all.back(), "35");
    EXPECT_EQ(com.GetOfflineSessionsStatus().State, OfflineSessionsState::Retrieved);
    EXPECT_EQ(brush.Memory().GetBytesWritten(), 0);
    EXPECT_TRUE(brush.Clock().IsSet());
    EXPECT_NEAR(brush.Clock().Now(), Core::ToDeviceTime(loop.UtcNow()), 1);
    EXPECT_THAT(brush.GetComplaints(), IsEmpty());
}

TEST_F(BleServiceComTest, BringsEachModelToTheSdksSettings) {
    // Values are written only where the brush differs: 24000000 is 36 and c8000000 is 200. With
    // the partner's flag, 2007 takes the place of parameter 27. Dunlin is met at the slow interval
    // just for the save and goes back to the default after it.
    const struct {
        Sim::Model Model;
        bool OrtivoSdk;
        std::vector<std::string> Sent;
    } cases[] = {
        {Sim::Model::Ibis, false, {"1027", "112724000000", "1029", "1129c8000000", "12"}},
        {Sim::Model::Gannet, true, {"2007", "1029", "1129c8000000", "102f", "112f46000000", "12"}},
        {Sim::Model::Dunlin,
         false,
         {"1027", "112724000000", "1029", "1129c8000000", SlowInterval, "12", DefaultInterval}},
    };
    for (const auto& [model, isPartners, expected] : cases) {
        features.OrtivoSdk = isPartners;
        Sim::SimBrush& brush = Link(model);
        // Set after linking, so that the first run finds something to correct.
        brush.Settings().Set(Setting::OfflineNotifications, 0);
        brush.Settings().Set(Setting::OfflineStopTime, 50);
        brush.Settings().Set(Setting::ClusteringThreshold, 0);
        EXPECT_THAT(SentBy(com.SetDefaultParameters()), ElementsAreArray(expected));
        EXPECT_TRUE(brush.Settings().IsSaved());
        // Neither 11 nor 12 may come now, nor a change of interval: without a write there is no
        // save, and so no need for slowness.
        for (const std::string& frame : SentBy(com.SetDefaultParameters())) {
            EXPECT_THAT(frame, testing::AnyOf(StartsWith("10"), "2007")) << "a second time there is nothing to write";
        }
    }
}

TEST_F(BleServiceComTest, TellsTheMotorModeThatTheBrushIsIn) {
    Sim::SimBrush& brush = Link(Sim::Model::Shrike);
    bool isAnswerLost = false;
    spoil = [&isAnswerLost](Said& said, const std::string&) { said.IsLost = isAnswerLost && said.IsFromPeripheral; };
    // A stored 3 is a mode by itself, while a stored 0 leaves it to the power: 80 means Sensitive,
    // 60 UltraSensitive, and 77 fits neither. Numbers outside the known modes give None.
    const struct {
        int Stored;
        int Power;
        MotorMode Expected;
    } cases[] = {
        {3, 80, MotorMode::Power}, {0, 80, MotorMode::Sensitive}, {0, 60, MotorMode::UltraSensitive},
        {0, 77, MotorMode::None},  {7, 80, MotorMode::None},      {-1, 80, MotorMode::None},
    };
    for (const auto& [stored, power, expected] : cases) {
        brush.Settings().Set(Setting::MotorMode, stored);
        brush.Settings().Set(Setting::DefaultMotorPower, power);
        SentBy(com.GetMotorMode());
        EXPECT_EQ(modes.back(), std::pair(expected, MotorModeChangeSource::Initial)) << stored << ", " << power;
    }
    // Reads as Power while answers arrive. With the answers lost, None has to be told instead of a
    // guess.
    brush.Settings().Set(Setting::MotorMode, 3);
    isAnswerLost = true;
    SentBy(com.GetMotorMode());
    EXPECT_EQ(modes.back().first, MotorMode::None);
}

TEST_F(BleServiceComTest, ReportsTheModeThatWasSetAndNotOneThatWasRefused) {
    Sim::SimBrush& brush = Link(Sim::Model::Avocet);
    brush.Settings().Set(Setting::MotorMode, 2);
    // Neither command has begun when the second is started. The first one wins, and the second
    // leaves no event and no trace in the brush.
    const Pending<> first = com.SetMotorMode(MotorMode::Power);
    com.SetMotorMode(MotorMode::Massage);  // too soon
    SentBy(first);
    EXPECT_THAT(modes, ElementsAre(Pair(MotorMode::Power, MotorModeChangeSource::App)));
    EXPECT_EQ(brush.Settings().Get(Setting::MotorMode), 3);

    // Loses the write of the motor mode in both directions, so the brush stays in Power and
    // UltraSensitive must not be reported.
    spoil = [](Said& said, const std::string& text) {
        if (text.starts_with("1131")) said.IsLost = true;
    };
    SentBy(com.SetMotorMode(MotorMode::UltraSensitive));
    EXPECT_EQ(modes.back(), std::pair(MotorMode::Power, MotorModeChangeSource::App));
}

TEST_F(BleServiceComTest, LetsCommandsTakeTurns) {
    Sim::SimBrush& brush = Link(Sim::Model::Kestrel);
    int unanswered = 0;
    // Goes up with each frame of the phone and down with each answer. A write that finds it above
    // 0 has gone out before the last one was answered.
    spoil = [&unanswered](Said& said, const std::string&) {
        if (said.About == Said::Subject::Notification) --unanswered;
        if (said.About == Said::Subject::Write && !said.IsFromPeripheral) EXPECT_EQ(unanswered++, 0);
    };
    // Nine commands at once, none of them awaited. They go on although what they return is
    // dropped, because the service's own scope holds them.
    for (int i = 0; i < 3; ++i) {
        com.GetOfflineNotifications();
        com.GetOfflineTargetDuration();
        com.GetPressureCalibrationData();
    }
    loop.RunFor(10s);
    EXPECT_THAT(sent, ElementsAre("1027", "1017", "15", "1027", "1017", "15", "1027", "1017", "15"));
    EXPECT_EQ(com.GetMemory()[PersistentParameter::TargetSessionDuration].GetValue(),
              brush.Settings().Get(Setting::TargetSessionDuration));
    EXPECT_TRUE(com.GetMemory().PressureCalibrationData->IsValid);
}

TEST_F(BleServiceComTest, EndsInTimeWhateverTheRadioDoes) {
    Link(Sim::Model::Avocet);
    // Silence is waited out up to the limit. A cut answer fails the command at once, hence the
    // short 300 ms, whereas an answer about another parameter is passed over and the waiting goes
    // on.
    const struct {
        const char* What;
        std::function<void(Said&)> Spoil;
        Engine::Duration Limit;
    } cases[] = {
        {"nobody hears the phone", [](Said& said) { said.IsLost = !said.IsFromPeripheral; }, 3s},
        {"no answer comes", [](Said& said) { said.IsLost = said.About == Said::Subject::Notification; }, 3200ms},
        {"the answer is cut",
         [](Said& said) {
             if (said.About == Said::Subject::Notification) said.Value.resize(5);
         },
         300ms},
        {"another command is answered",
         [](Said& said) {
             // The second byte is the parameter's id, so 27 becomes 01.
             if (said.About == Said::Subject::Notification) said.Value[1] = 1;
         },
         3200ms},
    };
    for (const auto& [what, ruin, limit] : cases) {
        SCOPED_TRACE(what);
        spoil = [&ruin](Said& said, const std::string&) { ruin(said); };
        const Engine::SteadyTime start = loop.Now();
        SentBy(com.GetOfflineNotifications());
        // Measured on the simulated loop's clock, not in real time.
        EXPECT_LE(loop.Now() - start, limit);
        // -1 stands for a value that is not known; a failed read must not leave anything else.
        EXPECT_EQ(com.GetMemory()[PersistentParameter::OfflineNotifications].GetValue(), -1);
        loop.RunFor(10s);
    }
}

TEST_F(BleServiceComTest, NeverClaimsWhatTheBrushDidNotDo) {
    Sim::SimBrush& brush = Link(Sim::Model::Avocet);
    brush.Memory().Replace(Engine::Bytes(Sim::DataMemory::Size));
    central.SetWeather({.Lost = 0.1f, .Late = 0.1f, .Doubled = 0.1f, .Cut = 0.1f, .Unconfirmed = 0.1f});
    int known = 0;
    for (int i = 0; i < 200; ++i) {
        // Goes through the modes 1, 2, 3, 4 and starts again.
        SentBy(com.SetMotorMode(static_cast<MotorMode>(1 + i % 4)));
        // None admits that the mode is unknown, which is allowed. Any other mode told must be the
        // one in the brush, also after a command that failed.
        if (modes.back().first == MotorMode::None) continue;
        EXPECT_EQ(static_cast<int>(modes.back().first), brush.Settings().Get(Setting::MotorMode));
        ++known;
    }
    // Without this, a service that always told None would pass.
    EXPECT_GT(known, 180);
    SentBy(Retrieve());
    EXPECT_EQ(com.GetOfflineSessionsStatus().State, OfflineSessionsState::Failed) << "no 1024 pages get through this";
}

TEST_F(BleServiceComTest, SendsNothingOnceItIsStopped) {
    Sim::SimBrush& brush = Link(Sim::Model::Gannet);
    brush.Memory().Replace(Engine::Bytes(Sim::DataMemory::Size));
    // A store that throws, since a retrieval stopped halfway must not hand over a part of the
    // sessions.
    const Pending<> retrieval = com.RetrieveOfflineSessions(
        [](std::vector<BrushingSession>) -> Engine::Task<bool> { throw std::logic_error("there is nothing to keep"); });
    EXPECT_TRUE(loop.RunUntil([this] { return com.GetOfflineSessionsStatus().Progress > 0.5f; }));
    // Started before the stop but not yet begun; the motor mode below is started after it. Both
    // have to end without a frame.
    com.SetVibrationPattern(200, 2, 0.5f, 1, 0);
    com.StopPendingTasks();
    com.SetMotorMode(MotorMode::Power);
    sent.clear();
    // One millisecond shows that the cancelled retrieval ends at once and does not wait for an
    // answer first.
    loop.RunFor(1ms);
    EXPECT_TRUE(retrieval.IsDone());
    loop.RunFor(10s);
    EXPECT_THAT(sent, IsEmpty());
    EXPECT_THAT(modes, IsEmpty());
    EXPECT_EQ(com.GetOfflineSessionsStatus().State, OfflineSessionsState::Failed);
    EXPECT_GT(com.GetOfflineSessionsStatus().Progress, 0.5f);

    com.AcceptCommands();
    // There is no 12 here: the threshold is written but not saved.
    EXPECT_THAT(SentBy(com.SetOfflineThreshold(8)), ElementsAre("102a", "112a08000000"));
}

TEST_F(BleServiceComTest, FindsWhatWasRecordedAndSetsAWrongFormatRight) {
    Sim::SimBrush& brush = Link(Sim::Model::Dunlin);
    const auto state = [this] { return com.GetOfflineSessionsStatus().State; };
    // With an empty memory the brush only gets its clock set, and the slow interval is held around
    // the whole check.
    EXPECT_THAT(SentBy(com.CheckOfflineSessionsAvailability()),
                ElementsAre(SlowInterval, "30", "3100", "21", StartsWith("1a"), DefaultInterval));
    EXPECT_EQ(state(), OfflineSessionsState::NotAvailable);

    brush.Memory().Replace(Engine::Bytes(Sim::DataMemory::Size));
    SentBy(com.CheckOfflineSessionsAvailability());
    EXPECT_EQ(state(), OfflineSessionsState::Available);

    // Without an answer to 21 the format is unknown, and the memory must not be emptied on a
    // guess.
    spoil = [](Said& said, const std::string& text) { said.IsLost = said.IsFromPeripheral && text.starts_with("21"); };
    SentBy(com.CheckOfflineSessionsAvailability());
    EXPECT_EQ(state(), OfflineSessionsState::Available);
    EXPECT_GT(brush.Memory().GetBytesWritten(), 0) << "a brush that does not say its format keeps its memory";

    spoil = {};
    brush.Settings().Set(Setting::OfflineMode, 5);
    // A wrong format costs the recorded sessions: 35 empties the memory and the clock is set
    // before 2006 changes the mode to 6 and 12 saves it.
    EXPECT_THAT(SentBy(com.CheckOfflineSessionsAvailability()),
                ElementsAre(SlowInterval, "30", "3100", "21", "35", StartsWith("1a"), "2006", "12", DefaultInterval));
    EXPECT_EQ(state(), OfflineSessionsState::NotAvailable);
    EXPECT_EQ(brush.Settings().Get(Setting::OfflineMode), 6);
    EXPECT_TRUE(brush.Settings().IsSaved());
    EXPECT_THAT(brush.GetComplaints(), IsEmpty());
}

TEST_F(BleServiceComTest, FailsARetrievalRatherThanLoseWhatWasNotRead) {
    Sim::SimBrush& brush = Link(Sim::Model::Gannet);
    brush.Memory().Replace(Engine::Bytes(Sim::DataMemory::Size));
    // Each pass loses the answer to another step of the retrieval.
    for (const std::string lost : {"21", "3100", "32100010", "1b"}) {
        spoil = [&lost](Said& said, const std::string& text) {
            said.IsLost = said.About == Said::Subject::Notification && text.starts_with(lost);
        };
        // The default interval is restored after a failure too, and as the last frame, so nothing
        // empties the memory after it.
        EXPECT_EQ(SentBy(Retrieve()).back(), DefaultInterval);
        EXPECT_EQ(com.GetOfflineSessionsStatus().State, OfflineSessionsState::Failed) << lost;
    }
    EXPECT_GT(brush.Memory().GetBytesWritten(), 0);
}

TEST_F(BleServiceComTest, SpeaksTheProtocol) {
    Sim::SimBrush& brush = Link(Sim::Model::Avocet);
    Core::MagnetometerCalibrationData calibration({0, 0, 0.5f}, {1, 1, 1}, "00000002");
    // The cases share one brush and build on each other: a value sent twice is only read the
    // second time. Shares are cut to whole percents and kept within 0 to 100: 0.999 becomes 63 =
    // 99, 1.7 becomes 64 = 100 and -0.2 becomes 0. Colours go up to 255, so 0.5 is 7f = 127.
    // Lengths have the low byte first: 2300 = 0x08fc is fc08. Before airplane mode the timeout
    // drops to c800 = 200, or 2 s.
    const struct {
        std::function<Pending<>()> Command;
        std::vector<std::string> Sent;
    } cases[] = {
        {[&] { return com.SetLedsPattern(2300, 1, 0.999f, {1, 0.5f, 0}, {}); }, {"40fc08010063ff7f00000000"}},
        {[&] { return com.SetVibrationPattern(200, 2, 0.5f, 0.93f, 0.05f); }, {"41c8000200325d0500"}},
        {[&] { return com.SetVibrationPattern(200, 2, 1.7f, 1, -0.2f); }, {"41c800020064640000"}},
        {[&] { return com.SetSectorLedsIntensity(1, 2, 3, 255); }, {"42010203ff"}},
        {[&] { return com.SetOfflineTargetDuration(180); }, {"1017", "1117b4000000"}},
        {[&] { return com.SetOfflineTargetDuration(180); }, {"1017"}},
        {[&] { return com.SendMagnetometerCalibration({}); }, {}},
        {[&] { return com.SendMagnetometerCalibration(calibration); },
         {"1703",
          "16030002000000"
          "0000000000000000"
          "0000003f"
          "0000803f0000803f0000803f",
          "12"}},
        {[&] { return com.SendMagnetometerCalibration(calibration); }, {"1703"}},
        {[&] { return com.ActivateAirplaneMode(); }, {"a018002800c800", "aa"}},
    };
    for (const auto& [command, expected] : cases) EXPECT_THAT(SentBy(command()), ElementsAreArray(expected));
    EXPECT_THAT(brush.GetComplaints(), IsEmpty());

    // A second brush on the same service, as the first was sent to sleep by the last case.
    Sim::SimBrush& old = Link(Sim::Model::Plover);
    EXPECT_THAT(SentBy(com.StartBootloader()), ElementsAre("a018002800c800", std::string(40, '0')));
    loop.RunFor(5s);
    EXPECT_TRUE(old.IsInBootloader());
}

}  // namespace
}  // namespace Molarix::Mobile::SDK
