#pragma once

#include "sdk/core/host/BackendConfiguration.h"
#include "sdk/core/logging/SdkLoggingConfiguration.h"

namespace Molarix::Mobile::SDK::Core {

// The options with which the SDK is started.
struct SdkConfiguration {
    bool UseExperimentalFirmware = false;  // offers the newest image whatever a brush runs
    Core::BackendConfiguration BackendConfiguration = {};
    SdkLoggingConfiguration LoggingConfiguration = {};
};

}  // namespace Molarix::Mobile::SDK::Core
