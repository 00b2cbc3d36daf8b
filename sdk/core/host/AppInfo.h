#pragma once

#include <string>

namespace Molarix::Mobile::SDK::Core {

// The app that the SDK runs in, as sessions and the backend know it.
struct AppInfo {
    std::string AppId;
    std::string AppName;
    std::string AppVersion;
    std::string AppRegion;
    std::string MiniGameName;
    std::string BrushSdkVersion;
};

}  // namespace Molarix::Mobile::SDK::Core
