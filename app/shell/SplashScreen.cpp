/*
 * Shows the first picture of the app and takes it away when a scene is ready. OnFirstCreated
 * builds the picture and listens for loaded scenes; OnSceneLoaded then removes the splash at once
 * in adult apps, or lets it fade. Fade can also be called from outside, and isFading makes sure
 * that the routine starts only once.
 */
#include "app/shell/SplashScreen.h"

#include <utility>

#include "app/shell/AppCanvas.h"
#include "app/shell/AppScenes.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/BlinkAnimator.h"
#include "app/shell/GamePicture.h"
#include "app/shell/LoadingRing.h"
#include "app/shell/Seasons.h"
#include "app/shell/Services.h"
#include "engine/core/Waits.h"
#include "engine/graphics/Stage.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Scene.h"
#include "engine/storage/Settings.h"
#include "engine/ui/Group.h"

namespace App {

namespace {

constexpr float FadeSeconds = 0.8f;

// With a remembered login nobody has to do anything in the login scene.
bool CoversFirstScene() {
    // Whether the splash stays over the first scene and waits for the next one; for MOLARIXAPP
    // that depends on a saved token.
    const AppStartHook& hook = AppStartHook::Current();
    switch (hook.GetCurrentApp()) {
        case AppType::GLIMMORA:
        case AppType::SKY:
        case AppType::MAGIC:
            return true;
        case AppType::MOLARIXAPP:
            return !Services::Current().Settings.Get("token", "").empty();
        default:
            return false;
    }
}

}  // namespace

bool SplashScreen::IsShown() {
    return Instance() != nullptr;
}

void SplashScreen::Fade() {
    SplashScreen* splash = Instance();
    // The flag is set in the same step as it is tested, so a further call changes nothing.
    if (splash != nullptr && !std::exchange(splash->isFading, true)) splash->StartRoutine(splash->FadeAllSplash());
}

void SplashScreen::OnFirstCreated() {
    Object().Name = "Splash";
    look = &Object().Add<Group>();
    // Has to come before the next line, because the canvas fetched there is added in BuildPicture.
    BuildPicture(Object());
    Canvas& canvas = *Object().Get<Canvas>();
    canvas.OrderInLayer = static_cast<int>(Cover::Splash);
    canvas.Put<LoadingRing>(At(Anchor::Bottom, {0, 120}, {110, 110}));
    Stage::Current().Cover = canvas;
    GetScene().SceneLoaded.Add(this, &SplashScreen::OnSceneLoaded);
}

void SplashScreen::BuildPicture(GameObject& root) {
    const Canvas& canvas = AddCanvas(root);
    if (IsAdultApp()) {
        canvas.Put<Image>(Fill(), Palette::Paper);
        canvas.Put<Image>(At(Anchor::Center, {0, 100}, {680, 680}), GetLogo()).KeepsAspect = true;
        return;
    }
    PutLandscape(canvas);
    canvas.Put<Image>(Part({{0.08f, 0.62f}, {0.84f, 0.25f}}), GetLogo()).KeepsAspect = true;
    PutNubo(canvas, Part({{0.1f, 0.2f}, {0.8f, 0.42f}}), "waving");
}

void SplashScreen::OnSceneLoaded(const std::string& scene) {
    // These two scenes are passed on the way and must not use up the first place in hasSeenFirst.
    if (scene == AppScenes::StartName || scene == AppScenes::InterimName) return;
    const bool isFirst = !std::exchange(hasSeenFirst, true);
    if (IsAdultApp()) {
        Object().Destroy();
    } else if (!isFirst || !CoversFirstScene()) {
        // A covered first scene gets no fade here; the splash then stays until another scene is
        // loaded or somebody calls Fade.
        Fade();
    }
}

Task<> SplashScreen::FadeAllSplash() {
    // With the 0.8 seconds of the fade, the splash is gone about two seconds after Fade.
    co_await GameTime(1200ms);
    Stage::Current().Cover = nullptr;
    // The page below can be touched while the picture is still fading.
    look->CatchesTouches = false;
    Tween& fade = Tween::Value(
        *this, [this] { return look->Alpha; }, [this](float alpha) { look->Alpha = alpha; }, 0, FadeSeconds);
    // The routine ends here while the tween runs on, so the object is destroyed by the tween's
    // end.
    fade.Done.Add(&Object(), &GameObject::Destroy);
}

}  // namespace App
