#pragma once

#include "engine/core/Version.h"

namespace Molarix::Mobile::SDK {

enum class FirmwareUpdateState { None, Failed, Available, Rebooting, Ready, Updating, Success };

// How far the update of one brush's firmware has come; the app polls it.
struct FirmwareUpdateStatus {
    FirmwareUpdateState State = FirmwareUpdateState::None;
    float Progress = -1;              // from 0 to 1 once a transfer has begun
    Engine::Version FirmwareVersion;  // that was last offered
};

}  // namespace Molarix::Mobile::SDK
