#pragma once

#include "sdk/core/device/CalibrationData.h"
#include "sdk/core/device/SeenDevice.h"
#include "sdk/persistence/LineFileRepository.h"

namespace Molarix::Mobile::SDK::Persistence {

// Serial number and the three versions; who brushed, and when, is not kept.
struct SeenDeviceFormat {
    using Record = Core::SeenDevice;
    static constexpr std::string_view File = "Firmware/SeenDevices.dat";
    static constexpr char Separator = ',';
    static constexpr std::size_t ValueCount = 4;
    static constexpr bool LastLineCounts = false;
    static constexpr LineFileTexts Texts = {
        .Loading = "Loading seen devices.",
        .WrongValueCount = "Invalid line, should contain 4 values.",
        .Unreadable = "SeenDevices file is malformatted.",
        .Saving = "Saving seen devices.",
        .AlreadyExists = "Seen device already exists.",
        .Updating = "Updating seen device.",
        .DoesNotExist = "Seen device does not exist.",
    };
    static std::vector<std::string> ToValues(const Core::SeenDevice& device);
    static std::optional<Core::SeenDevice> FromValues(const std::vector<std::string_view>& values);
};

// Serial number, calibration data and coefficients, the last two as JSON.
struct PressureCalibrationFormat {
    using Record = Core::OnlinePressureCalibrationData;
    static constexpr std::string_view File = "PressureCalibration/CalibrationData.dat";
    static constexpr char Separator = ';';
    static constexpr std::size_t ValueCount = 3;
    static constexpr bool LastLineCounts = true;
    static constexpr LineFileTexts Texts = {
        .Loading = "Loading calibration data.",
        .WrongValueCount = "Invalid line, should contain 3 values.",
        .Unreadable = "Stored calibration data is malformatted.",
        .Saving = "Saving calibration data.",
        .AlreadyExists = "Online calibration data already exists.",
        .Updating = "Updating local online calibration data.",
        .DoesNotExist = "Online calibration data does not exist.",
    };
    static std::vector<std::string> ToValues(const Core::OnlinePressureCalibrationData& calibration);
    static std::optional<Core::OnlinePressureCalibrationData> FromValues(const std::vector<std::string_view>& values);
};

using SeenDevicesFile = LineFileRepository<SeenDeviceFormat>;
using PressureCalibrationFile = LineFileRepository<PressureCalibrationFormat>;

}  // namespace Molarix::Mobile::SDK::Persistence
