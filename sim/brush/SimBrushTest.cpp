/*
 * Checks what brushes feel and say from the phone's side: the hand, button or charger does
 * something, virtual time passes, and the status packets received meanwhile are compared. Connect
 * has to come before Watch, as it makes the subscription that brings the packets. The seed is
 * fixed, so the figures repeat.
 */
#include "sim/brush/SimBrush.h"

#include <gmock/gmock.h>

#include "sim/brush/Phone.h"
#include "sim/brush/Uuids.h"

namespace Sim {
namespace {

using testing::AllOf;
using testing::Each;
using testing::Ge;
using testing::Le;

class SimBrushTest : public testing::Test {
protected:
    // Declared first, because the adapter draws from the current loop while it is built.
    Engine::Loop loop{{.VirtualTime = true, .Seed = 1}};
    SimCentral central;
    Phone phone{central};

    // What one byte of the status packets says while the hand does what it was told.
    std::vector<int> Watch(SimBrush& brush, int byte, bool isSigned = false) {
        // Older packets are dropped, then time runs until the hand has nothing left to do. Its
        // orders must thus be given before the call.
        phone.TakeNotifications();
        phone.Wait(brush.Hand().TimeLeft());
        std::vector<int> values;
        for (const Bytes& packet : phone.TakeNotifications()) {
            values.push_back(isSigned ? static_cast<std::int8_t>(packet.at(byte)) : packet.at(byte));
        }
        // The first packets were on their way before the hand began.
        values.erase(values.begin(), values.begin() + 3);
        return values;
    }
    SimBrush& Connect(BrushOptions options) {
        SimBrush& brush = central.AddBrush(std::move(options));
        phone.Connect(brush);
        phone.Subscribe(Uuid::Status);
        return brush;
    }
};

TEST_F(SimBrushTest, SaysWhoItIs) {
    SimBrush& brush = Connect({.Model = Model::Plover, .SerialNumber = "P7"});
    EXPECT_EQ(phone.Read(Uuid::ModelNumber), "MolarixAdult");
    EXPECT_EQ(phone.Read(Uuid::SerialNumber), "P7");
    EXPECT_EQ(phone.Read(Uuid::SoftwareRevision), "A.6.12");
    EXPECT_EQ(phone.Read(Uuid::FirmwareRevision), brush.GetFirmwareVersion());
}

TEST_F(SimBrushTest, FeelsTheHand) {
    SimBrush& brush = Connect({.Model = Model::Kestrel});
    brush.Hand().Brush(Direction::Up, 5s);
    // Read as signed: -60 would otherwise appear as 196.
    EXPECT_THAT(Watch(brush, 0, true), Each(Le(-60)));
    brush.Hand().Brush(Direction::Left, 5s);
    EXPECT_THAT(Watch(brush, 1, true), Each(Ge(60)));
    brush.Hand().Brush(Direction::Right, 5s, {.Speed = Speed::Fast});
    EXPECT_THAT(Watch(brush, 5), Each(25));
    brush.Hand().Pause(5s);
    EXPECT_THAT(Watch(brush, 5), Each(0));
}

TEST_F(SimBrushTest, FeelsPressureInTheMotor) {
    SimBrush& kids = Connect({.Model = Model::Kestrel});
    kids.Hand().SwitchOn().Brush(Direction::Up, 2s);
    const int gentle = Watch(kids, 9).back();
    kids.Hand().Brush(Direction::Up, 2s, {.Newtons = Stroke::TooHard});
    // Both watches end in the same stroke and differ in its force alone.
    EXPECT_GT(Watch(kids, 9).back(), gentle + 20);
    kids.Hand().SwitchOff().Pause(1s);
    EXPECT_EQ(Watch(kids, 9).back(), 0);
}

TEST_F(SimBrushTest, HasAMotorOnlyWhereThereIsOne) {
    const auto running = [this](SimBrush& brush) {
        brush.PressButton();
        phone.Wait(500ms);
        // Bit 4 of byte 8 is set while the motor runs.
        return phone.Notifications.back().at(8) >> 4 & 1;
    };
    EXPECT_EQ(running(Connect({.Model = Model::Gannet})), 0);
    // The first brush has to go, so that the last notification is the next one's.
    central.DisconnectAll();
    phone.Wait(1s);
    SimBrush& shrike = Connect({.Model = Model::Shrike});
    EXPECT_EQ(running(shrike), 1);
    shrike.PutOnCharger();
    // The charger has stopped the motor, so this press asks for a start and is refused.
    EXPECT_EQ(running(shrike), 0);
    EXPECT_EQ(phone.Notifications.back().at(8) & 0x0f, 8);
    shrike.TakeFromCharger();
    EXPECT_EQ(running(shrike), 1);
}

TEST_F(SimBrushTest, SpeaksOldDialects) {
    SimBrush& egret = Connect({.Model = Model::Egret, .Firmware = "1.1", .Charge = 1});
    egret.Hand().Pause(10s);
    const std::vector<int> voltages = Watch(egret, 7);
    // Ten seconds hold 200 packets, and this firmware sends each twice; Watch cuts off three.
    EXPECT_NEAR(voltages.size(), 400, 5);
    EXPECT_THAT(voltages, Each(144));
}

}  // namespace
}  // namespace Sim
