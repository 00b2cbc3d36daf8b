#include "app/shell/RegionLoader.h"

#include "app/shell/AppScenes.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/AppSystem.h"
#include "engine/core/Waits.h"

namespace App {

namespace {

constexpr Duration SplashWait = 1500ms;

// The game worlds have editions of their own.
AppState FirstState(AppType edition) {
    if (edition >= AppType::MOLARIXAPP) return AppState::Login;
    return static_cast<AppState>(static_cast<int>(AppState::Glimmora) + static_cast<int>(edition));
}

}  // namespace

Task<> RegionLoader::Load() {
    const AppScenes& app = AppScenes::Current();
    for (const auto& prepare : app.GetPreparations()) co_await prepare();
    AppStartHook& hook = AppStartHook::Current();
    if (!hook.IsAdultApp() || app.IsRestarted()) co_await GameTime(SplashWait);
    hook.Initialise();
    AppSystem::EnterFirst(FirstState(hook.GetCurrentApp()));
}

}  // namespace App
