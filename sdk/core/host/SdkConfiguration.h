#pragma once

#include <string>
#include <utility>

#include "sdk/core/host/BackendConfiguration.h"
#include "sdk/core/logging/SdkLoggingConfiguration.h"

namespace Molarix::Mobile::SDK::Core {

// The options with which the SDK is started.
struct SdkConfiguration {
    bool IsProductionBuild = false;
    bool UseExperimentalFirmware = false;  // offers the newest image whatever a brush runs
    Core::BackendConfiguration BackendConfiguration;
    SdkLoggingConfiguration LoggingConfiguration;

    SdkConfiguration() = default;
    SdkConfiguration(bool isProductionBuild, std::string appId, std::string userId)
        : IsProductionBuild(isProductionBuild), LoggingConfiguration(isProductionBuild) {
        BackendConfiguration.AppId = std::move(appId);
        BackendConfiguration.UserId = std::move(userId);
    }
};

}  // namespace Molarix::Mobile::SDK::Core
