#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "sdk/core/device/CalibrationData.h"
#include "sdk/firmware/Firmware.h"

// What the backend's answers to downloads hold. An answer that can't be read gives nothing. These
// are functions of values, to be called on a worker.

namespace Molarix::Mobile::SDK {

std::optional<Core::OnlinePressureCalibrationData> ReadPressureCalibration(std::string_view answer);

// Everything that the detection of regions needs for one user with one brush.
struct OnlineRegionCalibration {
    Core::OnlineRegionCalibrationData Region;
    Core::OnlineAccelerometerCalibrationData Accelerometer;
    Core::OnlineMagnetometerCalibrationData Magnetometer;
    std::string UnsupportedModelType;  // of an embedded model that is left out
};
std::optional<OnlineRegionCalibration> ReadRegionCalibration(std::string_view answer);

// A sound image with a name, or one without a name when there is nothing newer.
std::optional<Firmware> ReadFirmware(std::string_view answer);

}  // namespace Molarix::Mobile::SDK
