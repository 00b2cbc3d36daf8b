/*
 * Moves the app between its states and holds the pictures, sounds and objects that belong to the
 * present one. ChangeState starts Switch directly or, for a game that has to be downloaded,
 * through Launch. Switch tells listeners, covers the screen, loads the blank scene, lets go of the
 * old resources and hands over to Enter and Open, which read and build the new scene.
 * LoadSceneAfterClean takes a shorter way within one game. Both ways run in the task scope
 * "switching", which is cleared before a new run starts, so one transition at a time is under way.
 * The static functions work on Instance(), which has to exist first.
 */
#include "app/shell/AppSystem.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cstddef>
#include <iterator>
#include <utility>

#include "app/shell/AppScenes.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/CloudServices.h"
#include "app/shell/GGame_AssetLoader.h"
#include "app/shell/Game.h"
#include "app/shell/GameLoaderSplash.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/LoadingOverlay.h"
#include "app/shell/MXDebug.h"
#include "app/shell/Sdk.h"
#include "app/shell/Services.h"
#include "app/shell/SoundManager.h"
#include "app/shell/SplashScreen.h"
#include "app/shell/Texts.h"
#include "engine/audio/Sounds.h"
#include "engine/core/EnumName.h"
#include "engine/core/Loop.h"
#include "engine/core/Waits.h"
#include "engine/device/Phone.h"
#include "engine/graphics/Stage.h"
#include "engine/storage/Settings.h"
#include "engine/ui/Palette.h"

