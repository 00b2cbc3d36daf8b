/*
 * Tells which board a brush has and, from a small table, the oldest firmware that this board
 * accepts. The model picks one of two rules, each of which looks at the accelerometer first and at
 * the firmware or hardware version second. The result travels as a plain int, so it means
 * something only together with its model: 0 is Original for both models and also the answer for
 * models without revisions.
 */
#include "sdk/core/device/Revision.h"

#include <stdexcept>
#include <string_view>
#include <vector>

#include "engine/core/Text.h"
#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK::Core {

namespace {

struct MinimumFirmware {
    DeviceModel Model;
    int Revision;
    Engine::Version Version;
};
// Each pair of model and revision stands here once, and a revision without a row, such as Kxtj,
// asks for no minimum.
constexpr MinimumFirmware MinimumFirmwares[] = {
    {DeviceModel::Avocet, static_cast<int>(AvocetRevision::Original), {1, 1, 35}},
    {DeviceModel::Avocet, static_cast<int>(AvocetRevision::ZendaRebranded), {1, 2, 5}},
    {DeviceModel::Curlew, static_cast<int>(CurlewRevision::Original), {1, 1, 38}},
    {DeviceModel::Curlew, static_cast<int>(CurlewRevision::RoRadod), {1, 1, 50}},
};

AvocetRevision RevisionOfAvocet(const DeviceInfo& info, AccelerometerType accelerometer) {
    if (accelerometer == AccelerometerType::KXTJ3) return AvocetRevision::Kxtj;
    // 1.1.40 is below 1.2.0 and gives Original; 1.2.0 itself already gives ZendaRebranded.
    return info.FirmwareVersion >= Engine::Version(1, 2, 0) ? AvocetRevision::ZendaRebranded : AvocetRevision::Original;
}

// The middle one of the hardware version's three parts is the board's number.
bool HasNewCurlewBoard(std::string_view hardwareVersion) {
    const std::vector<std::string_view> parts = Engine::Split(hardwareVersion, '.');
    // "MXV.7.1" has three parts and 7 in the middle, so it is new; "MXV.6.1" and the two-part
    // "MXV.7" are not.
    return parts.size() == 3 && Engine::ToNumber<int>(parts[1]) >= 7;
}

CurlewRevision RevisionOfCurlew(const DeviceInfo& info, AccelerometerType accelerometer) {
    if (accelerometer == AccelerometerType::KXTJ3) return CurlewRevision::Kxtj;
    return HasNewCurlewBoard(info.HardwareVersion) ? CurlewRevision::RoRadod : CurlewRevision::Original;
}

}  // namespace

int CalculateRevision(const DeviceInfo& info, AccelerometerType accelerometer) {
    const bool isAvocet = info.DeviceModel == DeviceModel::Avocet;
    // Other models leave before the accelerometer is looked at, so they get 0 even when it is
    // Unavailable.
    if (!isAvocet && info.DeviceModel != DeviceModel::Curlew) return 0;
    if (accelerometer == AccelerometerType::Unavailable) {
        throw std::logic_error("Status notification hasn't arrived (maybe in bootloader?)");
    }
    return isAvocet ? static_cast<int>(RevisionOfAvocet(info, accelerometer))
                    : static_cast<int>(RevisionOfCurlew(info, accelerometer));
}

std::string GetRevisionString(DeviceModel model, int revision) {
    switch (model) {
        case DeviceModel::Avocet:
            return Engine::EnumName(static_cast<AvocetRevision>(revision));
        case DeviceModel::Curlew:
            return Engine::EnumName(static_cast<CurlewRevision>(revision));
        default:
            return "undefined";
    }
}

std::optional<Engine::Version> GetMinimumRequiredFirmwareVersion(const DeviceInfo& info,
                                                                 AccelerometerType accelerometer) {
    const int revision = CalculateRevision(info, accelerometer);
    std::optional<Engine::Version> version;
    for (const MinimumFirmware& minimum : MinimumFirmwares) {
        if (minimum.Model == info.DeviceModel && minimum.Revision == revision) version = minimum.Version;
    }
    // Where no row matched, version is still empty and goes into the log as null.
    LogDebug("Last accepted fw version calculated.", {{"revisionString", GetRevisionString(info.DeviceModel, revision)},
                                                      {"lastVersion", version ? LogValue(*version) : nullptr}});
    return version;
}

}  // namespace Molarix::Mobile::SDK::Core
