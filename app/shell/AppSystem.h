#pragma once

#include <map>
#include <set>
#include <string>
#include <string_view>

#include "app/shell/AppState.h"
#include "engine/graphics/Color.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SingleInstance.h"

namespace App {

// The scenes that the app can switch to. Each game and each page over everything registers its
// own at start.
class AppScenes final : public Tracked {
public:
    AppScenes();
    static AppScenes& Current();

    void Add(AppState state, Scene::Builder build) { scenes[state] = std::move(build); }
    // A game that nobody has registered is still to come.
    bool Has(AppState state) const { return scenes.contains(state); }
    const Scene::Builder& Get(AppState state) const { return scenes.at(state); }

private:
    std::map<AppState, Scene::Builder> scenes;
};

// The app's controller: takes it from one state to the next and keeps what lasts for the run.
//
//     AppSystem::ChangeState(AppState::Game3);
//     AppSystem::ReturnToMain();
class AppSystem final : public SingleInstance<AppSystem> {
public:
    // Returns at once. Of several changes the newest one wins.
    static void ChangeState(AppState state);
    static void ReturnToMain();
    static AppState GetCurrentState();

    // Flags that live for one run.
    static int GetSessionFlag(std::string_view name);
    static void SetSessionFlag(std::string_view name, int value);

    // Which of the games that have to be downloaded are on this phone.
    static const std::set<AppState>& GetDownloadedGames();
    static void SetGameDownloadState(AppState game, bool isDownloaded);
    // Asks before it deletes.
    static void DeleteGameAssets(AppState game);

    // What the makers may know: which page is looked at, which button is pressed.
    static void LogNewScreenEvent(std::string_view screen);
    static void LogSubScreen(std::string_view page);
    static void LogButtonEvent(std::string_view button, std::string_view page = {}, std::string_view subPage = {});

    // A child's colours, by its picture.
    static Color GetProfileColorFromIndex(int avatar);
    static Color GetProfileNameTagColorFromIndex(int avatar);
    // The colour that stands for a side of the mouth everywhere.
    static Color DirectionColor(Direction side);
};

}  // namespace App
