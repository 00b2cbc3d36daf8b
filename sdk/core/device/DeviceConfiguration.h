#pragma once

#include <array>
#include <cstdint>
#include <optional>

#include "engine/core/Geometry.h"
#include "sdk/core/device/CalibrationData.h"
#include "sdk/core/device/DeviceEnums.h"
#include "sdk/core/device/DeviceInfo.h"

namespace Molarix::Mobile::SDK::Core {

// Motor powers in percent; -1 marks a mode that the model does not offer.
struct MotorConfiguration {
    MotorMode FactoryMotorMode = MotorMode::None;
    int UltraSensitiveModePower = 0;
    int SensitiveModePower = 0;
    int CleanModePower = 0;
    int MassageModePower = 0;
    int TargetPowerLevel = 0;  // these two follow the mode in force
    MotorMode TargetMotorMode = MotorMode::None;
    float MassageModeModulationPeriod = 0.3f;  // seconds
    int MassageModeModulationAmplitude = 40;
    int MassageModeModulationFrequency = 100;
};

// Forces in newtons, currents as the brush reports them.
struct PressureConfiguration {
    float SensitiveModeThresholdForce = 0;
    float CleanModeThresholdForce = 0;
    int SensitiveModeThresholdCurrent = 65;
    int CleanModeThresholdCurrent = 255;
    float OfflineThresholdForce = 3.1f;
    float LRThresholdForceScalingFactor = 0.9f;
};

// Limits of the brushing dynamics times 1000. A VerySlowLimit or FastLimit of 0 means that the
// model does not know the class VerySlow or VeryFast.
struct SpeedConfiguration {
    int CleanModeNoneLimit = 0;
    int SensitiveModeNoneLimit = 0;
    int VerySlowLimit = 0;
    int CleanModeSlowLimit = 0;
    int SensitiveModeSlowLimit = 0;
    int GoodLimit = 0;
    int FastLimit = 0;
    int TargetNoneLimit = 0;  // these two follow the mode in force
    int TargetSlowLimit = 0;
};

// In units of the raw voltage byte.
struct BatteryConfiguration {
    int CriticalLevel = 0;
    int LowLevel = 0;
    int HighLevel = 0;
    int Hysteresis = 0;
};

struct AccelerometerConfiguration {
    AccelerometerCalibrationData CalibrationData;
};

struct MagnetometerConfiguration {
    MagnetometerCalibrationData CalibrationData;
};

struct OrientationConfiguration {
    Engine::Quaternion Reference;
};

struct PeripheralsConfiguration {
    BatteryConfiguration Battery;
    MotorConfiguration Motor;
    SpeedConfiguration Speed;
    PressureConfiguration Pressure;
    AccelerometerConfiguration Accelerometer;
    MagnetometerConfiguration Magnetometer;
    OrientationConfiguration Orientation;
};

struct OfflineSessionConfiguration {
    int OfflineMode = 2;
    int OfflineStopTime = 200;
};

struct OnlineSessionConfiguration {
    int MinimumValidDuration = 30;  // seconds
};

// What a bootloader wants to hear before it obeys, from the third generation on. These brushes
// can't be updated without.
struct BootloaderConfiguration {
    std::optional<std::uint8_t> RebootCode;  // restarts a running brush into its bootloader
    std::optional<std::uint8_t> ActivationCode;
};

// What a brush model is, and the numbers that turn its packets into readings.
//
// Each brush begins with a copy of its model's. The motor targets that a mode change sets, its
// calibrations, and features found out at run time are its own.
struct DeviceConfiguration {
    Core::DeviceModel DeviceModel = DeviceModel::Unknown;
    Core::DeviceType DeviceType = DeviceType::Unknown;
    Core::DeviceGeneration DeviceGeneration = DeviceGeneration::Unknown;
    Core::DeviceFeatures DeviceFeatures = DeviceFeatures::None;
    PeripheralsConfiguration Peripherals;
    OfflineSessionConfiguration OfflineSession;
    OnlineSessionConfiguration OnlineSession;
    BootloaderConfiguration Bootloader;

    DeviceConfiguration() = default;
    explicit DeviceConfiguration(Core::DeviceModel model);

    bool IsElectric() const { return Has(DeviceType, DeviceType::Electric); }
    bool IsAdults() const { return Has(DeviceType, DeviceType::Adults); }

    // Sets the mode in force, with its power and its speed limits. None keeps these.
    void SetMotorMode(MotorMode mode);
};

// Holds what the brushes of each model begin with.
class DeviceConfigurationProvider {
public:
    DeviceConfigurationProvider();

    // Nothing for a brush whose model is unknown.
    DeviceConfiguration* GetConfiguration(const DeviceInfo& info);

private:
    std::array<DeviceConfiguration, ModelCount> configurations;
};

}  // namespace Molarix::Mobile::SDK::Core
