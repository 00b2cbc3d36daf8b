#pragma once

#include "engine/storage/Settings.h"
#include "sdk/core/device/DeviceConfiguration.h"

namespace Molarix::Mobile::SDK {

// Takes the codes that bootloaders obey out of the settings: "BootloaderRebootCode" is the same
// for all models, "BootloaderActivationCode.Curlew" and its like are not. A code is one byte, as a decimal number. Each
// edition has its own settings; while it is closed, a line can be added:
//
//     printf 'int\tBootloaderRebootCode\t33\n' >> ~/.local/share/molarix-kids/phone/settings
void ReadBootloaderCodes(const Engine::Settings& settings, Core::DeviceConfigurationProvider& configurations);

}  // namespace Molarix::Mobile::SDK
