#pragma once

#include <string_view>

#include "app/shell/AppStartHook.h"
#include "app/shell/AppSystem.h"

namespace App {

// Tells the makers of a button, where they ask for it.
inline void LogSettingsButton(std::string_view button, std::string_view subPage) {
    const AppType app = AppStartHook::Current().GetCurrentApp();
    if (app == AppType::MOLARIXAPP || app == AppType::ADULTAPP) AppSystem::LogButtonEvent(button, "Settings", subPage);
}

}  // namespace App
