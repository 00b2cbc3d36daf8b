#pragma once

#include <string>
#include <string_view>

#include "app/shell/Namespace.h"
#include "engine/core/RegionalFormat.h"

namespace App {

// The text of that key in the language of the moment; without one, the key itself.
std::string Text(std::string_view key);

// The same with the placeholder, such as "%#NAME#%", replaced.
std::string Text(std::string_view key, std::string_view placeholder, std::string_view value);

// Numbers, money and dates as people write them where the phone is.
RegionalFormat Format();

}  // namespace App
