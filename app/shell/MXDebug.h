#pragma once

#include <string_view>

#include "app/shell/Namespace.h"
#include "engine/core/Build.h"
#include "engine/core/Log.h"

// What helps whoever works on the app, and is nobody else's business: silent in production builds.
// Whoever has to put a message together first asks IsOn.
namespace App::MXDebug {

inline bool IsOn() {
    return !IsProductionBuild();
}

inline void Log(std::string_view text) {
    if (IsOn()) Engine::Log(LogLevel::Information, text);
}
inline void LogWarning(std::string_view text) {
    if (IsOn()) Engine::Log(LogLevel::Warning, text);
}
inline void LogError(std::string_view text) {
    if (IsOn()) Engine::Log(LogLevel::Error, text);
}

}  // namespace App::MXDebug
