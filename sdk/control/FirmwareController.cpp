/*
 * Takes a brush through a firmware update: restart into the bootloader, upload, restart into the
 * new firmware. Connection events drive it, as each state that a device reports may start the next
 * step, often as a task that waits first. Bootloader.Status.State tells Reconnect which way to
 * look for the brush. An entry in updates marks the update as under way: BeginUpdate makes it, and
 * OnReady, GiveUp or a missing image erase it, after which lost links and failed searches are no
 * longer followed up.
 */
#include "sdk/control/FirmwareController.h"

#include <stdexcept>
#include <utility>

#include "engine/core/Since.h"
#include "engine/core/Waits.h"
#include "sdk/core/device/Revision.h"
#include "sdk/core/device/SeenDevice.h"
#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK {

using namespace std::chrono_literals;

using Core::ConnectionState;
using Core::DeviceGeneration;
using Core::LogDebug;
using Engine::Ref;
using Engine::Task;
using Engine::Version;

namespace {

// Before a brush that takes no firmware, or doesn't come back, is left alone.
constexpr int MostUploads = 3;
// OnBootloader sets this count back to zero, so the limit holds for each way back to the brush and
// not for the whole update.
constexpr int MostSearches = 5;

constexpr Engine::Duration RestartTime = 10s;
// Takes the place of whatever pause the caller of Reconnect asked for.
constexpr Engine::Duration Gen4StartTime = 1000ms;

// From Gen3 on a brush needs both codes in its configuration; without them GetLatestFirmware finds
// nothing, so no update is offered.
bool ObeysUs(const Core::DeviceConfiguration& model) {
    return model.DeviceGeneration < DeviceGeneration::Gen3 ||
           (model.Bootloader.RebootCode && model.Bootloader.ActivationCode);
}

}  // namespace

FirmwareController::FirmwareController(DeviceController& devices, IFirmwareRepository& images,
                                       ISeenDevicesRepository& seenDevices, Core::ScreenTimeout& screenTimeout,
                                       const Core::SdkConfiguration& configuration)
    : devices(devices),
      images(images),
      seenDevices(seenDevices),
      screenTimeout(screenTimeout),
      configuration(configuration) {
    devices.DeviceRegistered.Add(this, &FirmwareController::OnDeviceRegistered);
}

FirmwareUpdateStatus FirmwareController::GetFirmwareUpdateStatus(const Core::DeviceHandle& handle) const {
    const Device* device = devices.Find(handle, ConnectionState::Ready);
    return device != nullptr ? device->Bootloader.Status : FirmwareUpdateStatus();
}

bool FirmwareController::StartFirmwareUpdate(const Core::DeviceHandle& handle) {
    Device* device = devices.Find(handle);
    if (device == nullptr || device->GetConnectionState() != ConnectionState::Ready) return false;
    // Set before the restart, because Reconnect chooses the bootloader by this state once the link
    // is lost.
    device->Bootloader.Status.State = FirmwareUpdateState::Rebooting;
    // Kept apart from the entry in updates, which OnReady erases before it restores the mode.
    modes[device->GetDeviceInfo().SerialNumber] = device->Peripherals.Motor.GetMode();
    // The entry has to exist before the link drops, or OnLinkLost would ignore the loss.
    BeginUpdate(*device);
    device->StartBootloader();
    tasks.Start(ExpectRestart(device));
    return true;
}

void FirmwareController::CancelFirmwareUpdate(const Core::DeviceHandle& handle) {
    Device* device = devices.Find(handle);
    if (device == nullptr || !updates.contains(handle)) return;
    // The entry goes first, so that a disconnection caused by the calls below doesn't start a new
    // search.
    GiveUp(*device);
    device->Bootloader.StopPendingTasks();
    device->Connection.ForceReconnectionLimit();
    device->Connection.StopPendingTasks();
}

void FirmwareController::OnDeviceRegistered(Device& device) {
    LogDebug("New device registered.");
    device.ConnectionStateChanged.Add(this, &FirmwareController::OnConnectionStateChanged);
}

void FirmwareController::OnConnectionStateChanged(Device& device, ConnectionState state) {
    switch (state) {
        case ConnectionState::Connected:
            return seenDevices.Update(
                {.DeviceInfo = device.GetDeviceInfo(), .UserInfo = {}, .LastSeen = Engine::Loop::Current().LocalNow()});
        case ConnectionState::Ready:
            return OnReady(device);
        case ConnectionState::Bootloader:
            return OnBootloader(device);
        case ConnectionState::Disconnected:
            return OnLinkLost(device);
        case ConnectionState::ConnectionError:
            return OnConnectionError(device);
        case ConnectionState::NotFound:
            return SeekAgain(device);
        default:
            return;
    }
}

// Reaching Ready ends an update, however it went, since the brush runs its normal firmware again.
// The state is judged anew, so Success or Failed gives way to Available or None.
void FirmwareController::OnReady(Device& device) {
    updates.erase(device.Handle);
    device.Bootloader.Status.State =
        CheckNewerFirmwareAvailable(device) ? FirmwareUpdateState::Available : FirmwareUpdateState::None;
    RestoreMode(device);
}

