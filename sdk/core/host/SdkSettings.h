#pragma once

#include <string_view>

#include "sdk/core/host/SdkConfiguration.h"
#include "sdk/core/host/SdkFeatureFlags.h"

namespace Molarix::Mobile::SDK::Core {

// The content of the settings file that comes with the app, brushsdksettings.json:
//
//     {
//         "BrushSdkOptions": {
//             "UseExperimentalFirmware": true,
//             "BackendConfiguration": {"DisableUploads": true},
//             "LoggingConfiguration": {"TargetConsoleLevel": "Warn"}
//         },
//         "FeatureManagement": {"RegionDetection": true}
//     }
struct SdkSettings {
    SdkConfiguration Configuration;
    SdkFeatureFlags Features;

    // Throws std::runtime_error for a text that is no such file.
    static SdkSettings Parse(std::string_view json);
};

}  // namespace Molarix::Mobile::SDK::Core
