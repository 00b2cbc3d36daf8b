/*
 * Tells whether an app can be started here, starts it or says that it is still to come, and builds
 * its page link for whichever of two stores fits the phone.
 */
#include "app/shell/StoreManager.h"

#include "app/shell/AppScenes.h"
#include "app/shell/Editions.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/Services.h"
#include "engine/device/Phone.h"

namespace App {

bool StoreManager::IsAppInstalled(AppType app) {
    // These two are answered before the scenes are asked, so they need no ready game world to
    // count as installed.
    if (app == AppType::MOLARIXAPP || app == AppType::ADULTAPP) return true;
    const AppScenes& scenes = AppScenes::Current();
    const AppState game = scenes.GetGameOf(app);
    return IsWorldGame(game) && scenes.IsReady(game);
}

void StoreManager::LaunchApp(AppType app) {
    if (!IsAppInstalled(app)) return GlobalUIController::ShowTextAlert(Key("_BundlePage_Text_ComingSoon"));
    Services::Current().Phone.StartEdition(std::string(EditionOf(app).Name));
}

std::string StoreManager::GetStoreLink(AppType app) {
    const bool isKindle = AppStartHook::Current().IsKindle();
    return isKindle ? "https://kindle.molarix.example/apps/" + std::string(EditionOf(app).KindleItem)
                    : "https://store.molarix.example/apps/details?id=" + std::string(EditionOf(app).Package);
}

}  // namespace App
