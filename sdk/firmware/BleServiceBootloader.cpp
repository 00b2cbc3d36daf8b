/*
 * Drives a firmware upload to a brush over BLE and leaves what differs between generations to an
 * IBootloaderInterface chosen from the device configuration. An upload runs as one coroutine:
 * enable notifications, start the bootloader, check the package, prepare, settle the MTU, then
 * send the blocks in order. Events from outside wake it through notificationsEnabled and
 * mtuChanged. SetDeviceConfiguration has to come first, because without a bootloader an upload
 * ends at once with IsNotOk.
 */
#include "sdk/firmware/BleServiceBootloader.h"

#include <algorithm>
#include <utility>

#include "sdk/ble/BleGateway.h"
#include "sdk/core/logging/Logger.h"
#include "sdk/firmware/BootloaderInterfaceGen1.h"
#include "sdk/firmware/BootloaderInterfaceGen2.h"
#include "sdk/firmware/BootloaderInterfaceGen3.h"
#include "sdk/firmware/BootloaderInterfaceGen4.h"

namespace Molarix::Mobile::SDK {

using namespace std::chrono_literals;

using Core::DeviceGeneration;
using Core::LogDebug;
using Core::LogWarning;
using Engine::Task;

namespace {

// Limits each wait separately. Running out of it ends the upload when enabling notifications, but
// only costs packet size when changing the MTU.
constexpr Engine::Duration AnswerTime = 1000ms;
// The ATT MTU that a BLE link starts with, so it needs no request and still holds when one goes
// unanswered.
constexpr int SmallestMtu = 23;

std::unique_ptr<IBootloaderInterface> BootloaderOf(const Core::DeviceConfiguration& model, BootloaderChannel& channel) {
    switch (model.DeviceGeneration) {
        case DeviceGeneration::Gen1:
            return std::make_unique<BootloaderInterfaceGen1>(channel);
        case DeviceGeneration::Gen2:
            return std::make_unique<BootloaderInterfaceGen2>(channel);
        case DeviceGeneration::Gen3:
            return std::make_unique<BootloaderInterfaceGen3>(channel, model.Bootloader);
        case DeviceGeneration::Gen4:
            return std::make_unique<BootloaderInterfaceGen4>(channel, model.Bootloader);
        default:
            return nullptr;
    }
}

}  // namespace

BleServiceBootloader::BleServiceBootloader(BleGateway& gateway) : BleService(gateway), channel(*this) {
    SetServiceUuid(FullUuid("2407"));
    NotificationsEnabled.Add(this, [this] { notificationsEnabled.Set(); });
    gateway.MtuChanged.Add(this, &BleServiceBootloader::OnMtuChanged);
}

void BleServiceBootloader::SetDeviceConfiguration(const Core::DeviceConfiguration& newConfiguration) {
    // An upload may be suspended inside the old bootloader, so it has to stop before that object
    // is replaced below.
    StopPendingTasks();
    // Only the address is kept: the configuration has to outlive its use here.
    configuration = &newConfiguration;
    bootloader = BootloaderOf(newConfiguration, channel);
    const bool isEarly = newConfiguration.DeviceGeneration < DeviceGeneration::Gen3;
    SetReadUuid(isEarly ? "00060001-f8ce-11e4-abf4-0002a5d5c51b" : FullUuid("0001"));
}

void BleServiceBootloader::StartBootloader() {
    if (bootloader != nullptr) bootloader->RebootToBootloader();
}

Engine::Pending<BootloaderErr> BleServiceBootloader::UploadFirmware(Firmware firmware) {
    StopPendingTasks();
    return Engine::RunIn(uploads, UploadTask(std::move(firmware)));
}

// Owns the firmware for the whole upload; Transfer and LoadFirmware only refer to it across their
// suspensions.
Task<BootloaderErr> BleServiceBootloader::UploadTask(Firmware firmware) {
    if (bootloader == nullptr) co_return BootloaderErr::IsNotOk;
    // Drops a signal left from earlier, which would otherwise end the wait below too soon.
    notificationsEnabled.Reset();
    EnableNotifications();
    if (!co_await notificationsEnabled.Take(AnswerTime)) {
        LogWarning("Timeout on enabling notifications.");
        co_return BootloaderErr::IsNotOk;
    }
    const BootloaderErr result = co_await Transfer(firmware);
    // Failures after this point in the protocol, a refused package included, also end the
    // bootloader; only a brush that is rebooting is left alone.
    if (result != BootloaderErr::Rebooting) bootloader->EndBootloader();
    co_return result;
}

Task<BootloaderErr> BleServiceBootloader::Transfer(const Firmware& firmware) {
    if (!co_await bootloader->StartBootloader(firmware)) co_return BootloaderErr::IsNotOk;
    if (!IsForThisBrush(firmware)) co_return BootloaderErr::IsNotOk;
    co_await bootloader->UpdateConnectionParameters();
    const BootloaderErr prepared = co_await bootloader->PrepareBootloader();
    if (prepared != BootloaderErr::Ok) co_return prepared;
    const int mtuSize = co_await UpdateMtu(bootloader->UploadMaxMTU());
    co_return co_await LoadFirmware(firmware.Data(), mtuSize);
}

bool BleServiceBootloader::IsForThisBrush(const Firmware& firmware) const {
    const Core::DeviceModel model = firmware.DeviceInfo.DeviceModel;
    if (model != configuration->DeviceModel) {
        LogWarning("Incompatible update package.", {{"DeviceModel", configuration->DeviceModel}, {"Firmware", model}});
        return false;
    }
    const std::size_t size = firmware.Data().size();
    // LoadFirmware divides by the block size and would drop a remainder: with blocks of 128 bytes,
    // 1000 bytes would lose the last 104. An empty image would count as success without sending
    // anything.
    if (size == 0 || size % bootloader->UploadChunkSize() != 0) {
        LogWarning("Invalid firmware file size.", {{"size", size}, {"blockSize", bootloader->UploadChunkSize()}});
        return false;
    }
    return true;
}

// What the brush grants, but never more than its bootloader can take.
Task<int> BleServiceBootloader::UpdateMtu(int size) {
    if (size == SmallestMtu) co_return size;
    mtuChanged.Reset();
    gateway.RequestMtuChange(DeviceAddress(), size);
    const std::optional<int> granted = co_await mtuChanged.Take(AnswerTime);
    if (!granted) LogDebug("MTU change timed out.");
    // Asked for 185, a grant of 247 gives 185, a grant of 100 stays 100 and a timeout gives 23.
    // The size must not be below SmallestMtu, as std::clamp needs ordered bounds.
    co_return std::clamp(granted.value_or(SmallestMtu), SmallestMtu, size);
}

void BleServiceBootloader::OnMtuChanged(const std::string& address, int mtu) {
    // A change on another device's connection must not pass for the answer that UpdateMtu awaits.
    if (address != DeviceAddress()) return;
    LogDebug("MTU changed.", {{"address", address}, {"size", mtu}});
    mtuChanged.Set(mtu);
}

Task<BootloaderErr> BleServiceBootloader::LoadFirmware(Engine::ByteView data, int mtuSize) {
    const std::size_t blockSize = bootloader->UploadChunkSize();
    const int count = static_cast<int>(data.size() / blockSize);
    LogDebug("Starting programming.", {{"blocks", count}});
    UpdateProgress(0);
    // Block numbers start at 1, offsets at 0: with four blocks of 128 bytes, number 3 starts at
    // byte 256 and brings progress to 0.75. Each block is awaited before the next, and the first
    // failure ends the upload.
    for (int number = 1; number <= count; ++number) {
        const Engine::ByteView block = data.subspan((number - 1) * blockSize, blockSize);
        if (!co_await bootloader->ProgramBlock({block, number, count}, mtuSize)) co_return BootloaderErr::IsNotOk;
        UpdateProgress(static_cast<float>(number) / static_cast<float>(count));
    }
    co_return BootloaderErr::Ok;
}

void BleServiceBootloader::UpdateProgress(float progress) {
    Status.Progress = progress;
    LogDebug("Progress updated.", {{"Progress", progress}});
}

}  // namespace Molarix::Mobile::SDK
