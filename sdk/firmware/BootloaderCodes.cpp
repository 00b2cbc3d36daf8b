/*
 * Copies the bootloader codes from the settings into the configurations of the models listed here,
 * leaving a code unset when the settings hold no usable one.
 */
#include "sdk/firmware/BootloaderCodes.h"

#include <string>

namespace Molarix::Mobile::SDK {

using Core::DeviceModel;

namespace {

std::optional<std::uint8_t> ReadCode(const Engine::Settings& settings, const std::string& key) {
    // A missing key reads as -1 and fails the same range check as a bad value: 33 is taken, 256 is
    // not.
    const int code = settings.Get(key, -1);
    if (code < 0 || code > 0xFF) return std::nullopt;
    return static_cast<std::uint8_t>(code);
}

}  // namespace

void ReadBootloaderCodes(const Engine::Settings& settings, Core::DeviceConfigurationProvider& configurations) {
    const std::optional<std::uint8_t> rebootCode = ReadCode(settings, "BootloaderRebootCode");
    for (const DeviceModel model :
         {DeviceModel::Curlew, DeviceModel::Dunlin, DeviceModel::Avocet, DeviceModel::Gannet, DeviceModel::Shrike}) {
        // Replaces both codes together, so a code that has left the settings is unset by the next
        // call.
        configurations.GetConfiguration(Core::DeviceInfo(model))->Bootloader = {
            .RebootCode = rebootCode,
            .ActivationCode = ReadCode(settings, "BootloaderActivationCode." + Engine::EnumName(model)),
        };
    }
}

}  // namespace Molarix::Mobile::SDK
