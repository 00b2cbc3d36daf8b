#pragma once

#include "engine/core/Build.h"
#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK::Core {

// How much of the log is written, and where.
struct SdkLoggingConfiguration {
    bool DisableLogging = false;
    LogLevel TargetConsoleLevel = Engine::IsProductionBuild() ? LogLevel::Off : LogLevel::Debug;
    LogLevel TargetLocalFileLevel = LogLevel::Debug;
};

}  // namespace Molarix::Mobile::SDK::Core