// A new firmware may begin with settings of its own.
void FirmwareController::RestoreMode(Device& device) {
    // Taking the mode out restores it once at most, so a mode chosen later isn't undone at the
    // next Ready.
    const auto mode = modes.extract(device.GetDeviceInfo().SerialNumber);
    if (mode.empty() || mode.mapped() == Core::MotorMode::None) return;
    if (mode.mapped() != device.Peripherals.Motor.GetMode()) device.Com.SetMotorMode(mode.mapped());
}

void FirmwareController::OnBootloader(Device& device) {
    LogDebug("Device in bootloader mode connected.", {{"DeviceHandle", device.Handle}});
    FirmwareUpdateState& state = device.Bootloader.Status.State;
    state = FirmwareUpdateState::Ready;
    std::optional<Firmware> image = GetLatestFirmware(device);
    // Without an image the brush stays connected in its bootloader with the state Ready, and
    // losing it starts no search.
    if (!image) {
        updates.erase(device.Handle);
        return;
    }
    // Also makes an entry for a brush that turns up in its bootloader without a request from
    // StartFirmwareUpdate, so that it is updated too.
    Update& update = BeginUpdate(device);
    update.Searches = 0;
    // Counts first, then compares: the arrivals 1 to 3 upload, the fourth gives up. GiveUp comes
    // before Disconnect, so that OnLinkLost finds no entry and doesn't reconnect.
    if (++update.Uploads > MostUploads) {
        GiveUp(device);
        return device.Connection.Disconnect();
    }
    state = FirmwareUpdateState::Updating;
    tasks.Start(UploadFirmwareTask(device, *std::move(image)));
}

void FirmwareController::OnLinkLost(Device& device) {
    if (!updates.contains(device.Handle)) return;
    FirmwareUpdateState& state = device.Bootloader.Status.State;
    // A link lost during the upload is a failure. In the states Rebooting and Success the loss is
    // the restart that was waited for, and the state stays as it is for Reconnect.
    if (state == FirmwareUpdateState::Updating) {
        device.Bootloader.StopPendingTasks();
        state = FirmwareUpdateState::Failed;
    }
    LogDebug("Reconnecting...");
    tasks.Start(Reconnect(device));
}

// The registry tries to connect again, but neither in every state of the app nor for ever. When
// it stops, a scan finds out what the brush is.
void FirmwareController::OnConnectionError(Device& device) {
    if (!updates.contains(device.Handle)) return;
    if (!device.Connection.IsReconnectionLimitReached())
        return tasks.Start(Reconnect(device, BleConnection::BetweenAttempts));
    // With Failed, Reconnect takes its default branch and scans instead of connecting directly.
    device.Bootloader.Status.State = FirmwareUpdateState::Failed;
    SeekAgain(device);
}

// One scan may miss a brush, and finds only one of several that restart together.
void FirmwareController::SeekAgain(Device& device) {
    const auto update = updates.find(device.Handle);
    if (update == updates.end()) return;
    // The counts 1 to 5 each start a search, the sixth gives up. The state isn't touched, so after
    // Success a Gen4 brush is still sought as one with new firmware.
    if (++update->second.Searches > MostSearches) return GiveUp(device);
    tasks.Start(Reconnect(device));
}

// Whoever connects the brush next finds it as it is.
void FirmwareController::GiveUp(Device& device) {
    updates.erase(device.Handle);
    FirmwareUpdateState& state = device.Bootloader.Status.State;
    // After Success the upload itself had worked and just the brush wasn't found again, so this
    // isn't told as a failure.
    state = state == FirmwareUpdateState::Success ? FirmwareUpdateState::None : FirmwareUpdateState::Failed;
}

FirmwareController::Update& FirmwareController::BeginUpdate(Device& device) {
    // An existing entry keeps its counts, and the screen timeout is dealt with once per update.
    // The condition given to it turns false when the entry is erased, so no path that ends an
    // update has to switch the timeout on again.
    const auto [update, isNew] = updates.try_emplace(device.Handle);
    if (isNew) {
        screenTimeout.DisableWhile([self = Ref(this), device = Ref(device)] {
            return self && device && self->updates.contains(device->Handle);
        });
    }
    return update->second;
}

bool FirmwareController::CheckNewerFirmwareAvailable(Device& device) const {
    const std::optional<Firmware> image = GetLatestFirmware(device);
    if (!image) return false;
    const Version& offered = image->DeviceInfo.FirmwareVersion;
    const Core::DeviceInfo& info = device.GetDeviceInfo();
    // With experimental firmware any matching image is offered, even one that is older than or
    // equal to what the brush runs.
    if (!configuration.UseExperimentalFirmware) {
        if (offered <= info.FirmwareVersion) return false;
        try {
            const std::optional<Version> minimum =
                Core::GetMinimumRequiredFirmwareVersion(info, device.Peripherals.Accelerometer.GetAccelerometerType());
            // A newer image isn't enough if the brush already meets the minimum. With 1.2
            // installed and 1.4 offered, a minimum of 1.2 gives false and one of 1.3 gives true;
            // without a minimum the newer image is offered.
            if (minimum && *minimum <= info.FirmwareVersion) return false;
        } catch (const std::logic_error&) {
            LogDebug("Status notification hasn't arrived. (maybe in bootloader?)");
            return false;
        }
    }
    device.Bootloader.Status.FirmwareVersion = offered;
    return true;
}

