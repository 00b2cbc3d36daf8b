/*
 * Plays the dance game in a simulated world as a child would, by taps on what the screen shows and
 * by strokes of a simulated brush. Enter opens the game, StartRound leads on to the Play phase,
 * and Dance brushes for as long as the round is playing. ReturnToMenu or Leave ends the visit. The
 * round is looked up afresh by each helper that needs it, since there may be none.
 */
#pragma once

#include <gmock/gmock.h>

#include <string_view>
#include <utility>

#include "app/menu/Menu.h"
#include "app/session/PlayTest.h"
#include "app/shell/SoundManager.h"
#include "games/dance/Dance.h"
#include "games/dance/Dance_GameData.h"
#include "games/dance/Dance_GameSessionManager.h"
#include "games/frame/WorldGame.h"

namespace App {

// Mia, whom her parents have signed in, and whoever dances with her.
class DanceTest : public testing::Test {
protected:
    void Enter(const char* players = "One player") {
        world.Open(AppState::Dance);
        world.TakeBrush(1);
        visitor.WaitFor(players, 20s);
        visitor.Tap(players);
    }
    void Tap(std::string_view what) {
        visitor.WaitFor(what, 20s);
        visitor.Tap(what);
        world.Wait(1s);
    }
    void AddTom() {
        MolarixAPIHandler::Instance()->EditProfile(
            "Tom", {.profile_birthday = "2019-05-01"},
            Receiver(UserAccount::Instance(), &UserAccount::ProfileInfoResponse));
        world.Wait(2s);
    }
    static bool IsIn(WorldScene scene) {
        return WorldGame::Instance() != nullptr && WorldGame::Instance()->GetCurrentScene() == scene;
    }
    // Searches the root objects and gives null while none of them carries a round, so callers
    // check before they use it.
    Dance_GameSessionManager* Round() const {
        Dance_GameSessionManager* round = nullptr;
        world.Runtime.Scene.ForEachRoot([&round](const GameObject& root) {
            if (auto* found = root.Get<Dance_GameSessionManager>()) round = found;
        });
        return round;
    }
    void StartRound() {
        Tap("icons/play");
        AwaitRound();
    }
    void AwaitRound() {
        world.Runtime.Loop.RunUntil(
            [this] { return Round() != nullptr && Round()->GetPhase() == RoundClock::Phase::Play; }, 60s);
    }
    bool IsDancing() const { return Round() != nullptr && Round()->IsPlaying(); }
    // They brush the side that the arrow shows.
    void Dance(Duration time, int players = 1) {
        Direction brushed = Direction::NONE;
        for (; time > Duration() && IsDancing(); time -= 100ms) {
            const Direction side = Round()->GetShownSide();
            // The exchange stores the new side and hands back the old one, so a stroke starts on a
            // change alone: LEFT, LEFT, UP in three steps moves the hands twice.
            if (std::exchange(brushed, side) != side) {
                for (int player = 1; player <= players; ++player) Brush(world.Brush(player), side);
            }
            world.Wait(100ms);
        }
    }
    static void Brush(Sim::SimBrush& brush, Direction side, Sim::Stroke stroke = {}) {
        // The simulation numbers its directions one above the game's. The stroke in progress stops
        // first, and the new one lasts a minute unless another replaces it.
        brush.Hand().Stop().Brush(static_cast<Sim::Direction>(static_cast<int>(side) + 1), 1min, stroke);
    }
    // Taps on whatever leads on, until something else is to be seen.
    void GoOnTo(std::string_view what) {
        // Gives up after 20 turns of 2 seconds, about 40 seconds, without failing the test;
        // reaching the menu ends it too.
        for (int i = 0; i < 20 && !visitor.Sees(what) && !IsIn(WorldScene::Menu); ++i) {
            for (const char* way : {"Not now", "A new medal! Tap it to see what comes next.", "Continue"}) {
                if (!visitor.Sees(way)) continue;
                visitor.Tap(way);
                break;
            }
            world.Wait(2s);
        }
    }
    void ReturnToMenu() {
        GoOnTo("Switch players");
        // GoOnTo may have run out of turns, so the arrival is checked here.
        ASSERT_TRUE(IsIn(WorldScene::Menu));
        world.Wait(3s);
        if (visitor.Sees("Send")) {
            Tap("ok");
            Tap("Send");
        }
        if (visitor.Sees("Not now")) Tap("Not now");
    }
    void Leave() {
        WorldGame::Leave();
        world.Wait(15s);
    }
    // How much of the song has been played.
    static float SongSeconds() {
        for (const SoundSource* source : SoundManager::Instance()->Object().GetBelow<SoundSource>()) {
            // The length tells the song from short sounds that play at the same time.
            if (source->IsPlaying() && source->GetClip()->Length() > 15) return source->GetTime();
        }
        return 0;
    }
    static Dance_BrusherProfile& Child(int player = 1) { return *Dance_GameData::GetActiveProfile(player); }

    // Must stay above the two references, which are bound to its world in the order of
    // declaration.
    TestPlay play{{AddMenu, AddDance}};
    Sim::World& world = play.World;
    const Engine::Visitor& visitor = world.Visitor;
};

}  // namespace App
