/*
 * Checks the controller from the outside against simulated brushes, with time moved on by running
 * the loop. The tests send commands by handle, let the loop run, and compare what the controller
 * reports with what the simulated brush holds.
 */
#include "sdk/brush/DeviceTest.h"

namespace Molarix::Mobile::SDK {
namespace {

using Core::ConnectionState;
using Core::DeviceHandle;
using Core::MotorMode;

TEST_F(DeviceTest, KnowsWhatTheFirmwareOfAModelDoes) {
    const struct {
        Sim::Model Model;
        std::string Firmware;
        bool ChangesModeWithButton;
    } cases[] = {
        {Sim::Model::Egret, "1.1", false},  // has the battery's byte elsewhere
        {Sim::Model::Egret, "1.2.0", false},
        {Sim::Model::Avocet, "1.1.99", false},
        {Sim::Model::Avocet, "1.2.0", true},
    };
    for (const auto& [model, firmware, changesMode] : cases) {
        SCOPED_TRACE(firmware);
        central.AddBrush({.Model = model, .Firmware = firmware, .Charge = 1});
        const DeviceHandle handle = Connect();
        loop.RunFor(10s);
        EXPECT_EQ(devices.GetStatus(handle).BatteryLevel, Core::BatteryLevel::High);
        EXPECT_EQ(devices.IsFeatureAvailable(handle, Core::DeviceFeatures::ModeChangeWithButton), changesMode);
    }
}

TEST_F(DeviceTest, ShowsTheModeOfTheMotorHoweverQuicklyItIsTapped) {
    Sim::SimBrush& brush = central.AddBrush({.Model = Sim::Model::Avocet});
    const DeviceHandle handle = Connect();
    const MotorMode first = devices.GetMotorMode(handle);
    // The second tap comes 50 ms after the first and must be dropped, not queued, so Power wins
    // both times. Going back to the starting mode is a case of its own, because SetMotorMode
    // returns early when the motor already reports the wanted mode.
    for (const MotorMode second : {MotorMode::Massage, first}) {
        devices.SetMotorMode(handle, MotorMode::Power);
        loop.RunFor(50ms);
        devices.SetMotorMode(handle, second);
        loop.RunFor(5s);
        EXPECT_EQ(devices.GetMotorMode(handle), MotorMode::Power);
        EXPECT_EQ(brush.Settings().Get(Sim::Setting::MotorMode), static_cast<int>(MotorMode::Power));
        devices.SetMotorMode(handle, first);
        loop.RunFor(5s);
    }
}

TEST_F(DeviceTest, AChosenModeOutlivesARestartOfTheBrush) {
    for (const Sim::Model model : {Sim::Model::Kestrel, Sim::Model::Dunlin, Sim::Model::Avocet}) {
        SCOPED_TRACE(Engine::EnumName(model));
        Sim::SimBrush& brush = central.AddBrush({.Model = model});
        const DeviceHandle handle = Connect();
        devices.SetMotorMode(handle, MotorMode::Power);
        loop.RunFor(2s);
        brush.Restart();
        // Discover ignores a device past Disconnected, so the loss of the link must be seen before
        // the search starts. The same handle is used again.
        ASSERT_TRUE(WaitFor(handle, ConnectionState::Disconnected));
        loop.RunFor(2s);
        devices.Discover(handle);
        ASSERT_TRUE(WaitFor(handle, ConnectionState::Ready));
        EXPECT_EQ(devices.GetMotorMode(handle), MotorMode::Power);
        EXPECT_TRUE(brush.GetComplaints().empty());
    }
}

}  // namespace
}  // namespace Molarix::Mobile::SDK
