#pragma once

#include <string>

#include "engine/core/Time.h"
#include "sdk/core/device/DeviceInfo.h"
#include "sdk/core/device/UserInfo.h"

namespace Molarix::Mobile::SDK::Core {

// A brush that has been connected before.
struct SeenDevice {
    Core::DeviceInfo DeviceInfo;
    Core::UserInfo UserInfo;
    Engine::LocalTime LastSeen;

    const std::string& Id() const { return DeviceInfo.SerialNumber; }
};

}  // namespace Molarix::Mobile::SDK::Core
