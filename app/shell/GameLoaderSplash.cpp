#include "app/shell/GameLoaderSplash.h"

#include <algorithm>
#include <utility>

#include "app/shell/AppCanvas.h"
#include "app/shell/AppScenes.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/AppSystem.h"
#include "app/shell/BlinkAnimator.h"
#include "app/shell/Game.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/LoadingRing.h"
#include "app/shell/Texts.h"
#include "engine/core/Waits.h"
#include "engine/graphics/Stage.h"
#include "engine/motion/Tween.h"
#include "engine/net/Json.h"
#include "engine/storage/Resources.h"
#include "engine/ui/Group.h"

namespace App {

namespace {

constexpr float OverdueSeconds = 30;
constexpr float FadeSeconds = 1;
constexpr float LargestScale = 1.03f;  // in which a game's picture shows

Duration ToDuration(float seconds) {
    return std::chrono::duration_cast<Duration>(std::chrono::duration<float>(seconds));
}

}  // namespace

void GameLoaderSplash::OnFirstCreated() {
    Object().Name = "GameLoaderSplash";
    canvas = &AddCanvas(Object(), Cover::Loader);
    const std::string table = Resources::Current().ReadText("pictures/splash/colours").value_or("{}");
    colours = FromJson<std::map<std::string, std::string>>(table).value_or(std::map<std::string, std::string>());
}

Task<> GameLoaderSplash::Prepare(AppState next) {
    const std::string_view name = AppScenes::Current().GetGame(next).Picture;
    if (!name.empty()) Instance()->picture = co_await LoadPictures("splash/" + std::string(name), LargestScale);
}

void GameLoaderSplash::Show(AppState next, float delaySeconds) {
    GameLoaderSplash& self = *Instance();
    self.StopRoutines();
    self.StartRoutine(self.ShowAfter(next, delaySeconds));
}

void GameLoaderSplash::ShowStill() {
    GameLoaderSplash& self = *Instance();
    self.StopRoutines();
    self.PutCover(Sprite(std::make_shared<PixelPicture>(Stage::Current().TakePicture())), Colors::White);
}

void GameLoaderSplash::Remove() {
    GameLoaderSplash& self = *Instance();
    self.StopRoutines();
    if (self.cover) self.cover->Destroy();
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
    if (!self.cover || self.text == nullptr) return;
    // An error takes several lines.
    self.text->GetBox().Object().Parent()->Get<Box>()->SetSize({820, text.contains('\n') ? 200.0f : 110.0f});
    self.text->SetText(std::move(text));
    self.abort->Object().SetActive(offersToAbort);
}

Task<> GameLoaderSplash::ShowAfter(AppState next, float delaySeconds) {
    if (delaySeconds > 0) co_await GameTime(ToDuration(delaySeconds));
    Build(next);
}

Color GameLoaderSplash::GetColour(AppState game) {
    const auto& colours = Instance()->colours;
    const auto colour = colours.find(std::string(AppScenes::Current().GetGame(game).Picture));
    return colour != colours.end() ? *Color::Parse(colour->second) : Palette::Sky;
}

Image& GameLoaderSplash::PutCover(const Sprite& picture, Color colour) {
    if (cover) cover->Destroy();
    waited = 0;
    text = nullptr;
    abort = nullptr;
    Image& ground = canvas->Put<Image>(Fill(), picture, colour);
    ground.Object().Add<Group>();
    cover = ground.Object();
    return ground;
}

void GameLoaderSplash::Build(AppState next) {
    const bool isMenu = next <= AppState::MainMenu;
    const std::string name(AppScenes::Current().GetGame(next).Picture);
    const Image& ground = PutCover(Sprite(), GetColour(next));
    // Lying down there is less room.
    Box& content = ground.Put<Box>(At(Anchor::Center, {0, 0}, {1080, 1600}));
    content.Object().Transform.SetScale(AppStartHook::Current().IsPortrait() ? 1 : 0.65f);
    const float side = std::min(canvas->GetBox().GetSize().X, 1080.0f) * 0.95f;
    const Place at = At(Anchor::Center, {0, 200}, name.empty() ? Vector2(480, 440) : Vector2(side, side));
    if (name.empty()) {
        PutNubo(content, at, "waving");
    } else {
        content.Put<Image>(at, GetPicture("splash/" + name)).KeepsAspect = true;
    }
    content.Put<LoadingRing>(At(Anchor::Center, {0, -390}, {110, 110}));
    Image& plate = content.Put<Image>(At(Anchor::Center, {0, -555}, {820, 110}), Shapes::Rounded(55), Palette::Paper);
    text = &plate.Put<Label>(Fill(16),
                             Text(isMenu ? "_GameLoaderSplashScreen_LoadingText_LoadingMenu"
                                         : "_GameLoaderSplashScreen_LoadingText_LoadingGame"),
                             Texts::Centered);
    text->FitBetween(28, Texts::Centered.Size);
    abort = &PutButton(content, At(Anchor::Center, {0, -725}, {420, 110}), Text("_GenericPopup_Cancel"), Palette::Plum);
    abort->Clicked.Add(this, [] {
        GlobalSoundManager::PlayButtonSound(false);
        AppSystem::ReturnToMain();
    });
    abort->Object().SetActive(false);
}

Task<> GameLoaderSplash::HideAfter(float delaySeconds) {
    if (delaySeconds > 0) co_await GameTime(ToDuration(delaySeconds));
    if (!cover) co_return;
    if (AppSystem::GetCurrentState() != AppState::MainMenu) {
        SetText(Text("_GameLoaderSplashScreen_LoadingText_LoadingFinished"));
    }
    Group& look = *cover->Get<Group>();
    look.CatchesTouches = false;
    Tween& fade = Tween::Value(
        look, [&look] { return look.Alpha; }, [&look](float alpha) { look.Alpha = alpha; }, 0, FadeSeconds);
    fade.Done.Add(&look.Object(), &GameObject::Destroy);
}

void GameLoaderSplash::OnFrame() {
    if (!cover || (abort != nullptr && abort->Object().IsActive())) return;  // what went wrong stays
    waited += FrameSeconds();
    if (waited < OverdueSeconds) return;
    if (text == nullptr) Build(AppSystem::GetCurrentState());
    waited = 0;
    SetText(Text("_GameLoaderSplashScreen_LoadingText_LoadingOverdue"), true);
}

}  // namespace App
