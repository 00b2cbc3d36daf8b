#pragma once

#include <string_view>

namespace App {

// Session flags that testers set in the debug menu.
inline constexpr std::string_view MixSpeedsFlag = "ShowsMixSpeeds";

}  // namespace App
