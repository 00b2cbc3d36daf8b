#pragma once

#include <string>

#include "app/shell/AppStartHook.h"

namespace App {

// The makers' seven apps, for whoever offers one of them.
//
// Here they are editions of one program: each is on this phone, and starts beside the one that
// runs. A game world that nobody has built yet says so.
class StoreManager {
public:
    static bool IsAppInstalled(AppType app);
    static void LaunchApp(AppType app);

    // The page of an app in the phone's store.
    static std::string GetStoreLink(AppType app);
};

}  // namespace App
