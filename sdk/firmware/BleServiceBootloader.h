#pragma once

#include <memory>
#include <string>

#include "engine/core/Pending.h"
#include "engine/core/Signal.h"
#include "sdk/ble/BleService.h"
#include "sdk/core/device/DeviceConfiguration.h"
#include "sdk/firmware/BootloaderChannel.h"
#include "sdk/firmware/BootloaderInterface.h"
#include "sdk/firmware/FirmwareUpdateStatus.h"

namespace Molarix::Mobile::SDK {

// The bootloader service of one brush, which takes new firmware.
//
// How far an update has come stands in its status: the progress is its own, the state is set by
// whoever leads the update through the brush's restarts.
class BleServiceBootloader final : public BleService {
public:
    explicit BleServiceBootloader(BleGateway& gateway);

    FirmwareUpdateStatus Status;

    // The model's generation decides how its bootloader is spoken to.
    void SetDeviceConfiguration(const Core::DeviceConfiguration& newConfiguration);

    // Restarts a running brush of the third generation or later into its bootloader.
    void StartBootloader();

    // Gives a brush that is in its bootloader new firmware and then restarts it, also after a
    // failure. Those who wait are told Cancelled when the upload is stopped.
    Engine::Pending<BootloaderErr> UploadFirmware(Firmware firmware);
    void StopPendingTasks() { uploads.Clear(); }

private:
    Engine::Task<BootloaderErr> UploadTask(Firmware firmware);
    Engine::Task<BootloaderErr> Transfer(const Firmware& firmware);
    bool IsForThisBrush(const Firmware& firmware) const;
    Engine::Task<int> UpdateMtu(int size);
    Engine::Task<BootloaderErr> LoadFirmware(Engine::ByteView data, int mtuSize);
    void UpdateProgress(float progress);
    void OnMtuChanged(const std::string& address, int mtu);

    const Core::DeviceConfiguration* configuration = nullptr;
    BootloaderChannel channel;
    std::unique_ptr<IBootloaderInterface> bootloader;  // none for a brush of an unknown generation
    Engine::Signal<> notificationsEnabled;
    Engine::Signal<int> mtuChanged;
    Engine::TaskScope uploads;
};

}  // namespace Molarix::Mobile::SDK
