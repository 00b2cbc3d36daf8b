#include "app/shell/StoreManager.h"

#include <array>
#include <string_view>

#include "app/shell/AppScenes.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/Services.h"
#include "engine/device/Phone.h"

namespace App {

namespace {

struct OfferedApp {
    const char* Edition;
    std::string_view Package;
    std::string_view KindleItem;
};

// In the order of AppType. The adults' app is not in the Kindle's store; the kids' app stands in.
constexpr std::array Apps{
    OfferedApp{"glimmora", "com.molarix.glimmora", "B0MOLARIX2"},
    OfferedApp{"magic", "com.molarix.magic", "B0MOLARIX3"},
    OfferedApp{"sky", "com.molarix.sky", "B0MOLARIX4"},
    OfferedApp{"paint", "com.molarix.paint", "B0MOLARIX5"},
    OfferedApp{"dance", "com.molarix.dance", "B0MOLARIX6"},
    OfferedApp{"kids", "com.molarix.kids", "B0MOLARIX1"},
    OfferedApp{"adults", "com.molarix.app", "B0MOLARIX1"},
};

const OfferedApp& Find(AppType app) {
    return Apps.at(static_cast<std::size_t>(app));
}

}  // namespace

bool StoreManager::IsAppInstalled(AppType app) {
    if (app == AppType::MOLARIXAPP || app == AppType::ADULTAPP) return true;
    const AppScenes& scenes = AppScenes::Current();
    const AppState game = scenes.GetGameOf(app);
    return IsWorldGame(game) && scenes.IsReady(game);
}

void StoreManager::LaunchApp(AppType app) {
    if (!IsAppInstalled(app)) return GlobalUIController::ShowTextAlert(Key("_BundlePage_Text_ComingSoon"));
    Services::Current().Phone.StartEdition(Find(app).Edition);
}

std::string StoreManager::GetStoreLink(AppType app) {
    const bool isKindle = AppStartHook::Current().IsKindle();
    return isKindle ? "https://kindle.molarix.example/apps/" + std::string(Find(app).KindleItem)
                    : "https://store.molarix.example/apps/details?id=" + std::string(Find(app).Package);
}

}  // namespace App
