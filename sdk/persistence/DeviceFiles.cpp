#include "sdk/persistence/DeviceFiles.h"

#include "sdk/persistence/CalibrationJson.h"

namespace Molarix::Mobile::SDK::Persistence {

namespace {

// JSON in which the separator stands escaped; outside of its texts there is none.
template <typename Data>
std::string ToJsonValue(const Data& data) {
    static_assert(PressureCalibrationFormat::Separator == ';');
    std::string json = Engine::ToJson(data);
    Engine::Replace(json, ";", "\\u003b");
    return json;
}

}  // namespace

std::vector<std::string> SeenDeviceFormat::ToValues(const Core::SeenDevice& device) {
    const Core::DeviceInfo& info = device.DeviceInfo;
    return {info.SerialNumber, info.HardwareVersion, info.BootloaderVersion.ToString(),
            info.FirmwareVersion.ToString()};
}

std::optional<Core::SeenDevice> SeenDeviceFormat::FromValues(const std::vector<std::string_view>& values) {
    if (!Engine::Version::Parse(values[2]) || !Engine::Version::Parse(values[3])) return std::nullopt;
    Core::SeenDevice device;
    device.DeviceInfo = {std::string(values[0]), std::string(values[1]), values[2], values[3]};
    return device;
}

std::vector<std::string> PressureCalibrationFormat::ToValues(const Core::OnlinePressureCalibrationData& calibration) {
    return {calibration.Id(), ToJsonValue(calibration.CalibrationData), ToJsonValue(calibration.Coefficients)};
}

std::optional<Core::OnlinePressureCalibrationData> PressureCalibrationFormat::FromValues(
    const std::vector<std::string_view>& values) {
    const auto data = Engine::FromJson<Core::PressureCalibrationData>(values[1]);
    const auto coefficients = Engine::FromJson<Core::PressureCoefficients>(values[2]);
    if (!data || !coefficients) return std::nullopt;
    Core::OnlinePressureCalibrationData calibration{std::string(values[0])};
    calibration.CalibrationData = *data;
    calibration.Coefficients = *coefficients;
    return calibration;
}

}  // namespace Molarix::Mobile::SDK::Persistence
