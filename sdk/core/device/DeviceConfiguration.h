#pragma once

#include <optional>

#include "engine/core/Version.h"
#include "sdk/core/device/DeviceEnums.h"

namespace Molarix::Mobile::SDK::Core {

// Motor powers in percent; -1 marks a mode that the model does not offer.
struct MotorConfiguration {
    MotorMode FactoryMotorMode = MotorMode::None;
    MotorMode TargetMotorMode = MotorMode::None;  // the mode in force
    int UltraSensitiveModePower = 0;
    int SensitiveModePower = 0;
    int CleanModePower = 0;
    int MassageModePower = 0;
    float MassageModeModulationPeriod = 0;  // seconds
    int MassageModeModulationAmplitude = 0;
    int MassageModeModulationFrequency = 0;
    int TargetPowerLevel = 0;  // the power of the mode in force
};

// Forces in newtons, currents as the brush reports them.
struct PressureConfiguration {
    float SensitiveModeThresholdForce = 0;
    float CleanModeThresholdForce = 0;
    int SensitiveModeThresholdCurrent = 0;
    int CleanModeThresholdCurrent = 0;
    float OfflineThresholdForce = 0;
    float LRThresholdForceScalingFactor = 0;
};

// Limits of the brushing dynamics times 1000; 0 for a class that the model does not know.
struct SpeedConfiguration {
    int OverActivityThreshold = 0;
    int CleanModeNoneLimit = 0;
    int SensitiveModeNoneLimit = 0;
    int VerySlowLimit = 0;
    int CleanModeSlowLimit = 0;
    int SensitiveModeSlowLimit = 0;
    int GoodLimit = 0;
    int FastLimit = 0;
    int TargetNoneLimit = 0;  // these two follow the motor mode
    int TargetSlowLimit = 0;
};

struct LedsConfiguration {
    float SectorLedsIntensity = 0;
    int SectorLedsTimeThreshold = 0;
};

// In units of the raw voltage byte.
struct BatteryConfiguration {
    int CriticalLevel = 0;
    int LowLevel = 0;
    int HighLevel = 0;
    int Hysteresis = 0;
};

struct PeripheralsConfiguration {
    BatteryConfiguration Battery;
    MotorConfiguration Motor;
    SpeedConfiguration Speed;
    PressureConfiguration Pressure;
    LedsConfiguration Leds;
};

struct OfflineSessionConfiguration {
    int OfflineMode = 0;
    int OfflineStopTime = 0;
};

struct OnlineSessionConfiguration {
    int MinimumValidDuration = 0;  // seconds
};

// What a brush model is, and the numbers that turn its packets into readings.
//
// There is one for each model, shared by every brush of that model: the motor targets that a
// mode change sets, and features found out at run time, hold for all of them.
struct DeviceConfiguration {
    Core::DeviceModel DeviceModel = DeviceModel::Unknown;
    Core::DeviceType DeviceType = DeviceType::Unknown;
    Core::DeviceGeneration DeviceGeneration = DeviceGeneration::Unknown;
    Core::DeviceFeatures DeviceFeatures = DeviceFeatures::None;
    PeripheralsConfiguration Peripherals;
    OfflineSessionConfiguration OfflineSession;
    OnlineSessionConfiguration OnlineSession;

    bool IsElectric() const { return Has(DeviceType, DeviceType::Electric); }
    bool IsAdults() const { return Has(DeviceType, DeviceType::Adults); }

    // The oldest firmware that the hardware revision accepts, if it asks for one.
    std::optional<Engine::Version> GetMinimumRequiredFirmwareVersion(int revision) const;
};

}  // namespace Molarix::Mobile::SDK::Core
