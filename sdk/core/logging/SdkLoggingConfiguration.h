#pragma once

#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK::Core {

struct SdkLoggingConfiguration {
    bool DisableLogging = false;
    LogLevel TargetConsoleLevel = LogLevel::Debug;
    LogLevel TargetLocalFileLevel = LogLevel::Debug;

    SdkLoggingConfiguration() = default;
    explicit SdkLoggingConfiguration(bool isProductionBuild)
        : TargetConsoleLevel(isProductionBuild ? LogLevel::Off : LogLevel::Debug) {}
};

}  // namespace Molarix::Mobile::SDK::Core
