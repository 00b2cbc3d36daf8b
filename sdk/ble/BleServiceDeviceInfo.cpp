/*
 * Reads four texts from a brush in a fixed order, repairs known faults in them and gathers them
 * into deviceInfo. ReadDeviceInfo asks for the first; each answer arrives in OnCharacteristicRead,
 * is stored by SetDeviceInfoValue and triggers the next request, until the last one raises
 * DeviceInfoRead. The optional awaited tells whether a pass is under way: empty means that there
 * is none. The address must be set before a pass starts.
 */
#include "sdk/ble/BleServiceDeviceInfo.h"

#include <algorithm>
#include <array>
#include <bit>
#include <string_view>

#include "engine/core/Encoding.h"
#include "engine/core/Since.h"
#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK {

using Core::DeviceModel;
using Core::LogDebug;
using Core::LogWarning;

namespace {

constexpr std::string_view DeviceInformationUuid = "0000180a-0000-1000-8000-00805f9b34fb";

// In the order in which they are read: the bootloader version depends on the model.
enum Field : std::size_t { ModelNumber, SerialNumber, FirmwareRevision, SoftwareRevision, FieldCount };
// Indexed by Field, so both lists must keep the same order; a position found here is the field
// itself, and FieldCount means not found.
constexpr std::array<std::string_view, FieldCount> FieldUuids = {
    BleServiceDeviceInfo::ModelNumberUuid,
    "00002a25-0000-1000-8000-00805f9b34fb",
    "00002a26-0000-1000-8000-00805f9b34fb",
    "00002a28-0000-1000-8000-00805f9b34fb",
};

bool IsPrintable(Engine::Byte letter) {
    return letter >= 0x20 && letter <= 0x7e;
}

// Some brushes send texts with a tail of zeros or with broken letters inside.
std::string CleanText(Engine::ByteView data) {
    // base() of the reverse iterator points just behind the last printable letter; if there is
    // none it equals begin() and the text is empty.
    const auto last = std::find_if(data.rbegin(), data.rend(), IsPrintable);
    std::string text(data.begin(), last.base());
    std::ranges::replace_if(text, [](char letter) { return !IsPrintable(static_cast<Engine::Byte>(letter)); }, 'b');
    return text;
}

// Repairs the one model name that is known to arrive with a flipped bit.
std::string CorrectModelNumber(std::string text) {
    constexpr std::string_view expected = "MolarixElectric";
    if (text.size() != expected.size()) return text;
    int flippedBits = 0;
    for (std::size_t i = 0; i < text.size(); ++i) {
        // Each differing bit counts once: X for x differs in one bit (0x58, 0x78), z for c in
        // three (0x7a, 0x63). Only a total of exactly one is repaired, so molarixelectric with its
        // two changed capitals stays.
        flippedBits += std::popcount(static_cast<unsigned char>(text[i] ^ expected[i]));
    }
    if (flippedBits != 1) return text;
    LogDebug("Changed model number value.", {{"text", text}, {"corrected", expected}});
    return std::string(expected);
}

// Some bootloaders answer with a version that is not theirs.
std::string CorrectBootloaderVersion(std::string text, DeviceModel model) {
    // Must see the raw text, because ParseVersion would drop the A of A.6.12 and the comparison
    // would fail.
    switch (model) {
        case DeviceModel::Plover:
            return text == "A.6.12" ? "9.7.14" : text;
        case DeviceModel::Curlew:
        case DeviceModel::Dunlin:
        case DeviceModel::Avocet:
        case DeviceModel::Gannet:
        case DeviceModel::Shrike:
            return text == "1.0.0" ? "1.0" : text;
        default:
            return text;
    }
}

Engine::Version ParseVersion(const std::string& text, std::string_view warning) {
    std::string cleaned = text;
    std::erase_if(cleaned, [](char letter) { return letter != '.' && (letter < '0' || letter > '9'); });
    if (cleaned != text) LogDebug("Replaced forbidden characters.", {{"text", text}, {"cleaned", cleaned}});
    if (cleaned.ends_with('.')) {
        // For a text of dots only, find_last_not_of gives npos, which plus one wraps to zero, so
        // everything is erased and the default version results.
        cleaned.erase(cleaned.find_last_not_of('.') + 1);
        cleaned.erase(0, cleaned.find_first_not_of('.'));
    }
    const std::optional<Engine::Version> version = Engine::Version::Parse(cleaned);
    if (!version) LogWarning(warning, {{"text", text}, {"cleaned", cleaned}});
    return version.value_or(Engine::Version());
}

}  // namespace

