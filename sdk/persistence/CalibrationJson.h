#pragma once

#include "engine/net/Json.h"
#include "sdk/core/device/CalibrationData.h"

// Calibrations as the stores and the backend write them.

namespace Molarix::Mobile::SDK::Core {

JSON_RECORD(PressureCalibrationData, UnloadedCurrent, LoadedCurrent, UnloadedVoltage, LoadedVoltage, CalibrationForce,
            OnlineCalibrationProgress, IsValid, Version)
JSON_RECORD(DirectionModifiers, None, Up, Down, Left, Right)
JSON_RECORD(PressureCoefficients, ThresholdForce, DirectionModifiers, FilterAlpha, VoltageSlope, PastSamplesCount,
            PastSamplesThreshold, TimeoutSeconds)
JSON_RECORD(LogisticRegressionModel, Coefficients, Intercept)

}  // namespace Molarix::Mobile::SDK::Core
