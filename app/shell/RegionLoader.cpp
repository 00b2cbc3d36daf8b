/*
 * Brings the app to its first page: the preparations run one after another, and the hook is
 * initialised before its edition decides between login and a game.
 */
#include "app/shell/RegionLoader.h"

#include "app/shell/AppScenes.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/AppSystem.h"
#include "engine/core/Waits.h"

namespace App {

namespace {

constexpr Duration SplashWait = 1500ms;

}  // namespace

Task<> RegionLoader::Load() {
    const AppScenes& app = AppScenes::Current();
    for (const auto& prepare : app.GetPreparations()) co_await prepare();
    AppStartHook& hook = AppStartHook::Current();
    // The adult edition skips this wait, except after a restart.
    if (!hook.IsAdultApp() || app.IsRestarted()) co_await GameTime(SplashWait);
    hook.Initialise();
    const AppType edition = hook.GetCurrentApp();
    AppSystem::EnterFirst(edition >= AppType::MOLARIXAPP ? AppState::Login : app.GetGameOf(edition));
}

}  // namespace App
