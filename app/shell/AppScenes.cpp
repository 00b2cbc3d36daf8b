/*
 * Keeps the scenes and games that the app consists of and starts the app from them. Start only
 * plants a Restart component in the scene. At the end of the frame this calls Build, which clears
 * the scene, runs onceCleared, builds the lasting objects and loads the first scene.
 */
#include "app/shell/AppScenes.h"

#include <algorithm>

#include "app/shell/Game.h"
#include "app/shell/RegionLoader.h"
#include "engine/core/Waits.h"

namespace App {

namespace {

AppScenes* current = nullptr;

// Does it at the end of the frame, just before all that has been cleared is freed. Tasks that wait in
// there would else go on in an app without its services.
class Restart final : public Component {
public:
    explicit Restart(std::function<void()> restart) : restart(std::move(restart)) {}
    void OnCreated() override { StartRoutine(RestartSoon()); }

private:
    Task<> RestartSoon() {
        co_await EndOfFrame();
        restart();
    }

    const std::function<void()> restart;
};

}  // namespace

AppScenes::AppScenes(Scene& scene) : scene(scene) {
    current = this;
}

AppScenes::~AppScenes() {
    current = nullptr;
}

AppScenes& AppScenes::Current() {
    return *current;
}

void AppScenes::Add(Game game) {
    // Copied before the next line moves the game away.
    if (game.Scene.Build) Add(game.State, game.Scene);
    games.push_back(std::move(game));
}

const Game& AppScenes::GetGame(AppState state) const {
    // Static, because a reference to it is returned.
    static const Game unknown;
    const auto found = std::ranges::find(games, state, &Game::State);
    return found != games.end() ? *found : unknown;
}

AppState AppScenes::GetGameOf(AppType edition) const {
    // From MOLARIXAPP on the games aren't searched: these editions get the menu.
    if (edition >= AppType::MOLARIXAPP) return AppState::MainMenu;
    const auto found = std::ranges::find(games, edition, &Game::Edition);
    return found != games.end() ? found->State : AppState::MainMenu;
}

bool AppScenes::IsReady(AppState game) const {
    return Has(game) && GetGame(game).IsReady;
}

void AppScenes::Start(std::function<void()> onceCleared) {
    scene.Build(nullptr, [&](GameObject& root) {
        root.Add<Restart>([this, onceCleared = std::move(onceCleared)] { Build(onceCleared); });
    });
}

void AppScenes::Build(const std::function<void()>& onceCleared) {
    ++starts;
    scene.Clear();
    // Runs between old and new: LogoutAndReset deletes the settings here, before the lasting
    // objects are built again.
    if (onceCleared) onceCleared();
    for (const Scene::Builder& build : lasting) scene.Build(nullptr, build);
    scene.Load(std::string(StartName), [](GameObject& root) { root.Add<RegionLoader>(); });
}

}  // namespace App
