#pragma once

#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "app/shell/AppScenes.h"
#include "app/shell/AppState.h"
#include "engine/audio/SoundClip.h"
#include "engine/core/Event.h"
#include "engine/graphics/Color.h"
#include "engine/graphics/Pictures.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SingleInstance.h"

namespace App {

// The app's controller: takes it from one state to the next and keeps what lasts for the run.
//
//     AppSystem::ChangeState(AppState::Game3);
//     AppSystem::ReturnToMain();
//
// On the way lies a blank scene, in which everything of the old one is released before the new
// one is built.
class AppSystem final : public SingleInstance<AppSystem> {
public:
    // Returns at once. Of several changes the newest one wins.
    static void ChangeState(AppState state);
    // To where games are chosen: the kids' menu, or the first scene of a game with an edition of its own.
    static void ReturnToMain();
    // The menu of games shows this one when it opens: somebody has asked for it elsewhere.
    std::optional<AppState> GameToShow;
    static AppState GetCurrentState() { return Instance()->currentState; }

    // For those who live over all scenes: it comes while the old scene still stands, with the old and
    // the new state.
    Event<AppState, AppState> Leaving;

    // Another scene of the same game, by the same way; unless the app is leaving the game.
    static void LoadSceneAfterClean(std::string name, AppScene scene,
                                    std::string textKey = "_GameLoaderSplashScreen_LoadingText_LoadingMenu");
    // Lets an object outlive the scenes of a game, until the app leaves that game.
    static void KeepForGame(GameObject& object);

    // Reads a folder of pictures for the present scene. The cover over a new scene stays until no
    // picture has been asked for or has come for a second.
    static Task<> LoadPictures(std::string folder, float scale = 1);
    static bool AreAtlasesStillLoading();

    // Flags that live for one run.
    static int GetSessionFlag(std::string_view name);
    static void SetSessionFlag(std::string_view name, int value);

    // Which of the games that have to be downloaded are on this phone; see GGame_AssetLoader.
    static const std::set<AppState>& GetDownloadedGames() { return Instance()->downloadedGames; }
    static void SetGameDownloadState(AppState game, bool isDownloaded);
    Event<> DownloadedGamesChanged;

    // What the makers may know: which page is looked at, which button is pressed.
    static void LogNewScreenEvent(std::string_view screen);
    static void LogSubScreen(std::string_view page);
    static void LogButtonEvent(std::string_view button, std::string_view page = {}, std::string_view subPage = {});

    // As the makers know a screen; brushings carry that of their game.
    static std::string_view GetScreenName(AppState state);

    // A child's picture, in winter clothes through the whole run when that begins in the season.
    static Sprite GetProfileAvatar(int avatar);
    static constexpr int AvatarCount = 18;
    // A child's colours, by its picture.
    static Color GetProfileColorFromIndex(int avatar);
    static Color GetProfileNameTagColorFromIndex(int avatar);
    // The colour that stands for a side of the mouth everywhere.
    static Color DirectionColor(Direction side);

private:
    friend class RegionLoader;

    void OnFirstCreated() override;

    static void EnterFirst(AppState state);
    Task<> Launch(AppState state);
    Task<> Switch(AppState state);
    // What the state asks of the phone.
    static void Prepare(AppState state);
    Task<> Enter(AppState state);
    Task<> Open(std::string name, AppScene scene);
    Task<> CleanAndLoadNextScene(std::string name, AppScene scene, std::string textKey);
    Task<> LoadScene(std::string name, Scene::Builder build);

    AppState currentState = AppState::Login;
    AppState previousState = AppState::Login;
    std::vector<Ref<GameObject>> objectsOfGame;
    std::vector<PictureGroup> pictures;                    // of the present scene
    std::vector<std::shared_ptr<const SoundClip>> sounds;  // likewise
    Duration lastPictures = -1h;                           // in game time, when some were asked for or came

    bool isWinter = false;
    std::map<std::string, int, std::less<>> sessionFlags;
    std::set<AppState> downloadedGames;
    int changes = 0;  // that somebody has asked for
    bool isLeaving = false;
    TaskScope launching;
    TaskScope switching;
};

}  // namespace App