namespace App {

namespace {

constexpr Duration PicturesRest = 1s;  // without any: all are there

constexpr bool IsMenu(AppState state) {
    // Relies on the order of AppState: Login and MainMenu stand before Game1.
    return state < AppState::Game1;
}

std::string SceneName(AppState state) {
    // Scenes bear the name of their enumerator. Switch compares the loaded scene's name with this
    // one to recognise the login, so both have to be made here.
    return std::string(EnumName(state));
}

// The colours come again and again, so that all avatars differ from their neighbours.
template <std::size_t Count>
Color ForAvatar(const std::array<Color, Count>& colors, int avatar) {
    // Clamped first, then wrapped: with six colours avatar 7 gets entry 1, and 25 becomes 17 and
    // gets entry 5.
    return colors[static_cast<std::size_t>(std::clamp(avatar, 0, AppSystem::AvatarCount - 1)) % Count];
}

template <std::size_t Count>
Color At(const std::array<Color, Count>& colors, int index) {
    // Unlike ForAvatar this does not wrap: an index past the end takes the last colour.
    return colors[static_cast<std::size_t>(std::clamp(index, 0, static_cast<int>(Count) - 1))];
}

}  // namespace

void AppSystem::OnFirstCreated() {
    Object().Name = "AppManager";
    Stage::Current().Background = IsAdultApp() ? Palette::Paper : Palette::Sky;
    isWinter = AppStartHook::Current().IsChristmasAvailable();
}

void AppSystem::ChangeState(AppState state) {
    if (!AppScenes::Current().Has(state)) {
        return MXDebug::LogWarning("There is no scene for " + std::string(EnumName(state)));
    }
    AppSystem& self = *Instance();
    // Launch has a scope of its own because it clears "switching" before it starts Switch; run in
    // there, it would end itself. A transition already under way goes on while the game is
    // prepared.
    if (GGame_AssetLoader::IsDownloadable(state)) return self.launching.Start(self.Launch(state));
    // Makes a Launch that is still waiting out of date.
    ++self.changes;
    self.switching.Clear();
    self.switching.Start(self.Switch(state));
}

// The app stays where it is until the game can start, and goes there only if nobody has gone
// elsewhere meanwhile.
Task<> AppSystem::Launch(AppState state) {
    GGame_AssetLoader& loader = *GGame_AssetLoader::Instance();
    // A second request during a download is dropped before it counts as a change, so the first one
    // stays valid.
    if (loader.IsAtWork()) co_return;
    // If this becomes 5 and somebody goes to the menu during the download, the counter stands at 6
    // afterwards and the launch ends quietly.
    const int change = ++changes;
    if (!co_await loader.Prepare(state) || change != changes) co_return;
    const std::string_view saveKey = AppScenes::Current().GetGame(state).SaveKey;
    // A game with a save key that is not in the settings yet counts as never played, and its first
    // start needs a connection. A game without a save key is never held back here.
    const bool isNew = !saveKey.empty() && !Services::Current().Settings.Has(saveKey);
    if (isNew && !AppStartHook::Current().HasInternetConnection()) {
        co_return GlobalUIController::ShowInternetConnectionError();
    }
    switching.Clear();
    switching.Start(Switch(state));
}

void AppSystem::ReturnToMain() {
    // Asks for the edition and not for the current app, which Switch overrides while a game is
    // open.
    ChangeState(AppScenes::Current().GetGameOf(AppStartHook::GetEdition()));
}

// There is no old scene to leave, so this skips the Leaving event, the cover and the blank scene,
// and leaves previousState as it is.
void AppSystem::EnterFirst(AppState state) {
    AppSystem& self = *Instance();
    self.currentState = state;
    Prepare(state);
    self.switching.Start(self.Enter(state));
}

void AppSystem::Prepare(AppState state) {
    AppStartHook& hook = AppStartHook::Current();
    const AppScenes& app = AppScenes::Current();
    const int wanted = app.Has(state) ? app.Get(state).FrameRate : 0;
    // With no rate of its own a menu gets 60 and a small game 30, while a game world keeps the
    // rate that is already set.
    if (wanted > 0 || !IsWorldGame(state)) {
        Loop::Current().SetFrameRate(wanted > 0 ? wanted : IsMenu(state) ? 60 : 30);
    }
    // The bigger games have lists and menus, too: their rounds keep the screen on.
    Services::Current().Phone.SetSleepTimeout(IsMiniGame(state) ? Phone::NeverSleep : hook.GetDefaultScreenTimeout());
    hook.SetPortrait(!app.GetGame(state).IsLandscape);
    if (!IsMenu(state)) GlobalSoundManager::PrepareVoiceTranslations();
}

Task<> AppSystem::Switch(AppState state) {
    AppStartHook& hook = AppStartHook::Current();
    const Game& game = AppScenes::Current().GetGame(state);
    previousState = std::exchange(currentState, state);
    // Until Open resets this, LoadSceneAfterClean does nothing; otherwise a late call from the old
    // game would clear this very transition.
    isLeaving = true;
    if (!hook.IsAdultApp()) hook.OverrideCurrentApp(IsMenu(state) ? AppStartHook::GetEdition() : game.Edition);
    LogNewScreenEvent("SCREEN: " + std::string(GetScreenName(state)));

    // currentState is already the new one here, so listeners have to take the old state from the
    // arguments.
    Leaving.Raise(previousState, state);
    hook.SetSinglePlayer(true);  // until two are chosen in the game
    LoadingOverlay::Hide();      // the page that waited hears no answer any more
    if (IsMenu(state)) SoundManager::StopMusic();
    // Asks the scene and not previousState: a switch that was cut short may have changed the state
    // while the login still stands.
    const bool isCovered = state != AppState::Login && GetScene().LoadedName() != SceneName(AppState::Login);
    // True if upright meets a landscape game or landscape meets an upright one, since one side
    // says portrait and the other landscape.
    const bool isTurning = hook.IsPortrait() == game.IsLandscape;
    if (isCovered) co_await GameLoaderSplash::Prepare(state);
    if (isCovered && !isTurning) {
        GameLoaderSplash::Show(state);
        // Lets the cover be drawn before the old scene goes. If the phone has to turn, the cover
        // comes later, over the blank scene.
        co_await NextFrame();
    }

    co_await LoadScene(std::string(AppScenes::InterimName), [](GameObject&) {});
    Prepare(state);  // nobody sees the old page turn
    if (isCovered && isTurning) GameLoaderSplash::Show(state);
    // The list is emptied before anything is destroyed, so an object that is kept during the
    // destruction cannot disturb the loop.
    for (const Ref<GameObject>& object : std::exchange(objectsOfGame, {})) {
        // The reference is empty if the object has gone by itself meanwhile.
        if (object) object->Destroy();
    }
    // Comes after the blank scene has been loaded and the kept objects destroyed, so that nothing
    // on screen still needs these.
    pictures.clear();
    sounds.clear();
    Stage::Current().ForgetPictures();
    co_await Enter(state);
}

Task<> AppSystem::Enter(AppState state) {
    co_await GameLoaderSplash::Prepare(state);  // a game shows it again between its scenes
    const AppScenes& app = AppScenes::Current();
    // A state without a scene of its own shows the splash picture instead.
    co_await Open(SceneName(state), app.Has(state) ? app.Get(state) : AppScene{.Build = SplashScreen::BuildPicture});
}

// Reads what the scene shows and plays, and begins it.
Task<> AppSystem::Open(std::string name, AppScene scene) {
    // Asked for at each opening, so the list can depend on the moment; its entries are read after
    // the fixed ones.
    if (scene.PicturesOfNow) std::ranges::move(scene.PicturesOfNow(), std::back_inserter(scene.Pictures));
    for (const auto& [folder, scale] : scene.Pictures) {
        const bool isGround = folder.starts_with("grounds/");  // which is as large as a page
        // A scale given with the folder wins, then 1 for grounds, then the scene's own. With a
        // PictureScale of 0.5, a ground without a scale is still read at 1.
        co_await LoadPictures(folder, scale > 0 ? scale : isGround ? 1 : scene.PictureScale);
    }
    for (const std::string& sound : scene.Sounds) sounds.push_back(co_await LoadSound(sound));
    // Reset before the scene is built, so that its builder may already ask for another scene.
    isLeaving = false;
    co_await LoadScene(std::move(name), std::move(scene.Build));
    GlobalUIController::HideLoadingLayer();
    if (scene.UncoversItself) co_return;
    // The builder may have asked for more pictures; each request or arrival makes the cover wait
    // another second.
    co_await Until([] { return !AreAtlasesStillLoading(); });
    GameLoaderSplash::Hide();
}

Task<> AppSystem::LoadScene(std::string name, Scene::Builder build) {
    // The callers release pictures and sounds right after this returns; the frame in between gives
    // the old scene time to go.
    GetScene().Load(std::move(name), std::move(build));
    co_await NextFrame();
}

void AppSystem::LoadSceneAfterClean(std::string name, AppScene scene, std::string textKey) {
    AppSystem& self = *Instance();
    if (self.isLeaving) return;
    self.switching.Clear();
    self.switching.Start(self.CleanAndLoadNextScene(std::move(name), std::move(scene), std::move(textKey)));
}

// Name, scene and key are taken by value because the task outlives the call that started it.
Task<> AppSystem::CleanAndLoadNextScene(std::string name, AppScene scene, std::string textKey) {
    GameLoaderSplash::Show(currentState);
    GameLoaderSplash::SetText(Text(textKey));
    co_await GameTime(500ms);
    if (scene.FrameRate > 0) Loop::Current().SetFrameRate(scene.FrameRate);
    co_await LoadScene(std::string(AppScenes::InterimName), [](GameObject&) {});
    // objectsOfGame is left alone here, in contrast to Switch: that is how kept objects reach the
    // game's next scene.
    pictures.clear();
    sounds.clear();
    Stage::Current().ForgetPictures();
    co_await Open(std::move(name), std::move(scene));
}

void AppSystem::KeepForGame(GameObject& object) {
    object.KeepAcrossScenes();
    // Without this entry the object would outlive the game as well, since Switch destroys just
    // what is listed.
    Instance()->objectsOfGame.emplace_back(object);
}

Task<> AppSystem::LoadPictures(std::string folder, float scale) {
    Instance()->lastPictures = Loop::Current().GameTime();
    // The namespace is needed: inside the class the bare name would find this function again.
    PictureGroup group = co_await Engine::LoadPictures(std::move(folder), scale);
    Instance()->lastPictures = Loop::Current().GameTime();
    // Holding the group keeps its pictures for the scene; clearing the list gives them up.
    Instance()->pictures.push_back(std::move(group));
}

bool AppSystem::AreAtlasesStillLoading() {
    // With the last picture at 12 s this is true up to and including 13 s. The initial value of
    // -1h makes it false at the start of a run if nothing has been read.
    return Loop::Current().GameTime() - Instance()->lastPictures <= PicturesRest;
}

int AppSystem::GetSessionFlag(std::string_view name) {
    const auto& flags = Instance()->sessionFlags;
    const auto found = flags.find(name);
    // A flag that was never set reads as 0, so it cannot be told from one set to 0.
    return found != flags.end() ? found->second : 0;
}

void AppSystem::SetSessionFlag(std::string_view name, int value) {
    Instance()->sessionFlags.insert_or_assign(std::string(name), value);
}

void AppSystem::SetGameDownloadState(AppState game, bool isDownloaded) {
    auto& games = Instance()->downloadedGames;
    // insert and erase both tell whether the set has changed, so reporting the same state twice
    // raises the event once.
    const bool isNew = isDownloaded ? games.insert(game).second : games.erase(game) != 0;
    if (isNew) Instance()->DownloadedGamesChanged.Raise();
}

std::string_view AppSystem::GetScreenName(AppState state) {
    if (state == AppState::Login) return "Start Screen";
    if (state == AppState::MainMenu) return "Main Menu";
    return AppScenes::Current().GetGame(state).ScreenName;
}

void AppSystem::LogNewScreenEvent(std::string_view screen) {
    CloudServices::Current().LogEvent("screen_view", {{"screen_name", std::string(screen)}});
}

void AppSystem::LogSubScreen(std::string_view page) {
    const AppState state = GetCurrentState();
    // Relies on the order of AppState: from Game10 on, game worlds included, the name stays empty
    // and only the page is told.
    const std::string_view screen = state <= AppState::Game9 ? GetScreenName(state) : std::string_view();
    LogNewScreenEvent("SCREEN: " + std::string(screen) + " > " + std::string(page));
}

void AppSystem::LogButtonEvent(std::string_view button, std::string_view page, std::string_view subPage) {
    std::string name(page);
    if (!subPage.empty()) name.append(" | ").append(subPage);
    if (!name.empty()) name += ": ";
    // The text made here is the name of the parameter, not its value: button "Play" on page "Shop"
    // with subpage "Hats" gives "Shop | Hats: Play", and without a page just "Play".
    CloudServices::Current().LogEvent("button_event", {{name.append(button), "button_pressed"}});
}

Sprite AppSystem::GetProfileAvatar(int avatar) {
    // Avatar 7 gives "avatars/07", or "avatars/winter-07" in a winter run; 40 is clamped to 17.
    return GetPicture(
        fmt::format("avatars/{}{:02}", Instance()->isWinter ? "winter-" : "", std::clamp(avatar, 0, AvatarCount - 1)));
}

Color AppSystem::GetProfileColorFromIndex(int avatar) {
    static constexpr std::array Colors{Color::Rgb(0xff8fb1), Color::Rgb(0xffb454), Color::Rgb(0xb79cf0),
                                       Color::Rgb(0x6ec6f5), Color::Rgb(0x4fd0c0), Color::Rgb(0x7ed957)};
    return ForAvatar(Colors, avatar);
}

Color AppSystem::GetProfileNameTagColorFromIndex(int avatar) {
    // Stands in the same order as the list in GetProfileColorFromIndex: an avatar takes the same
    // place in both, so they have to be changed together.
    static constexpr std::array Colors{Color::Rgb(0xd9487a), Color::Rgb(0xd97d0f), Color::Rgb(0x7d5cc9),
                                       Color::Rgb(0x1f86c4), Color::Rgb(0x12877a), Color::Rgb(0x3f9a1f)};
    return ForAvatar(Colors, avatar);
}

Color AppSystem::DirectionColor(Direction side) {
    // In the order of Direction. NONE is 4 and is clamped to 3, so it gets the colour of RIGHT.
    static constexpr std::array Colors{Color::Rgb(0x5bc6ee), Color::Rgb(0x72d856), Color::Rgb(0xff7585),
                                       Color::Rgb(0xffd258)};
    return At(Colors, static_cast<int>(side));
}

}  // namespace App
