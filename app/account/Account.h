#pragma once

#include "app/shell/AppScenes.h"

namespace App {

// Who uses the app: the login with its scene, the account and the clients of the backends.
void AddAccount(AppScenes& app);

}  // namespace App
