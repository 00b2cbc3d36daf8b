#pragma once

#include <optional>
#include <utility>
#include <vector>

#include "engine/core/Bytes.h"
#include "sdk/core/device/CalibrationData.h"
#include "sdk/core/device/DeviceParameter.h"

namespace Molarix::Mobile::SDK {

// The settings that a brush keeps in its flash, by their numbers in the command protocol.
enum class PersistentParameter : Engine::Byte {
    LeftRightPressureFactor = 0,
    MotionThresholdGen3 = 3,
    MotionThresholdGen2 = 4,
    UpDownMoveTime = 20,
    MotorPWMPeriod = 21,
    MotorModulationType = 22,
    TargetSessionDuration = 23,  // seconds
    MotorModulationScaling = 24,
    MiscOptions = 25,
    TravelSwitchMode = 30,
    TapThreshold = 31,
    IntertapMax = 32,
    TapMaxTime = 33,
    UpDownTolerance = 34,
    UpDownWait = 35,
    DebugMode = 36,
    LedDebugMode = 37,
    ConnectionDebugMode = 38,
    OfflineNotifications = 39,
    OfflineActivationTime = 40,
    OfflineStopTime = 41,
    OfflineThreshold = 42,
    OfflineMode = 43,
    PressureSensorThreshold = 44,
    OverActivityThreshold = 45,
    DefaultMotorPower = 46,
    ClusteringThreshold = 47,
    SectorLightDifference = 48,
    MotorMode = 49,
    Reserved1 = 50,
    IdleTime = 51,
    Reserved2 = 52,
    Count,
};

// What the phone knows of a brush's memory: its parameters as they were last read or written,
// and the calibration of its pressure sensor.
class Memory {
public:
    Memory();

    Core::DeviceParameter& operator[](PersistentParameter id) { return parameters[std::to_underlying(id)]; }
    const Core::DeviceParameter& operator[](PersistentParameter id) const { return parameters[std::to_underlying(id)]; }

    std::optional<Core::PressureCalibrationData> PressureCalibrationData;  // once the brush has told it

private:
    std::vector<Core::DeviceParameter> parameters;
};

}  // namespace Molarix::Mobile::SDK
