/*
 * Builds a cover on a canvas of its own from the game's entry in AppScenes, and takes it away at
 * once or by fading. Prepare has to finish before Show if the picture is to be loaded by then. The
 * static methods work on the single instance, whose text and abort button live inside the cover,
 * so they are touched only while there is one. Each frame adds to the waiting time until the
 * button to give up appears.
 */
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
#include "engine/graphics/Stage.h"
#include "engine/motion/Tween.h"
#include "engine/net/Json.h"
#include "engine/storage/Resources.h"
#include "engine/ui/BackKey.h"
#include "engine/ui/Group.h"

namespace App {

namespace {

constexpr float OverdueSeconds = 30;
constexpr float FadeSeconds = 1;
constexpr float LargestScale = 1.03f;  // in which a game's picture shows

}  // namespace

// A missing or unreadable table of colours ends as an empty map, and GetColour then falls back to
// the sky colour.
void GameLoaderSplash::OnFirstCreated() {
    Object().Name = "GameLoaderSplash";
    canvas = &AddCanvas(Object(), Cover::Loader);
    const std::string table = Resources::Current().ReadText("pictures/splash/colours").value_or("{}");
    colours = FromJson<std::map<std::string, std::string>>(table).value_or(std::map<std::string, std::string>());
}

// The loaded group is kept in the instance until another one replaces it. A state without a
// picture loads nothing, as Show draws the figure for it.
Task<> GameLoaderSplash::Prepare(AppState next) {
    const std::string_view name = AppScenes::Current().GetGame(next).Picture;
    if (!name.empty()) Instance()->picture = co_await LoadPictures("splash/" + std::string(name), LargestScale);
}

void GameLoaderSplash::Remove() {
    if (IsShown()) Instance()->cover->Destroy();
    Stage::Current().Cover = nullptr;
}

// Stays true while the cover fades, since the object is destroyed only at the end of that.
bool GameLoaderSplash::IsShown() {
    return bool(Instance()->cover);
}

// Each call also sets the button: without the second argument, a new text takes the offer to abort
// away again.
void GameLoaderSplash::SetText(std::string text, bool offersToAbort) {
    GameLoaderSplash& self = *Instance();
    if (!self.cover) return;
    // An error takes several lines.
    self.text->GetBox().Object().Parent()->Get<Box>()->SetSize({820, text.contains('\n') ? 200.0f : 110.0f});
    self.text->SetText(std::move(text));
    self.abort->Object().SetActive(offersToAbort);
}

Color GameLoaderSplash::GetColour(AppState game) {
    const auto& colours = Instance()->colours;
    const auto colour = colours.find(std::string(AppScenes::Current().GetGame(game).Picture));
    return colour != colours.end() ? *Color::Parse(colour->second) : Palette::Sky;
}

void GameLoaderSplash::Show(AppState next) {
    GameLoaderSplash& self = *Instance();
    // Also ends a cover that is still fading, so that there are never two.
    Remove();
    self.waited = 0;
    // Goes by the order of the states: whatever stands up to MainMenu gets the words for the menu.
    const bool isMenu = next <= AppState::MainMenu;
    const std::string name(AppScenes::Current().GetGame(next).Picture);
    const Image& ground = self.canvas->Put<Image>(Fill(), GetColour(next));
    // Hide needs this group to fade the whole cover and to let touches through.
    ground.Object().Add<Group>();
    self.cover = ground.Object();
    // Lying down there is less room.
    Box& content = ground.Put<Box>(At(Anchor::Center, {0, 0}, {1080, 1600}));
    content.Object().Transform.SetScale(AppStartHook::Current().IsPortrait() ? 1 : 0.65f);
    // The picture takes 95% of the width, up to a limit: 760 on a canvas 800 wide, 1026 on one of
    // 1080 or more.
    const float side = std::min(self.canvas->GetBox().GetSize().X, 1080.0f) * 0.95f;
    const Place at = At(Anchor::Center, {0, 200}, name.empty() ? Vector2(480, 440) : Vector2(side, side));
    if (name.empty()) {
        PutNubo(content, at, "waving");
    } else {
        content.Put<Image>(at, GetPicture("splash/" + name)).KeepsAspect = true;
    }
    content.Put<LoadingRing>(At(Anchor::Center, {0, -390}, {110, 110}));
    Image& plate = content.Put<Image>(At(Anchor::Center, {0, -555}, {820, 110}), Shapes::Rounded(55), Palette::Paper);
    self.text = &plate.Put<Label>(Fill(16),
                                  Text(isMenu ? "_GameLoaderSplashScreen_LoadingText_LoadingMenu"
                                              : "_GameLoaderSplashScreen_LoadingText_LoadingGame"),
                                  Texts::Centered);
    self.text->FitBetween(28, Texts::Centered.Size);
    self.abort =
        &PutButton(content, At(Anchor::Center, {0, -725}, {420, 110}), Text("_GenericPopup_Cancel"), Palette::Plum);
    self.abort->Clicked.Add(&self, [] {
        GlobalSoundManager::PlayButtonSound(false);
        AppSystem::ReturnToMain();
    });
    self.abort->Object().SetActive(false);
    // The back key does the same as the button, and nothing while the button is hidden.
    self.cover->Add<BackKey>().Pressed.Add(self.abort, [&self] {
        if (self.abort->Object().IsActive()) self.abort->Clicked.Raise();
    });
    Stage::Current().Cover = *self.canvas;
}

void GameLoaderSplash::Hide() {
    if (!IsShown()) return;
    Stage::Current().Cover = nullptr;
    if (AppSystem::GetCurrentState() != AppState::MainMenu) {
        SetText(Text("_GameLoaderSplashScreen_LoadingText_LoadingFinished"));
    }
    Group& look = *Instance()->cover->Get<Group>();
    // During the fade the page below can already be used, by touch and by the back key.
    look.CatchesTouches = false;
    // A second call during the fade finds no key any more.
    if (BackKey* key = Instance()->cover->Get<BackKey>()) key->Destroy();
    Tween& fade = Tween::Value(
        look, [&look] { return look.Alpha; }, [&look](float alpha) { look.Alpha = alpha; }, 0, FadeSeconds);
    fade.Done.Add(&look.Object(), &GameObject::Destroy);
}

void GameLoaderSplash::OnFrame() {
    if (!cover || abort->Object().IsActive()) return;  // what went wrong stays
    waited += FrameSeconds();
    if (waited < OverdueSeconds) return;
    // The count stands still while the button is there and begins anew after it: if another text
    // removes the button at 40 seconds, the next offer comes at 70.
    waited = 0;
    SetText(Text("_GameLoaderSplashScreen_LoadingText_LoadingOverdue"), true);
}

}  // namespace App
