#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "app/shell/AppState.h"

namespace App {

// The serial numbers of the brushes that the children of this phone have used, as the edition's
// saved profiles tell; a placeholder when there are none.
// No page asks for them at present.
std::vector<std::string> GetMolarixSavedIDs();

// The same from the text of the setting "GameData".
std::vector<std::string> FindBrushes(std::string_view gameData, AppType edition);

}  // namespace App
