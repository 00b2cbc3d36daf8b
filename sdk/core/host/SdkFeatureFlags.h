#pragma once

namespace Molarix::Mobile::SDK::Core {

// Switches between whole alternatives of the SDK, all off unless the settings say otherwise.
// They are read where they matter, each time.
struct SdkFeatureFlags {
    bool RegionDetection = false;  // where in the mouth the brush is, and the stores that this needs
    bool LiteConnection = false;
    bool OrtivoSdk = false;  // the partner's edition
};

}  // namespace Molarix::Mobile::SDK::Core
