/*
 * Takes the predictor's answer as the new region, keeping the old one while it can't decide;
 * without a predictor nothing happens.
 */
#include "sdk/core/sensors/Region.h"

namespace Molarix::Mobile::SDK::Core {

void Region::ProcessMeasurement() {
    if (predictor != nullptr) region = predictor->Predict().value_or(region);
}

void Region::SetCalibrationData(const OnlineRegionCalibrationData& calibrationData) {
    if (predictor != nullptr) predictor->SetCalibrationData(calibrationData);
}

}  // namespace Molarix::Mobile::SDK::Core
