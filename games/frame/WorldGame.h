#pragma once

#include <functional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "app/session/ParentsEntry.h"
#include "app/shell/Game.h"
#include "engine/scene/SingleInstance.h"
#include "games/frame/GameLook.h"

namespace App {

enum class WorldScene { Login, Menu, Level };

// A page of a game's own for parents, and how it stands in their list.
struct ParentsPage {
    const char* Sign;
    const char* Text;  // its key
    ParentsEntry::Page Put;
};

// What a bigger game consists of. Every scene names its pictures; the first one is built by the
// frame.
struct WorldGameParts {
    AppScene Login = {};
    AppScene Menu = {};  // a game without one is still to come: only its own edition opens, as far as its list
    AppScene Level = {};
    std::string Music = {};  // of the list of children
    float MusicVolume = 0.4f;
    std::function<std::string()> ChooseMusic = {};  // where it depends on them
    bool RestartsMusic = false;                     // also when it plays already
    std::string Pack = {};
    GameLook Look = {};
    // Adds the store of children to the object that lasts for the visit. A log-out does so too, to
    // send what they have reached; none of the game's pictures are there then.
    std::function<void(GameObject& kept)> Store;
    // Adds what else lasts for the visit.
    std::function<void(GameObject& kept)> Keep = {};
    std::vector<ParentsPage> ForParents = {};
    bool DashboardNeedsGame = false;       // parents sign up for theirs once a child has played
    bool DashboardTakesAllBrushes = true;  // else only those of our make
};

// One line for each game:
//
//     void AddSky(AppScenes& app) {
//         AddWorldGame(app, {.State = AppState::Sky, .Picture = "sky", …},  // see Game.h
//                      {.Login = {.Pictures = {"sky-login"}},
//                       .Menu = {.Build = BuildSkyMenu, .Pictures = {"sky-menu"}},
//                       .Level = {.Build = BuildSkyLevel, .Pictures = {"sky"}},
//                       .Music = "sky/joy",
//                       .Pack = "Sky_AssetPack",
//                       .Look = SkyLook,
//                       .Store = [](GameObject& kept) { kept.Add<Sky_GameData>(); }});
//     }
void AddWorldGame(AppScenes& app, Game game, WorldGameParts parts);

// The visit to one of the bigger games: it begins when the app goes there, and ends when it goes
// elsewhere. What has to last between the scenes of the game lies on the same object.
//
//     WorldGame::Open(WorldScene::Level);  // also restarts it
//     WorldGame::Leave();
class WorldGame final : public SingleInstance<WorldGame> {
public:
    WorldGame(AppState game, WorldGameParts parts) : game(game), parts(std::move(parts)) {}

    static void Open(WorldScene scene);
    // Saves, and goes back to where the game was chosen: the kids' menu, or the list of children
    // where the game is an edition of its own.
    static void Leave();

    AppState GetGame() const { return game; }
    WorldScene GetCurrentScene() const { return scene; }
    const WorldGameParts& GetParts() const { return parts; }
    // Whether the list of children opens for the first time in this visit. Only then it syncs and
    // starts by itself.
    bool IsFirstOpening() const { return isFirstOpening; }
    // The kids' app goes on with the child who came in, whoever was chosen here.
    void BringBackChild() const;
    // True the first time that somebody asks for it in this visit.
    bool Once(std::string_view what) { return done.emplace(what).second; }

    void OnQuit() override { BringBackChild(); }

private:
    void OnFirstCreated() override;

    const AppState game;
    const WorldGameParts parts;
    WorldScene scene = WorldScene::Login;
    bool isFirstOpening = true;
    std::string childWhoCameIn;  // as RewardPost calls it
    std::set<std::string, std::less<>> done;
};

}  // namespace App