std::optional<Firmware> FirmwareController::GetLatestFirmware(const Device& device) const {
    const Core::DeviceInfo& info = device.GetDeviceInfo();
    LogDebug("Checking latest available firmware.",
             {{"HardwareVersion", info.HardwareVersion}, {"BootloaderVersion", info.BootloaderVersion}});
    std::optional<Firmware> latest;
    const Core::DeviceConfiguration* model = device.GetConfiguration();
    if (model == nullptr || !ObeysUs(*model)) return latest;
    for (Firmware& image : images.GetAll()) {
        const Core::DeviceInfo& target = image.DeviceInfo;
        // The bootloader's version has to match exactly, as does the model; of the images left,
        // the highest firmware version wins.
        if (target.DeviceModel != info.DeviceModel || target.BootloaderVersion != info.BootloaderVersion) continue;
        if (target.FirmwareVersion > (latest ? latest->DeviceInfo.FirmwareVersion : Version())) {
            latest = std::move(image);
        }
    }
    if (latest) {
        LogDebug("Firmware found.", {{"FirmwareVersion", latest->DeviceInfo.FirmwareVersion}});
    } else {
        Core::LogWarning("Firmware image doesn't exist for model.", {{"DeviceModel", info.DeviceModel}});
    }
    return latest;
}

Task<> FirmwareController::UploadFirmwareTask(Ref<Device> device, Firmware image) {
    const Engine::SteadyTime start = Engine::Loop::Current().Now();
    // Takes the handle before the wait, so that the log entry after a cancellation doesn't need
    // the device.
    Core::LogContext context{{"DeviceHandle", device->Handle}};
    BootloaderErr result{};
    try {
        result = co_await device->Bootloader.UploadFirmware(std::move(image));
    } catch (const Engine::Cancelled&) {
        LogDebug("Upload firmware task cancelled.", context);
        co_return;
    }
    // During the upload the device may have gone, or OnLinkLost may have set Failed. The result is
    // then out of date and must not overwrite that state.
    if (!device || device->Bootloader.Status.State != FirmwareUpdateState::Updating) co_return;

    context.Add("executedInMs", Engine::Milliseconds(Engine::Since(start)));
    FirmwareUpdateState& state = device->Bootloader.Status.State;
    switch (result) {
        case BootloaderErr::Ok:
            LogDebug("Firmware update successful.", context);
            state = FirmwareUpdateState::Success;
            break;
        case BootloaderErr::IsNotOk:
            Core::LogWarning("Firmware update failed.", context);
            state = FirmwareUpdateState::Failed;
            break;
        case BootloaderErr::Rebooting:
            LogDebug("Firmware update stopped while BL is rebooting.", context);
            state = FirmwareUpdateState::Rebooting;
            break;
    }
    // Waits for the restart after a failure too. If the link holds, it is cut, Reconnect scans,
    // and a brush found in its bootloader gets the next upload.
    co_await ExpectRestart(device);
}

// A brush that has not heard that it should restart is let go, so that a scan tells what it is.
Task<> FirmwareController::ExpectRestart(Ref<Device> device) {
    // Both are noted before the wait. If either differs after 10 seconds, an event has moved the
    // update on and this task must not interfere.
    const ConnectionState connection = device->GetConnectionState();
    const FirmwareUpdateState state = device->Bootloader.Status.State;
    co_await Engine::Delay(RestartTime);
    if (!device || device->GetConnectionState() != connection || device->Bootloader.Status.State != state) co_return;
    // Set before the link is cut, so that Reconnect scans instead of acting on a restart that
    // didn't happen.
    device->Bootloader.Status.State = FirmwareUpdateState::Failed;
    device->Connection.Disconnect();
}

Task<> FirmwareController::Reconnect(Ref<Device> device, Engine::Duration pause) {
    const bool isGen4 = device->GetDeviceInfo().DeviceGeneration == DeviceGeneration::Gen4;
    co_await Engine::Delay(isGen4 ? Gen4StartTime : pause);
    // The update may have been cancelled, or the brush may have become Ready, during the pause.
    if (!device || !updates.contains(device->Handle)) co_return;
    switch (device->Bootloader.Status.State) {
        case FirmwareUpdateState::Rebooting:
            device->Connection.ConnectToBootloader();
            break;
        case FirmwareUpdateState::Success:
            isGen4 ? device->Connection.Discover() : device->Connection.Connect();
            break;
        default:
            devices.Discover(device->Handle);  // not while the app is in the background
            // If no scan has begun, no NotFound will follow to carry the update on, so it ends
            // here instead of leaving its entry behind.
            if (device->GetConnectionState() < ConnectionState::Scanning) GiveUp(*device);
    }
}

}  // namespace Molarix::Mobile::SDK
