#include "sdk/command/MotorModeParameters.h"

#include <algorithm>
#include <bit>
#include <cstdint>

namespace Molarix::Mobile::SDK {

namespace {

constexpr int SteadyModulation = 0;
constexpr int DefaultModulationScaling = 100 | 28 << 8;  // frequency, and amplitude above it

// The brush counts forces in tenths of a newton.
int ToTenths(float force) {
    return static_cast<int>(force * 10);
}

}  // namespace

std::vector<ParameterValue> GetMotorModeParameters(const Core::DeviceConfiguration& configuration,
                                                   Core::MotorMode mode) {
    using enum PersistentParameter;
    const Core::MotorConfiguration& motor = configuration.Peripherals.Motor;
    const Core::SpeedConfiguration& speed = configuration.Peripherals.Speed;
    const Core::PressureConfiguration& pressure = configuration.Peripherals.Pressure;
    const bool isAdults = configuration.IsAdults();

    int power = 0;
    int noneLimit = speed.SensitiveModeNoneLimit;
    int pressureThreshold = ToTenths(pressure.SensitiveModeThresholdForce);
    switch (mode) {
        case Core::MotorMode::Massage:
            power = motor.MassageModePower;
            break;
        case Core::MotorMode::Sensitive:
            power = motor.SensitiveModePower;
            if (!isAdults) pressureThreshold = pressure.SensitiveModeThresholdCurrent;
            break;
        case Core::MotorMode::Power:
            power = motor.CleanModePower;
            noneLimit = speed.CleanModeNoneLimit;
            pressureThreshold =
                isAdults ? ToTenths(pressure.OfflineThresholdForce) : pressure.CleanModeThresholdCurrent;
            break;
        case Core::MotorMode::UltraSensitive:
            power = motor.UltraSensitiveModePower;
            break;
        default:
            return {};
    }

    std::vector<ParameterValue> parameters;
    if (power > 0) {
        parameters = {{MotorMode, static_cast<int>(mode)},
                      {DefaultMotorPower, power},
                      {ClusteringThreshold, std::min(noneLimit, 255)},
                      {PressureSensorThreshold, pressureThreshold}};
    }
    if (mode == Core::MotorMode::Massage) {
        const int period = static_cast<int>(8 / motor.MassageModeModulationPeriod);
        parameters.push_back({MotorModulationType, 4 | period << 8});
        parameters.push_back(
            {MotorModulationScaling, motor.MassageModeModulationFrequency | motor.MassageModeModulationAmplitude << 8});
    } else if (isAdults || mode == Core::MotorMode::UltraSensitive) {
        parameters.push_back({MotorModulationType, SteadyModulation});
        parameters.push_back({MotorModulationScaling, DefaultModulationScaling});
        parameters.push_back({OverActivityThreshold, speed.GoodLimit / 10});
    }
    if (mode == Core::MotorMode::Power && isAdults) {
        parameters.push_back(
            {LeftRightPressureFactor, std::bit_cast<std::int32_t>(pressure.LRThresholdForceScalingFactor)});
    }
    return parameters;
}

}  // namespace Molarix::Mobile::SDK
