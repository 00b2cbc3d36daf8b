#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "app/shell/AppState.h"
#include "engine/core/Task.h"
#include "engine/scene/Scene.h"

namespace App {

struct Game;

// A folder of pictures that a scene shows.
struct ScenePictures {
    ScenePictures(std::string folder, float scale = 0) : Folder(std::move(folder)), Scale(scale) {}
    ScenePictures(const char* folder, float scale = 0) : Folder(folder), Scale(scale) {}

    std::string Folder;
    float Scale;  // how much larger than their pages they are shown; 0: like most in the scene
};

// How a scene is built, and what it needs.
struct AppScene {
    Scene::Builder Build;
    // They are read before it shows, and released when the app leaves it.
    std::vector<ScenePictures> Pictures = {};
    // More of them, which depend on the day or the hour.
    std::function<std::vector<ScenePictures>()> PicturesOfNow = {};
    // How much larger than their pages most of them are shown.
    float PictureScale = 1;
    // The downloadable pack that it needs. In the edition of its own game it is built in.
    std::string Pack = {};
    // Music, and what is to be heard in it besides the common effects; decoded before it shows.
    std::vector<std::string> Sounds = {};
    int FrameRate = 0;  // in a second; 0: as usual
    // It hides the GameLoaderSplash itself, once there is something to see.
    bool UncoversItself = false;
};

// What the app consists of. Each room adds its own before the app starts:
//
//     void AddMenu(AppScenes& app) {
//         app.AddLasting<MainMenuTarget>();
//         app.Add(AppState::MainMenu, {.Build = BuildMainMenu, .Pictures = {"menu"}});
//     }
class AppScenes final : public Tracked {
public:
    static constexpr std::string_view StartName = "Start";
    static constexpr std::string_view InterimName = "Interim";  // blank, between two others

    explicit AppScenes(Scene& scene);
    ~AppScenes();
    static AppScenes& Current();

    // The scene of a state. That of a game world is also the first one of its own edition.
    void Add(AppState state, AppScene made) { scenes[state] = std::move(made); }
    void Add(AppState state, Scene::Builder build) { Add(state, AppScene{.Build = std::move(build)}); }
    bool Has(AppState state) const { return scenes.contains(state); }
    const AppScene& Get(AppState state) const { return scenes.at(state); }

    // A game, with its scene if it has one yet; see Game.h.
    void Add(Game game);
    // In the order in which they were added.
    const std::vector<Game>& GetGames() const { return games; }
    // Without any facts for a page, or when nobody has added the game.
    const Game& GetGame(AppState state) const;
    // The game that an edition is made for, or MainMenu.
    AppState GetGameOf(AppType edition) const;
    // Whether people can play it.
    bool IsReady(AppState game) const;

    // What lasts for the run, a SingleInstance; built in this order when the app starts, and anew
    // after a reset.
    template <typename T>
    void AddLasting() {
        AddLasting([](GameObject& root) { root.Add<T>(); });
    }
    void AddLasting(Scene::Builder build) { lasting.push_back(std::move(build)); }

    // What has to be done while the splash shows, one after the other.
    void AddPreparation(std::function<Task<>()> prepare) { preparations.push_back(std::move(prepare)); }
    const std::vector<std::function<Task<>()>>& GetPreparations() const { return preparations; }

    // Clears the scene, as soon as the present event is over, and begins with the splash.
    void Start(std::function<void()> onceCleared = {});
    // Whether that was more than once in this run.
    bool IsRestarted() const { return starts > 1; }

private:
    void Build(const std::function<void()>& onceCleared);

    Scene& scene;
    std::map<AppState, AppScene> scenes;
    std::vector<Game> games;
    std::vector<Scene::Builder> lasting;
    std::vector<std::function<Task<>()>> preparations;
    int starts = 0;
};

}  // namespace App
