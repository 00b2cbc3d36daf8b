#include "sdk/core/device/DeviceConfiguration.h"

#include <gtest/gtest.h>

namespace Molarix::Mobile::SDK::Core {
namespace {

TEST(DeviceConfiguration, IsFoundByTheModelOfTheHardware) {
    DeviceConfigurationProvider provider;
    DeviceConfiguration* avocet = provider.GetConfiguration(DeviceInfo("A1", "MXA2", "", ""));
    ASSERT_NE(avocet, nullptr);
    EXPECT_EQ(avocet->DeviceModel, DeviceModel::Avocet);
    EXPECT_EQ(provider.GetConfiguration(DeviceInfo("A2", "rev1.1", "", "")), avocet);
    EXPECT_EQ(provider.GetConfiguration(DeviceInfo("A3", "toaster", "", "")), nullptr);
}

TEST(DeviceConfiguration, StartsInTheFactoryModeAndFollowsTheModeInForce) {
    DeviceConfiguration shrike(DeviceModel::Shrike);
    EXPECT_EQ(shrike.Peripherals.Motor.TargetMotorMode, MotorMode::Power);
    EXPECT_EQ(shrike.Peripherals.Motor.TargetPowerLevel, 100);
    EXPECT_EQ(shrike.Peripherals.Speed.TargetSlowLimit, 134);

    DeviceConfiguration dunlin(DeviceModel::Dunlin);
    EXPECT_EQ(dunlin.Peripherals.Motor.TargetPowerLevel, 35);
    dunlin.SetMotorMode(MotorMode::Sensitive);
    EXPECT_EQ(dunlin.Peripherals.Motor.TargetPowerLevel, 90);

    DeviceConfiguration plover(DeviceModel::Plover);
    const auto expect = [&plover](MotorMode mode, int power, int noneLimit, int slowLimit) {
        plover.SetMotorMode(mode);
        EXPECT_EQ(plover.Peripherals.Motor.TargetMotorMode, mode);
        EXPECT_EQ(plover.Peripherals.Motor.TargetPowerLevel, power);
        EXPECT_EQ(plover.Peripherals.Speed.TargetNoneLimit, noneLimit);
        EXPECT_EQ(plover.Peripherals.Speed.TargetSlowLimit, slowLimit);
    };
    expect(MotorMode::Massage, 41, 16, 18);
    expect(MotorMode::Power, 60, 34, 37);
    expect(MotorMode::None, 60, 34, 37);
    expect(MotorMode::UltraSensitive, 25, 16, 18);
}

}  // namespace
}  // namespace Molarix::Mobile::SDK::Core
