/*
 * Registers the bigger games and carries a visit through its scenes. The login scene's builder
 * puts a WorldGame, the game's store and a ChildSync on one object that outlasts the scenes; Open
 * then moves between them, and Leave ends the visit or returns to the list. Progress that was not
 * sent in time has two more ways out: a routine that watches from the main menu, and the search
 * for unsent children. Both use SendChildren, which makes a store for the purpose and removes it
 * after the sync, so they first check that no other store is there.
 */
#include "games/frame/WorldGame.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <utility>

#include "app/account/UserAccount.h"
#include "app/profiles/GameData.h"
#include "app/session/RewardPost.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/AppSystem.h"
#include "app/shell/Texts.h"
#include "engine/core/EnumName.h"
#include "engine/core/Waits.h"
#include "games/frame/ChildStore.h"
#include "games/frame/ChildSync.h"
#include "games/frame/GameLogin.h"

namespace App {

namespace {

// The children of a game that isn't open are there only until they are sent, or another game opens.
void SendChildren(const std::function<void(GameObject& kept)>& addStore) {
    GameObject& kept = AppSystem::Instance()->Object().AddChild("Unsent children");
    AppSystem::KeepForGame(kept);
    addStore(kept);
    ChildSync& sync = kept.Add<ChildSync>();
    // Attached before the sync starts, so that even an immediate answer removes the object.
    sync.Synced.Add(&sync, [&kept] { kept.Destroy(); });
    sync.SyncAllProfiles();
}

// Names the children whose progress a log-out would lose, and sends it, one game after the other.
void FindUnsent(const Game& game, const WorldGameParts& parts, std::vector<std::string>& unsent) {
    const std::vector<std::string> names = ChildSync::GetUnsent(game.SaveKey);
    if (names.empty()) return;
    unsent.push_back(fmt::format("{}: {}", Text(game.Name), fmt::join(names, ", ")));
    // The names are reported even when nobody is logged in; only the sending needs an account.
    if (!UserAccount::Instance()->IsUserLoggedIn()) return;
    // SendChildren creates a store, so the next game in the same search finds one and is only
    // named. Its turn to be sent comes with a later search.
    if (ChildStore::Instance() == nullptr) return SendChildren(parts.Store);
    // A store that is there may belong to another game or to a sending under way. Only the open
    // game's own sync may be started here, and not twice.
    const bool isOpen = WorldGame::Instance() != nullptr && WorldGame::Instance()->GetGame() == game.State;
    if (isOpen && !ChildSync::Instance()->IsSyncing()) ChildSync::Instance()->SyncAllProfiles();
}

// Sends what a game has kept when it was left, or the app ended, before the backend knew it.
class UnsentRounds final : public Component {
public:
    UnsentRounds(std::string_view saveKey, std::function<void(GameObject& kept)> addStore)
        : saveKey(saveKey), addStore(std::move(addStore)) {}

private:
    void OnStart() override { StartRoutine(Watch()); }

    // Only a game that has been open can leave something.
    Task<> Watch() {
        // The check for a store keeps this routine from making a second one beside an open game or
        // another game's sending.
        const auto canAsk = [] {
            return AppSystem::GetCurrentState() == AppState::MainMenu && ChildStore::Instance() == nullptr &&
                   AppStartHook::Current().HasInternetConnection() && UserAccount::Instance()->IsUserLoggedIn();
        };
        while (true) {
            co_await Until(canAsk);
            // After the pause the loop looks again, so a sending that failed is repeated for as
            // long as something is left.
            if (ChildSync::IsInDoubt(saveKey) || !ChildSync::GetUnsent(saveKey).empty()) {
                SendChildren(addStore);
                co_await Delay(ChildSync::IsInDoubt(saveKey) ? 5s : 1min);
            } else if (ChildSync::IsUnseen(saveKey)) {
                co_await Delay(Arrival::WritingTime);
                // Asked again, because a game may have opened or the connection gone during the
                // wait.
                if (canAsk()) SendChildren(addStore);
            } else {
                // Nothing is left to send, so it sleeps until a store appears. The loop then waits
                // in canAsk until that store is gone again.
                co_await Until([] { return ChildStore::Instance() != nullptr; });
            }
        }
    }

