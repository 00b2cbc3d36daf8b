/*
 * Tests the command channel from the outside: a simulated phone writes requests in hex to a
 * simulated brush, and the tests look at the notifications, at the phone's news and at the state
 * of the brush. Connect has to come before Tell, because it chooses the characteristic that Tell
 * writes to and subscribes to its answers. The tests cover plain answers, refusals, the time in
 * which the brush is deaf, the sending of the memory and what outlives a restart.
 */
#include "sim/brush/CommandChannel.h"

#include <gmock/gmock.h>

#include "sim/brush/Phone.h"
#include "sim/brush/Uuids.h"

namespace Sim {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

class CommandChannelTest : public testing::Test {
protected:
    // Comes first because members are destroyed in reverse order, so the loop outlives the central
    // and the phone. Its time is virtual, which keeps waits of ten seconds cheap.
    Engine::Loop loop{{.VirtualTime = true, .Seed = 1}};
    SimCentral central;
    Phone phone{central};

    // May be called again within a test: the brush from before is disconnected first, and command
    // then follows the new model, as early ones use another UUID.
    SimBrush& Connect(Model model) {
        central.DisconnectAll();
        phone.Wait(100ms);
        SimBrush& brush = central.AddBrush({.Model = model});
        phone.Connect(brush);
        command = brush.Model().IsEarly() ? Uuid::EarlyCommand : Uuid::Command;
        phone.Subscribe(command);
        return brush;
    }
    std::vector<std::string> Tell(std::string_view request) { return phone.Tell(command, request); }

