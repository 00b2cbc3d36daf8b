#pragma once

#include <string_view>

namespace App {

// What a brush has recorded while it was alone is filed under this and the brush's id, as if it were a child.
constexpr std::string_view OfflinePrefix = "offline-";

}  // namespace App
