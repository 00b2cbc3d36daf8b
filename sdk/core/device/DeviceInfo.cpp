#include "sdk/core/device/DeviceInfo.h"

#include <iterator>
#include <utility>

#include "sdk/core/logging/LogContext.h"

namespace Molarix::Mobile::SDK::Core {

namespace {

// The first match wins, so that the longer beginning stands before the shorter one.
struct HardwareRule {
    std::string_view Text;
    bool IsWhole;
    DeviceModel Model;
};
constexpr HardwareRule HardwareRules[] = {
    {"MXQ", false, DeviceModel::Gannet},
    {"MXT", false, DeviceModel::Shrike},
    {"MolarixAdult", false, DeviceModel::Plover},
    {"MolarixElectric", false, DeviceModel::Kestrel},
    {"MXA", false, DeviceModel::Avocet},
    {"rev1.1", true, DeviceModel::Avocet},
    {"MXVF", false, DeviceModel::Dunlin},
    {"MXV", false, DeviceModel::Curlew},
    {"MXH1", true, DeviceModel::Petrel},
    {"MXH2", true, DeviceModel::Egret},
    {"MXH3", true, DeviceModel::Ibis},
};

constexpr DeviceType KidsManual = DeviceType::Manual | DeviceType::Kids;
constexpr DeviceType KidsElectric = DeviceType::Electric | DeviceType::Kids;
constexpr DeviceType AdultsManual = DeviceType::Manual | DeviceType::Adults;
constexpr DeviceType AdultsElectric = DeviceType::Electric | DeviceType::Adults;

struct Family {
    DeviceType Type;
    DeviceGeneration Generation;
};
constexpr Family Families[] = {
    /* Unknown */ {DeviceType::Unknown, DeviceGeneration::Unknown},
    /* Petrel  */ {KidsManual, DeviceGeneration::Gen1},
    /* Egret   */ {KidsManual, DeviceGeneration::Gen1},
    /* Ibis    */ {KidsManual, DeviceGeneration::Gen1},
    /* Kestrel */ {KidsElectric, DeviceGeneration::Gen2},
    /* Plover  */ {AdultsElectric, DeviceGeneration::Gen2},
    /* Curlew  */ {KidsElectric, DeviceGeneration::Gen3},
    /* Dunlin  */ {KidsElectric, DeviceGeneration::Gen4},
    /* Avocet  */ {AdultsElectric, DeviceGeneration::Gen3},
    /* Gannet  */ {AdultsManual, DeviceGeneration::Gen3},
    /* Shrike  */ {AdultsElectric, DeviceGeneration::Gen3},
};
static_assert(std::size(Families) == ModelCount + 1);

const Family& FamilyOf(DeviceModel model) {
    const auto index = static_cast<std::size_t>(model);
    return Families[index < std::size(Families) ? index : 0];
}

}  // namespace

DeviceInfo::DeviceInfo(Core::DeviceModel model)
    : DeviceModel(model), DeviceType(GetTypeFromModel(model)), DeviceGeneration(GetGenerationFromModel(model)) {}

DeviceInfo::DeviceInfo(std::string serialNumber, std::string hardwareVersion, std::string_view bootloaderVersion,
                       std::string_view firmwareVersion)
    : DeviceInfo(GetModelFromHardwareVersion(hardwareVersion)) {
    SerialNumber = std::move(serialNumber);
    HardwareVersion = std::move(hardwareVersion);
    BootloaderVersion = Engine::Version::Parse(bootloaderVersion).value_or(Engine::Version());
    FirmwareVersion = Engine::Version::Parse(firmwareVersion).value_or(Engine::Version());
}

std::string DeviceInfo::ToString() const {
    return LogContext{{"DeviceModel", DeviceModel},
                      {"SerialNumber", SerialNumber},
                      {"BootloaderVersion", BootloaderVersion},
                      {"FirmwareVersion", FirmwareVersion},
                      {"HardwareVersion", HardwareVersion},
                      {"DeviceType", DeviceType},
                      {"DeviceGeneration", DeviceGeneration}}
        .JSON();
}

DeviceModel GetModelFromHardwareVersion(std::string_view hardwareVersion) {
    for (const HardwareRule& rule : HardwareRules) {
        if (rule.IsWhole ? hardwareVersion == rule.Text : hardwareVersion.starts_with(rule.Text)) return rule.Model;
    }
    return DeviceModel::Unknown;
}

DeviceType GetTypeFromModel(DeviceModel model) {
    return FamilyOf(model).Type;
}

DeviceGeneration GetGenerationFromModel(DeviceModel model) {
    return FamilyOf(model).Generation;
}

}  // namespace Molarix::Mobile::SDK::Core