    std::string command;
};

TEST_F(CommandChannelTest, Answers) {
    SimBrush& brush = Connect(Model::Kestrel);
    // Numbers are little-endian: 103102000000 is opcode 10, setting 31 and the value 2 in four
    // bytes. The second byte of 3100 only brings the request to its length.
    const struct {
        std::string_view request;
        std::string_view answer;
    } cases[] = {
        {"1031", "103102000000"},  // motor mode: sensitive
        {"15", "152d55a3a3"},      // currents and voltages of its calibration
        {"1b", "1b0000000000"},    // not a second since the start, and not set
        {"21", "2105"},            // offline mode
        {"3100", "310000000000"},  // an empty memory
        {"34", "3400000000"},      // never restarted
    };
    for (const auto& [request, answer] : cases) EXPECT_THAT(Tell(request), ElementsAre(answer)) << request;
    EXPECT_THAT(brush.GetComplaints(), IsEmpty());
}

TEST_F(CommandChannelTest, MayAnswerBeforeThePhoneKnowsThatItAsked) {
    phone.Connect(central.AddBrush({.Model = Model::Kestrel, .AnswersAtOnce = true}));
    phone.Subscribe(Uuid::EarlyCommand);
    // Drops the news of connecting and subscribing, so that what follows can only come from the
    // write.
    phone.TakeNews();
    phone.Write(Uuid::EarlyCommand, Bytes{0x21});
    loop.RunUntil([this] { return !phone.Notifications.empty(); });
    EXPECT_THAT(phone.News, IsEmpty());
    phone.Wait(100ms);
    EXPECT_THAT(phone.News, ElementsAre("written"));
}

TEST_F(CommandChannelTest, KeepsOnlyWhatIsSavedWhenItRestarts) {
    SimBrush& brush = Connect(Model::Curlew);
    // Sets 0x17 to 0xb4, which is 180, and the next line the offline mode to 7. Both are saved by
    // 12; the 100 written to 0x2e afterwards is not, so the restart brings back 93.
    EXPECT_THAT(Tell("1117b4000000"), IsEmpty());
    EXPECT_THAT(Tell("2007"), IsEmpty());
    Tell("12");
    EXPECT_TRUE(brush.Settings().IsSaved());
    Tell("112e64000000");
    EXPECT_FALSE(brush.Settings().IsSaved());
    EXPECT_THAT(Tell("102e"), ElementsAre("102e64000000"));
    brush.Restart();
    phone.Wait(2s);
    EXPECT_EQ(brush.Settings().Get(Setting::TargetSessionDuration), 180);
    EXPECT_EQ(brush.Settings().Get(Setting::OfflineMode), 7);
    EXPECT_EQ(brush.Settings().Get(Setting::DefaultMotorPower), 93);
    // The restart ended the connection, so the phone must connect and subscribe again before it
    // can hear an answer.
    phone.Connect(brush);
    phone.Subscribe(command);
    EXPECT_THAT(Tell("34"), ElementsAre("3401000000"));
}

TEST_F(CommandChannelTest, RefusesWhatNoBrushDoes) {
    SimBrush& brush = Connect(Model::Curlew);
    const struct {
        std::string_view request;
        std::string_view complaint;
    } cases[] = {
        {"99", "unknown: 99"},
        {"0000000000000000000000000000000000000000", "unknown: 0000000000000000000000000000000000000000"},
        {"42ffffffff", "unknown: 42ffffffff"},
        {"1035", "no such setting: 1035"},
        {"112e2c010000", "no such setting: 112e2c010000"},
        {"2004", "no such mode: 2004"},
        {"321000f83f", "outside of the memory: 321000f83f"},
        {"a00c000a009001", "impossible interval: a00c000a009001"},
    };
    // Each case expects exactly one piece of news, so the older ones must go first.
    phone.TakeNews();
    for (const auto& [request, complaint] : cases) {
        EXPECT_THAT(Tell(request), IsEmpty());
        // A refusal is no error on the air: the phone sees its write succeed, and only the brush
        // keeps a complaint.
        EXPECT_THAT(phone.TakeNews(), ElementsAre("written"));
        EXPECT_EQ(brush.GetComplaints().back(), complaint);
    }
    // Too short for its opcode, which fails the write itself, unlike the cases above.
    EXPECT_THAT(Tell("10"), IsEmpty());
    EXPECT_THAT(phone.TakeNews(), ElementsAre("error: Failed to write characteristic: " + command));
    EXPECT_EQ(brush.GetComplaints().back(), "nonsense: 10");
}

TEST_F(CommandChannelTest, IsDeafWhileItWritesItsFlash) {
    const auto tellTwice = [this](std::string_view first) {
        // Does not wait after the first request, so that the second arrives while the brush is
        // still busy.
        phone.Write(command, *Engine::FromHex(first));
        return Tell("34");
    };
    Connect(Model::Avocet);
    EXPECT_THAT(tellTwice("12"), IsEmpty());
    EXPECT_THAT(tellTwice("35"), IsEmpty());
    phone.Wait(1s);
    EXPECT_THAT(Tell("34"), SizeIs(1));
    Connect(Model::Plover);
    // Saving takes an early model no time, so it hears the second request. Clearing would not show
    // this, as it takes 800 ms on every model.
    EXPECT_THAT(tellTwice("12"), SizeIs(1));
}

TEST_F(CommandChannelTest, SendsItsMemoryInPieces) {
    SimBrush& brush = Connect(Model::Kestrel);
    Bytes content(DataMemory::Size);
    // Gives neighbouring pieces different bytes, so one that is lost or sent twice would show.
    for (std::size_t i = 0; i < content.size(); ++i) content[i] = static_cast<Byte>(i * i >> 4);
    brush.Memory().Replace(content);
    // Replace counts as two full rounds: 0x4000 bytes written, and overflowed.
    EXPECT_THAT(Tell("3100"), ElementsAre("310000400100"));

    phone.Tell(command, "3200400000", 10s);
    // Asked for a second time, the memory has to come from its first byte again, in 1024 pieces.
    phone.Write(command, *Engine::FromHex("3200400000"));
    phone.Wait(10s);
    Bytes received;
    for (const Bytes& piece : phone.TakeNotifications()) {
        // Four bytes of head and 16 of content; it must hold before the head is read below.
        ASSERT_THAT(piece, SizeIs(20));
        // The piece names its own place, which must be just where the last one ended. This finds
        // gaps and a wrong order.
        EXPECT_EQ(received.size(), std::size_t(piece[2] | piece[3] << 8));
        // The second byte tells how many bytes count; the zeros after them are only filling.
        received.insert(received.end(), piece.begin() + 4, piece.begin() + 4 + piece[1]);
    }
    EXPECT_EQ(received, content);
    // Ten bytes from 8 on: the head gives the length 0a and then the place 0800.
    EXPECT_THAT(Tell("320a000800"), ElementsAre(testing::StartsWith("320a0800")));
    EXPECT_THAT(Tell("3200000000"), IsEmpty());
}

TEST_F(CommandChannelTest, KeepsCalibrationsWithTheirVersion) {
    Connect(Model::Gannet);
    // Four bytes of version and 48 digits, which are 24 bytes, make the 28 of a calibration.
    const std::string calibration = "0a000000" + std::string(48, '0');
    EXPECT_THAT(Tell("1703"), ElementsAre("1700000000"));
    EXPECT_THAT(Tell("160300" + calibration), ElementsAre("1601"));
    EXPECT_THAT(Tell("1703"), ElementsAre("170a000000"));
    EXPECT_THAT(Tell("160301" + calibration), ElementsAre("1600"));
}

TEST_F(CommandChannelTest, ShowsWhatItWasAskedTo) {
    SimBrush& brush = Connect(Model::Avocet);
    // fc08 is 0x08fc, a period of 2300 ms; 0100 is the count, 64 a duty of 100 percent, and ff1900
    // the colour while it is on.
    Tell("40fc08010064ff1900000000");
    Tell("41c8000200325d0500");
    Tell("42ff00ff00");
    EXPECT_THAT(brush.GetShown().Lights, ElementsAre(Shown::Light{2300, 1, 100, {255, 25, 0}, {0, 0, 0}}));
    EXPECT_THAT(brush.GetShown().Vibrations, ElementsAre(Shown::Vibration{200, 2, 50, 93, 5}));
    EXPECT_THAT(brush.GetShown().SectorLights, ElementsAre(255, 0, 255, 0));
}

TEST_F(CommandChannelTest, SleepsOnTheWayUntilItIsCharged) {
    SimBrush& brush = Connect(Model::Ibis);
    Tell("aa");
    // The brush does not leave at once, so the test gives it time before it looks.
    phone.Wait(2s);
    EXPECT_FALSE(brush.IsConnected());
    EXPECT_FALSE(brush.Announce());
    brush.PutOnCharger();
    phone.Wait(2s);
    EXPECT_TRUE(brush.Announce());
}

}  // namespace
}  // namespace Sim
