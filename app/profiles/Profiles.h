#pragma once

#include "app/shell/Namespace.h"

namespace App {

class AppScenes;

// The children of this phone, and their way to the backend.
void AddProfiles(AppScenes& app);

}  // namespace App