    const std::string saveKey;
    const std::function<void(GameObject& kept)> addStore;
};

}  // namespace

void AddWorldGame(AppScenes& app, Game game, WorldGameParts parts) {
    game.IsReady = bool(parts.Menu.Build);
    game.Scene = parts.Login;
    // This and the lines below add to the login scene just copied in; before that copy they would
    // be overwritten.
    game.Scene.Pack = parts.Pack;
    if (!parts.Look.Ground.empty()) game.Scene.Pictures.emplace_back(parts.Look.Ground);
    game.Scene.UncoversItself = true;
    game.Scene.Build = [state = game.State, parts](GameObject& root) {
        // The list of children is this same scene, so it may be built again during a visit. The
        // visit and its store then have to stay as they are.
        if (WorldGame::Instance() == nullptr) {
            GameObject& kept = root.AddChild("WorldGame");
            kept.Add<WorldGame>(state, parts);
            parts.Store(kept);
            if (parts.Keep) parts.Keep(kept);
            kept.Add<ChildSync>();
        }
        BuildGameLogin(root);
    };
    app.AddLasting([key = game.SaveKey, addStore = parts.Store](GameObject& root) {
        root.KeepAcrossScenes();
        root.Add<UnsentRounds>(key, addStore);
    });
    // The last use of parts, which may therefore be moved; the builder and the routine above hold
    // copies of their own.
    AppStartHook::Current().FindingUnsent.Add(
        &app, [game, parts = std::move(parts)](std::vector<std::string>* unsent) { FindUnsent(game, parts, *unsent); });
    app.Add(std::move(game));
}

void WorldGame::OnFirstCreated() {
    AppSystem::KeepForGame(Object());
    childWhoCameIn = RewardPost::GetPlayingChild();
    AppSystem::Instance()->Leaving.Add(this, [this] { BringBackChild(); });
}

// Whatever its name is now.
void WorldGame::BringBackChild() const {
    if (!AppStartHook::Current().IsMXKidsApp()) return;
    // The child is looked up by key, since a profile may have been renamed meanwhile. Without a
    // match the remembered text itself serves as the name.
    const BrusherProfile* known = GameData::Instance()->GetProfileFromKey(childWhoCameIn);
    UserAccount::Instance()->SetActiveProfile(known != nullptr ? known->displayName : childWhoCameIn);
}

void WorldGame::Open(WorldScene next) {
    WorldGame& self = *Instance();
    ChildStore::Instance()->SAVE();
    // Holds the scene that is being left, not the next one: from Login to Menu it is true and the
    // text speaks of the game, from Level to Menu it is false and the text speaks of the menu.
    const bool isComingIn = std::exchange(self.scene, next) == WorldScene::Login;
    if (isComingIn) self.isFirstOpening = false;
    const AppScene& scene = next == WorldScene::Login  ? AppScenes::Current().Get(self.game)
                            : next == WorldScene::Menu ? self.parts.Menu
                                                       : self.parts.Level;
    AppSystem::LoadSceneAfterClean(std::string(EnumName(self.game)).append(EnumName(next)), scene,
                                   isComingIn || next == WorldScene::Level
                                       ? "_GameLoaderSplashScreen_LoadingText_LoadingGame"
                                       : "_GameLoaderSplashScreen_LoadingText_LoadingMenu");
}

void WorldGame::Leave() {
    if (!AppStartHook::Current().IsMXKidsApp()) return Open(WorldScene::Login);
    ChildStore::Instance()->SAVE();
    AppSystem::ReturnToMain();
}

}  // namespace App
