/*
 * Builds calibration values from text and raw answers and decides whether they can be used. Input
 * that cannot be read gives zero or an invalid calibration instead of an exception, so callers
 * have to look at IsValid or IsUsable.
 */
#include "sdk/core/device/CalibrationData.h"

#include <algorithm>
#include <charconv>
#include <utility>

#include "sdk/core/logging/LogContext.h"

namespace Molarix::Mobile::SDK::Core {

std::uint32_t GetVersionUInt(std::string_view version) {
    // Eight hexadecimal digits just fit into 32 bits; whatever follows them is ignored.
    version = version.substr(0, 8);
    std::uint32_t number = 0;
    const char* end = version.data() + version.size();
    const auto [stop, error] = std::from_chars(version.data(), end, number, 16);
    // The whole text must be digits: 0000001F gives 31, while 12G stops early and gives 0, as does
    // an empty text.
    return error == std::errc() && stop == end ? number : 0;
}

ImuCalibrationData::ImuCalibrationData(std::string version) : Version(std::move(version)) {}

ImuCalibrationData::ImuCalibrationData(Engine::Vector3 offset, Engine::Vector3 scale, std::string version)
    : Offset(offset), Scale(scale), Version(std::move(version)) {}

std::string ImuCalibrationData::ToString() const {
    return LogContext{{"Offset", Offset}, {"Scale", Scale}, {"Version", Version}, {"IsValid", IsValid}}.JSON();
}

PressureCalibrationData::PressureCalibrationData(Engine::ByteView data, bool isAdults, std::string version)
    : CalibrationForce(isAdults ? 3.0f : 5.0f), Version(std::move(version)) {
    // Four bytes are the values alone; otherwise the first byte is skipped. The minimum keeps
    // subspan within bounds when there are no bytes.
    const Engine::ByteView values = data.size() == 4 ? data : data.subspan(std::min<std::size_t>(1, data.size()));
    // Leaves the values at 0 and IsValid false, though force and version are already set.
    if (values.size() < 4) return;
    UnloadedCurrent = values[0];
    LoadedCurrent = values[1];
    UnloadedVoltage = values[2];
    LoadedVoltage = values[3];
    // Pressing brakes the motor of an adults' brush and loads that of a kids' brush.
    IsValid = isAdults ? UnloadedCurrent > LoadedCurrent : UnloadedCurrent < LoadedCurrent;
}

std::string PressureCalibrationData::ToString() const {
    LogContext context{{"UnloadedCurrent", UnloadedCurrent},
                       {"LoadedCurrent", LoadedCurrent},
                       {"UnloadedVoltage", UnloadedVoltage},
                       {"LoadedVoltage", LoadedVoltage},
                       {"Version", Version},
                       {"CalibrationForce", CalibrationForce},
                       {"IsValid", IsValid}};
    if (Version != NoCalibrationVersion) context.Add("OnlineCalibrationProgress", OnlineCalibrationProgress);
    return context.JSON();
}

float DirectionModifiers::operator[](BrushingDirection direction) const {
    switch (direction) {
        case BrushingDirection::None:
            return None;
        case BrushingDirection::Up:
            return Up;
        case BrushingDirection::Down:
            return Down;
        case BrushingDirection::Left:
            return Left;
        case BrushingDirection::Right:
            return Right;
    }
    // Reached only by a value outside the enum.
    return 0;
}

bool OnlinePressureCalibrationData::IsUsable(bool isAdults) const {
    const auto isCount = [](int samples) { return samples >= 1 && samples <= 1000; };
    // Kids' brushes do not need the sample counts; for adults both must lie from 1 to 1000.
    return CalibrationData.IsValid && CalibrationData.CalibrationForce > 0 &&
           (!isAdults || (isCount(Coefficients.PastSamplesCount) && isCount(Coefficients.PastSamplesThreshold)));
}

}  // namespace Molarix::Mobile::SDK::Core
