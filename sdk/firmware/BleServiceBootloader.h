#pragma once

#include "sdk/ble/BleService.h"
#include "sdk/core/device/DeviceConfiguration.h"
#include "sdk/firmware/FirmwareUpdateStatus.h"

namespace Molarix::Mobile::SDK {

// The bootloader service of one brush, which takes new firmware.
class BleServiceBootloader final : public BleService {
public:
    explicit BleServiceBootloader(BleGateway& gateway) : BleService(gateway) {}

    FirmwareUpdateStatus Status;

    // The model's generation decides how its bootloader is spoken to.
    void SetDeviceConfiguration(const Core::DeviceConfiguration& newConfiguration) { configuration = &newConfiguration; }

private:
    const Core::DeviceConfiguration* configuration = nullptr;
};

}  // namespace Molarix::Mobile::SDK
