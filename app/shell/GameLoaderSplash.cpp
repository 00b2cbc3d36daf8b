#include "app/shell/GameLoaderSplash.h"

#include <utility>

#include "app/shell/AppCanvas.h"
#include "app/shell/AppSystem.h"
#include "app/shell/LoadingRing.h"
#include "app/shell/Texts.h"
#include "engine/core/Waits.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Group.h"

namespace App {

namespace {

constexpr float OverdueSeconds = 30;
constexpr float FadeSeconds = 1;

Duration ToDuration(float seconds) {
    return std::chrono::duration_cast<Duration>(std::chrono::duration<float>(seconds));
}

}  // namespace

void GameLoaderSplash::OnFirstCreated() {
    Object().Name = "GameLoaderSplash";
    canvas = &AddCanvas(Object(), Cover::Loader);
}

void GameLoaderSplash::Show(AppState next, float delaySeconds) {
    GameLoaderSplash& self = *Instance();
    self.StopRoutines();
    self.StartRoutine(self.ShowAfter(next, delaySeconds));
}

void GameLoaderSplash::Hide(float delaySeconds) {
    GameLoaderSplash& self = *Instance();
    self.StopRoutines();
    self.StartRoutine(self.HideAfter(delaySeconds));
}

bool GameLoaderSplash::IsShown() {
    return bool(Instance()->cover);
}

void GameLoaderSplash::SetText(std::string text, bool offersToAbort) {
    GameLoaderSplash& self = *Instance();
    if (!self.cover) return;
    self.text->SetText(std::move(text));
    self.text->Tint = Palette::Ink;
    self.abort->Object().SetActive(offersToAbort);
}

void GameLoaderSplash::ShowFailure(std::string text) {
    if (!IsShown()) return;
    SetText(std::move(text), true);
    Instance()->text->Tint = Color::Rgb(0xff0000);
}

Task<> GameLoaderSplash::ShowAfter(AppState next, float delaySeconds) {
    if (delaySeconds > 0) co_await GameTime(ToDuration(delaySeconds));
    Build(next);
}

void GameLoaderSplash::Build(AppState next) {
    if (cover) cover->Destroy();
    waited = 0;
    Image& ground = canvas->Put<Image>(Fill(), Palette::Sky);
    ground.Object().Add<Group>();
    cover = ground.Object();
    ground.Put<Image>(At(Anchor::Center, {0, 160}, {480, 440}), GetPicture("nubo/waving")).KeepsAspect = true;
    ground.Put<LoadingRing>(At(Anchor::Center, {0, -180}, {110, 110}));
    text = &ground.Put<Label>(At(Anchor::Center, {0, -310}, {820, 120}),
                              Text(next == AppState::MainMenu ? "_GameLoaderSplashScreen_LoadingText_LoadingMenu"
                                                              : "_GameLoaderSplashScreen_LoadingText_LoadingGame"),
                              Texts::Centered);
    abort = &PutButton(ground, At(Anchor::Center, {0, -440}, {420, 110}), Text("_GenericPopup_Cancel"), Palette::Plum);
    abort->Clicked.Add(this, &AppSystem::ReturnToMain);
    abort->Object().SetActive(false);
}

Task<> GameLoaderSplash::HideAfter(float delaySeconds) {
    if (delaySeconds > 0) co_await GameTime(ToDuration(delaySeconds));
    if (!cover) co_return;
    Group& look = *cover->Get<Group>();
    look.CatchesTouches = false;
    Tween& fade = Tween::Value(
        look, [&look] { return look.Alpha; }, [&look](float alpha) { look.Alpha = alpha; }, 0, FadeSeconds);
    fade.Done.Add(&look.Object(), &GameObject::Destroy);
}

void GameLoaderSplash::OnFrame() {
    if (!cover) return;
    waited += FrameSeconds();
    if (waited < OverdueSeconds) return;
    waited = 0;
    SetText(Text("_GameLoaderSplashScreen_LoadingText_LoadingOverdue"), true);
}

}  // namespace App
