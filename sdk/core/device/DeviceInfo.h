#pragma once

#include <string>
#include <string_view>

#include "engine/core/Version.h"
#include "sdk/core/device/DeviceEnums.h"

namespace Molarix::Mobile::SDK::Core {

// Who a brush is, as it says itself. The serial number keys every record about the brush.
struct DeviceInfo {
    std::string SerialNumber;
    std::string HardwareVersion;
    Engine::Version BootloaderVersion;
    Engine::Version FirmwareVersion;
    Core::DeviceModel DeviceModel = DeviceModel::Unknown;
    Core::DeviceType DeviceType = DeviceType::Unknown;
    Core::DeviceGeneration DeviceGeneration = DeviceGeneration::Unknown;

    DeviceInfo() = default;
    explicit DeviceInfo(Core::DeviceModel model);
    // A text that is no version gives 0.0.0.
    DeviceInfo(std::string serialNumber, std::string hardwareVersion, std::string_view bootloaderVersion,
               std::string_view firmwareVersion);

    bool IsElectric() const { return Has(DeviceType, DeviceType::Electric); }
    bool IsAdults() const { return Has(DeviceType, DeviceType::Adults); }

    std::string ToString() const;
    bool operator==(const DeviceInfo&) const = default;
};

DeviceModel GetModelFromHardwareVersion(std::string_view hardwareVersion);
DeviceType GetTypeFromModel(DeviceModel model);
DeviceGeneration GetGenerationFromModel(DeviceModel model);

}  // namespace Molarix::Mobile::SDK::Core
