#include "sdk/command/MotorModeParameters.h"

#include <gmock/gmock.h>

namespace Molarix::Mobile::SDK {

void PrintTo(const ParameterValue& parameter, std::ostream* stream) {
    *stream << Engine::EnumName(parameter.Id) << " = " << parameter.Value;
}

namespace {

using enum PersistentParameter;
using Core::DeviceModel;
using testing::ElementsAreArray;

TEST(MotorModeParameters, AreThoseOfTheModel) {
    constexpr auto Mode = PersistentParameter::MotorMode;
    const struct {
        DeviceModel Model;
        Core::MotorMode Mode;
        std::vector<ParameterValue> Expected;
    } cases[] = {
        {DeviceModel::Kestrel,
         Core::MotorMode::Sensitive,
         {{Mode, 2}, {DefaultMotorPower, 93}, {ClusteringThreshold, 10}, {PressureSensorThreshold, 65}}},
        {DeviceModel::Kestrel,
         Core::MotorMode::UltraSensitive,
         {{Mode, 4},
          {DefaultMotorPower, 25},
          {ClusteringThreshold, 10},
          {PressureSensorThreshold, 30},
          {MotorModulationType, 0},
          {MotorModulationScaling, 7268},
          {OverActivityThreshold, 16}}},
        {DeviceModel::Avocet,
         Core::MotorMode::Power,
         {{Mode, 3},
          {DefaultMotorPower, 60},
          {ClusteringThreshold, 5},
          {PressureSensorThreshold, 31},
          {MotorModulationType, 0},
          {MotorModulationScaling, 7268},
          {OverActivityThreshold, 18},
          {LeftRightPressureFactor, 0x3F666666}}},
        {DeviceModel::Shrike,
         Core::MotorMode::Massage,
         {{Mode, 1},
          {DefaultMotorPower, 80},
          {ClusteringThreshold, 70},
          {PressureSensorThreshold, 80},
          {MotorModulationType, 6660},
          {MotorModulationScaling, 10340}}},
        // A model without that mode keeps the one it is in, and is only told how to modulate.
        {DeviceModel::Curlew, Core::MotorMode::Massage, {{MotorModulationType, 6660}, {MotorModulationScaling, 10340}}},
        {DeviceModel::Avocet, Core::MotorMode::None, {}},
    };
    for (const auto& [model, mode, expected] : cases) {
        EXPECT_THAT(GetMotorModeParameters(Core::DeviceConfiguration(model), mode), ElementsAreArray(expected))
            << Engine::EnumName(model) << " " << Engine::EnumName(mode);
    }
}

}  // namespace
}  // namespace Molarix::Mobile::SDK
