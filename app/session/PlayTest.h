#pragma once

#include <vector>

#include "app/account/MolarixAPIHandler.h"
#include "app/account/UserAccount.h"
#include "app/profiles/GameData.h"
#include "app/profiles/Profiles.h"
#include "app/session/GameSessionManager.h"
#include "app/session/Session.h"
#include "app/shell/AppSystem.h"
#include "app/shell/GGame_AssetLoader.h"
#include "app/shell/SplashScreen.h"
#include "sim/world/World.h"

namespace App {

// A child that is signed in, has its brush in the hand and plays:
//
//     TestPlay play({AddFrogGame});
//     play.Enter(AppState::Game8);
//     play.World.Brush().Hand().Brush(Sim::Direction::Up, 10s);
//     play.World.Wait(10s);
class TestPlay {
public:
    using Room = void (*)(AppScenes&);

    explicit TestPlay(std::vector<Room> games = {}, Engine::LoopOptions loop = {.VirtualTime = true, .Seed = 1})
        : World({.Rooms = WithLasting(std::move(games)), .Loop = std::move(loop)}) {
        World.Runtime.Loop.RunUntil([] { return GameData::Instance() != nullptr; });
        GameData::Instance()->Object().Add<Parents>();
        World.Wait(2s);
        MolarixAPIHandler::Instance()->EditProfile(
            "Mia", {.profile_birthday = "2020-05-01"},
            Receiver(UserAccount::Instance(), &UserAccount::ProfileInfoResponse));
        World.Wait(2s);
        UserAccount::Instance()->SetActiveProfile("Mia");
        BrusherProfile& mia = GameData::Instance()->Profiles.front();
        mia.Alive = true;
        mia.Name = mia.displayName = "Mia";
        mia.age = 6;
        mia.tutorialViewed.assign(17, 1);
    }

    // Comes to the game with the brush at hand, up to the moment when the brushing begins.
    void Enter(AppState game) {
        World.Open(game);
        World.TakeBrush();
        const auto& session = *GameSessionManager::Instance();
        World.Runtime.Loop.RunUntil([&] { return session.GetGamePhase() == GameSessionManager::GameState::INGAME; },
                                    10s);
    }
    // Starts the app anew, and deletes what was downloaded for the game, as can be done in the menu.
    void DeletePack(AppState game) {
        World.Hook.Reset();
        World.Wait(5s);
        SplashScreen::Fade();  // there is no menu here that would do it
        GGame_AssetLoader::Instance()->DeleteGameAssets(game);
        World.Wait(2s);
        World.Visitor.Tap("Delete");
        World.Wait(600ms);
    }
    static BrusherProfile& Child() { return *GameData::Instance()->GetActiveProfile(); }

    Sim::World World;

private:
    class Parents final : public Component {
        void OnCreated() override {
            MolarixAPIHandler::Instance()->UserRegisterAccount({.first_name = "Anna",
                                                                .last_name = "Berg",
                                                                .email = "anna@example.com",
                                                                .password_input = "Secret-123",
                                                                .has_agreed_to_terms = true},
                                                               Receiver(this, &Parents::SignIn));
        }
        void SignIn(const Reply<AccountInfo>& reply) {
            UserAccount::Instance()->SetUserAccountLoginData(*reply.Value());
        }
    };

    static std::vector<Room> WithLasting(std::vector<Room> games) {
        games.insert(games.begin(), [](AppScenes& app) {
            app.AddLasting<MolarixAPIHandler>();
            app.AddLasting<UserAccount>();
            AddProfiles(app);
            AddSession(app);
        });
        return games;
    }
};

}  // namespace App
