#pragma once

#include "app/shell/Namespace.h"

namespace App {

class AppScenes;

// The children of this phone.
void AddProfiles(AppScenes& app);

}  // namespace App
