#pragma once

#include <map>
#include <optional>
#include <string>

#include "engine/core/Task.h"
#include "sdk/brush/DeviceController.h"
#include "sdk/core/host/ScreenTimeout.h"
#include "sdk/core/host/SdkConfiguration.h"
#include "sdk/persistence/Repositories.h"

namespace Molarix::Mobile::SDK {

// Leads every brush through the update of its firmware.
//
// A Ready brush is offered the newest image on the phone. When the app takes the offer, the
// brush restarts into its bootloader, is connected again, takes the image, and restarts into it.
// A brush that is found in its bootloader, whoever left it there, is given an image at once.
//
// How far an update is stands in the brush's status. Success and Failed are known before the
// restart that follows, and say how the brush is sought after it.
class FirmwareController final : public Engine::Tracked {
public:
    FirmwareController(DeviceController& devices, IFirmwareRepository& images, ISeenDevicesRepository& seenDevices,
                       Core::ScreenTimeout& screenTimeout, const Core::SdkConfiguration& configuration);

    // The new status for a brush that is neither Ready nor in its bootloader.
    FirmwareUpdateStatus GetFirmwareUpdateStatus(const Core::DeviceHandle& handle) const;
    // False when the brush is not Ready.
    bool StartFirmwareUpdate(const Core::DeviceHandle& handle);
    // From the first restart to the last, also while the brush is away.
    bool IsUpdating(const Core::DeviceHandle& handle) const { return updates.contains(handle); }
    // Leaves the brush as it is. One that is left in its bootloader takes its firmware when
    // somebody connects it again.
    void CancelFirmwareUpdate(const Core::DeviceHandle& handle);

private:
    // One that is under way, from the first restart to the last.
    struct Update {
        int Uploads = 0;
        int Searches = 0;  // since the brush was last connected
    };

    void OnDeviceRegistered(Device& device);
    void OnConnectionStateChanged(Device& device, Core::ConnectionState state);
    void OnReady(Device& device);
    void RestoreMode(Device& device);
    void OnBootloader(Device& device);
    void OnLinkLost(Device& device);
    void OnConnectionError(Device& device);
    void SeekAgain(Device& device);
    void GiveUp(Device& device);
    Update& BeginUpdate(Device& device);  // or goes on with the one that is under way

    bool CheckNewerFirmwareAvailable(Device& device) const;
    std::optional<Firmware> GetLatestFirmware(const Device& device) const;

    Engine::Task<> UploadFirmwareTask(Engine::Ref<Device> device, Firmware image);
    Engine::Task<> ExpectRestart(Engine::Ref<Device> device);
    Engine::Task<> Reconnect(Engine::Ref<Device> device, Engine::Duration pause = {});

    DeviceController& devices;
    IFirmwareRepository& images;
    ISeenDevicesRepository& seenDevices;
    Core::ScreenTimeout& screenTimeout;
    const Core::SdkConfiguration& configuration;
    std::map<Core::DeviceHandle, Update> updates;
    std::map<std::string, Core::MotorMode> modes;  // that brushes had before their update, by serial number
    Engine::TaskScope tasks;
};

}  // namespace Molarix::Mobile::SDK
