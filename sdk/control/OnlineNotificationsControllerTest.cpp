/*
 * Drives the controller through simulated brushes: a hand strokes, the loop runs, and the test
 * reads from GetShown what the brush did. The fixture's Connect adds a brush and starts an online
 * session on it; Brush then moves the hand and the clock by the same span. No SessionController
 * takes part, so the sector test has to feed the packets to the session itself.
 */
#include "sdk/control/OnlineNotificationsController.h"

#include "sdk/brush/DeviceTest.h"

namespace Molarix::Mobile::SDK {
namespace {

using Core::MotorMode;
using Engine::Bytes;
using Sim::Model;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

using Light = Sim::Shown::Light;
using Vibration = Sim::Shown::Vibration;

constexpr Sim::Stroke TooFast{.Speed = Sim::Speed::VeryFast};

class OnlineNotificationsTest : public DeviceTest {
protected:
    Device& Connect(Model model) {
        brush = &central.AddBrush({.Model = model});
        Device& device = *devices.Find(DeviceTest::Connect());
        device.OnlineSessions.StartOnlineSession();
        return device;
    }
    void Brush(Engine::Duration time, Sim::Stroke stroke = {}, Sim::Direction direction = Sim::Direction::Up) {
        brush->Hand().SwitchOn().Brush(direction, time, stroke);
        loop.RunFor(time);
    }

    // Made before a test connects a brush, so it hears of the registration and can subscribe.
    OnlineNotificationsController notifications{devices};
    Sim::SimBrush* brush = nullptr;
};

TEST_F(OnlineNotificationsTest, EachModelAnswersInItsWay) {
    const auto vibration = [](int power) { return std::vector{Vibration{200, 2, 50, power, 5}}; };
    // 0.1 and 0.7 of 255 are 25.5 and 178.5, cut to the 25 and 178 in the cases below.
    const auto light = [](Engine::Byte green) { return std::vector{Light{2300, 1, 100, {255, green, 0}, {0, 0, 0}}}; };
    const struct {
        Sim::Model Model;
        MotorMode Mode;
        std::vector<Vibration> Vibrations;
        std::vector<Light> Lights;
    } cases[] = {
        {Model::Kestrel, MotorMode::Power, vibration(100), {}},
        {Model::Kestrel, MotorMode::Sensitive, vibration(97), {}},
        {Model::Dunlin, MotorMode::Massage, vibration(100), {}},
        {Model::Plover, MotorMode::Power, {}, light(25)},
        {Model::Avocet, MotorMode::Power, {}, light(178)},
        {Model::Gannet, MotorMode::None, {}, {}},
    };
    for (const auto& [model, mode, vibrations, lights] : cases) {
        SCOPED_TRACE(Engine::EnumName(model));
        Device& device = Connect(model);
        device.Peripherals.Motor.MotorModeChangedByButton.Raise(mode);
        // Shorter than the pause of 2.5 s, so no second pattern is due.
        Brush(2s, TooFast);
        EXPECT_EQ(brush->GetShown().Vibrations, vibrations);
        EXPECT_EQ(brush->GetShown().Lights, lights);
        devices.ReleaseHandle(device.Handle);
        // Otherwise the next turn could find this brush instead of the new one.
        brush->Rssi = Sim::Peripheral::OutOfReach;
    }
}

TEST_F(OnlineNotificationsTest, OnlyAsOftenAndAsLongAsItHelps) {
    Device& device = Connect(Model::Kestrel);
    const std::vector<Vibration>& felt = brush->GetShown().Vibrations;
    Brush(10s);
    EXPECT_THAT(felt, IsEmpty());
    // Patterns come at about 0, 2.5 and 5 s; a fourth would be due at 7.5 s.
    Brush(7s, TooFast);
    EXPECT_THAT(felt, SizeIs(3)) << "every 2.5 s";
    device.OnlineSessions.PauseOnlineSession();
    Brush(10s, TooFast);
    EXPECT_THAT(felt, SizeIs(3));
}

TEST_F(OnlineNotificationsTest, PressureCountsUnlessItIsMuted) {
    Device& device = Connect(Model::Kestrel);
    const std::vector<Vibration>& felt = brush->GetShown().Vibrations;
    device.Peripherals.Pressure.SetCalibrationData(*device.Com.GetMemory().PressureCalibrationData);
    device.Peripherals.Pressure.Mute();
    // The status says High all the same: the controller is what heeds the muting. As nothing is
    // sent, the pause does not begin either, and the first second after Unmute already brings a
    // vibration.
    Brush(5s, {.Newtons = Sim::Stroke::TooHard});
    EXPECT_EQ(device.GetStatus().BrushingPressure, Core::BrushingPressure::High);
    EXPECT_THAT(felt, IsEmpty());
    device.Peripherals.Pressure.Unmute();
    Brush(1s, {.Newtons = Sim::Stroke::TooHard});
    EXPECT_THAT(felt, SizeIs(1));
}

TEST_F(OnlineNotificationsTest, SectorsLightUpWhenTheyHaveHadTheirShare) {
    Device& device = Connect(Model::Shrike);
    OnlineSession* session = device.OnlineSessions.GetLastOnlineSession();
    session->SetTargetDuration(120);
    // The variable session is captured by reference, so packets go to whichever session it points
    // at, also after expectDarkAtNextStart has replaced it.
    device.StatusUpdated.Add(this, [&](auto&, const auto& status) { session->Update(status); });
    const Bytes& lit = brush->GetShown().SectorLights;  // left, bottom, top, right
    // A quarter of 120 s less 2 s is 28 s: still dark after 27 s, lit after 29 s.
    Brush(27s);
    EXPECT_THAT(lit, ElementsAre(0, 0, 0, 0));
    Brush(2s);
    EXPECT_THAT(lit, ElementsAre(0, 0, 255, 0));
    Brush(30s, {}, Sim::Direction::Left);
    EXPECT_THAT(lit, ElementsAre(255, 0, 255, 0));

    const auto expectDarkAtNextStart = [&] {
        device.OnlineSessions.FinishOnlineSession();
        device.OnlineSessions.StartOnlineSession();
        session = device.OnlineSessions.GetLastOnlineSession();
        session->SetTargetDuration(120);
        Brush(1s);
        EXPECT_THAT(lit, ElementsAre(0, 0, 0, 0));
    };
    expectDarkAtNextStart();

    devices.Disconnect(device.Handle);
    loop.RunFor(3s);
    Device& other = *devices.Find(DeviceTest::Connect());  // of another phone, where a side is done at once
    other.OnlineSessions.StartOnlineSession();
    Brush(1s);
    ASSERT_THAT(lit, ElementsAre(255, 255, 255, 255));
    devices.ReleaseHandle(other.Handle);
    loop.RunFor(3s);
    devices.Discover(device.Handle);
    ASSERT_TRUE(WaitFor(device.Handle, Core::ConnectionState::Ready));
    // This device last sent all dark, and the other one has lit the brush since. Dark goes out
    // again only because the new session forgets what was sent.
    expectDarkAtNextStart();
}

}  // namespace
}  // namespace Molarix::Mobile::SDK
