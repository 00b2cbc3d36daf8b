#pragma once

#include <string>
#include <vector>

#include "engine/core/Time.h"

namespace Sim {

// What is wrong with the look of the present page, in each of the app's languages.
std::vector<std::string> FaultsInEveryLanguage();

}  // namespace Sim
