#include "sdk/core/device/DeviceConfiguration.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "sdk/core/device/Revision.h"

namespace Molarix::Mobile::SDK::Core {
namespace {

TEST(DeviceConfiguration, IsOneForEveryBrushOfAModel) {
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

TEST(Revision, DecidesTheOldestFirmwareThatABrushAccepts) {
    using enum AccelerometerType;
    const struct {
        const char* hardware;
        const char* firmware;
        AccelerometerType accelerometer;
        const char* revision;
        std::optional<Engine::Version> minimum;
    } cases[] = {
        {"MXA", "1.1.40", KX003, "Original", Engine::Version(1, 1, 35)},
        {"MXA", "1.2.0", KX003, "ZendaRebranded", Engine::Version(1, 2, 5)},
        {"MXA", "1.2.0", KXTJ3, "Kxtj", std::nullopt},
        {"MXV.7.1", "1.1.0", LIS2DS12, "RoRadod", Engine::Version(1, 1, 50)},
        {"MXV.6.1", "1.1.0", LIS2DS12, "Original", Engine::Version(1, 1, 38)},
        {"MXV.7", "1.1.0", Unknown, "Original", Engine::Version(1, 1, 38)},
        {"MXV.7.1.2", "1.1.0", Unknown, "Original", Engine::Version(1, 1, 38)},
        {"MXV.7.1", "1.1.0", KXTJ3, "Kxtj", std::nullopt},
        {"MXVF.7.1", "1.1.0", Unavailable, "undefined", std::nullopt},
        {"MXH1", "1.1.0", Unavailable, "undefined", std::nullopt},
    };
    for (const auto& [hardware, firmware, accelerometer, revision, minimum] : cases) {
        const DeviceInfo info("A1", hardware, "", firmware);
        EXPECT_EQ(GetRevisionString(info.DeviceModel, CalculateRevision(info, accelerometer)), revision) << hardware;
        EXPECT_EQ(GetMinimumRequiredFirmwareVersion(info, accelerometer), minimum) << hardware;
    }
    for (const char* hardware : {"MXA", "MXV"}) {
        EXPECT_THROW(GetMinimumRequiredFirmwareVersion(DeviceInfo("A1", hardware, "", "1.2"), Unavailable),
                     std::logic_error);
    }
}

}  // namespace
}  // namespace Molarix::Mobile::SDK::Core