BleServiceDeviceInfo::BleServiceDeviceInfo(BleGateway& gateway) : BleService(gateway) {
    LogDebug("Creating new BleServiceDeviceInfo.");
    SetServiceUuid(std::string(DeviceInformationUuid));
    CharacteristicRead.Add(this, &BleServiceDeviceInfo::OnCharacteristicRead);
}

// deviceInfo is not cleared, so a field whose answer is unreadable keeps the value of the previous
// pass, even that of another brush.
void BleServiceDeviceInfo::ReadDeviceInfo() {
    LogDebug("Reading device info.", {{"DeviceAddress", DeviceAddress()}});
    StopPendingTasks();
    LogDebug("Executing read device info task.", {{"DeviceAddress", DeviceAddress()}});
    startTime = Engine::Loop::Current().Now();
    awaited = ModelNumber;
    ReadCharacteristic(std::string(FieldUuids[*awaited]));
}

void BleServiceDeviceInfo::StopPendingTasks() {
    if (!awaited) return;
    LogDebug("Read device info task cancelled.");
    EndPass();
}

// Serves both a finished and a stopped pass; clearing awaited is what makes later answers count as
// late.
Engine::Duration BleServiceDeviceInfo::EndPass() {
    awaited.reset();
    const Engine::Duration duration = Engine::Since(startTime);
    LogDebug("Read device info task finished.", {{"eventDuration", Engine::Milliseconds(duration)}});
    return duration;
}

void BleServiceDeviceInfo::OnCharacteristicRead(const std::string& characteristicUuid, Engine::ByteView data) {
    LogDebug("Characteristic read.", {{"CharacteristicUuid", characteristicUuid}, {"Data", Engine::ToUpperHex(data)}});
    const std::size_t field = std::ranges::find(FieldUuids, characteristicUuid) - FieldUuids.begin();
    if (field == FieldCount) return;

    std::string text = CleanText(data);
    // Bytes without one printable letter are refused and the old value stays, while an answer of
    // no bytes is stored as empty text.
    if (text.empty() && !data.empty()) {
        LogWarning("Invalid characteristic value.",
                   {{"CharacteristicUuid", characteristicUuid}, {"Data", Engine::ToUpperHex(data)}});
    } else {
        SetDeviceInfoValue(field, std::move(text));
    }

    // After a restart two answers for the model may come: the first moves awaited on to the serial
    // number, so the second no longer matches and sends no extra request. Its value has been
    // stored above all the same.
    if (awaited != field) return;  // the answer to a pass that was stopped
    if (++*awaited < FieldCount) return ReadCharacteristic(std::string(FieldUuids[*awaited]));
    // awaited is cleared before the event, so a handler may start a new pass at once.
    const Engine::Duration duration = EndPass();
    LogDebug("Device info read.", {{"SerialNumber", deviceInfo.SerialNumber},
                                   {"HardwareVersion", deviceInfo.HardwareVersion},
                                   {"DeviceModel", deviceInfo.DeviceModel},
                                   {"DeviceType", deviceInfo.DeviceType},
                                   {"BootloaderVersion", deviceInfo.BootloaderVersion},
                                   {"FirmwareVersion", deviceInfo.FirmwareVersion}});
    DeviceInfoRead.Raise(deviceInfo, duration);
}

void BleServiceDeviceInfo::SetDeviceInfoValue(std::size_t field, std::string text) {
    switch (field) {
        case ModelNumber:
            deviceInfo.HardwareVersion = CorrectModelNumber(std::move(text));
            // The other model data is derived from the corrected name, and must be in place before
            // SoftwareRevision chooses its correction by model.
            deviceInfo.DeviceModel = Core::GetModelFromHardwareVersion(deviceInfo.HardwareVersion);
            deviceInfo.DeviceType = Core::GetTypeFromModel(deviceInfo.DeviceModel);
            deviceInfo.DeviceGeneration = Core::GetGenerationFromModel(deviceInfo.DeviceModel);
            break;
        case SerialNumber:
            deviceInfo.SerialNumber = std::move(text);
            break;
        case FirmwareRevision:
            deviceInfo.FirmwareVersion = ParseVersion(text, "Invalid firmware revision string.");
            break;
        case SoftwareRevision:
            deviceInfo.BootloaderVersion = ParseVersion(
                CorrectBootloaderVersion(std::move(text), deviceInfo.DeviceModel), "Invalid software revision string.");
            break;
        default:
            break;
    }
}

}  // namespace Molarix::Mobile::SDK
