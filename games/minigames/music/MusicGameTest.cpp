/*
 * Plays the music game in a simulated world, from the choice of a song to the menu afterwards, and
 * measures how loud the samples sent to the speaker are. A follower brushes the side the game asks
 * for and is lazy for six seconds, in which the band has to go soft. loudest only grows while it
 * listens, so it is set to 0 before each stretch that is judged.
 */
#include <gtest/gtest.h>

#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/session/PlayTest.h"
#include "app/shell/Chronos.h"
#include "app/shell/Localization.h"
#include "app/shell/SoundManager.h"
#include "games/minigames/music/MusicGame_Logic.h"

namespace App {
namespace {

// A child that does what the notes say.
class Follower final : public Component {
public:
    Follower(const MusicGame_Logic& game, Sim::Hand& hand) : game(game), hand(hand) {}

    bool IsLazy = false;

    void OnFrame() override {
        // A new stroke starts only when the last is over. As strokes last 100 ms, the hand soon
        // follows a new note.
        if (IsLazy || !hand.IsDone()) return;
        // Sim::Direction lies one above Direction for the same side.
        hand.Brush(static_cast<Sim::Direction>(static_cast<int>(game.GetAskedSide()) + 1), 100ms);
    }

private:
    const MusicGame_Logic& game;
    Sim::Hand& hand;
};

struct MusicGameTest : testing::TestWithParam<int> {};

TEST_P(MusicGameTest, TheBandPlaysAsLongAsTheChildFollowsTheNotes) {
    // The empty menu is there to be opened at the end.
    TestPlay play({AddMusicGame, [](AppScenes& app) { app.Add(AppState::MainMenu, [](GameObject&) {}); }});
    Chronos::Relativify(GetParam());
    play.World.Open(AppState::Game5);
    play.World.TakeBrush();
    play.World.Wait(10s);
    const GameSessionManager& session = *GameSessionManager::Instance();
    EXPECT_EQ(session.GetGamePhase(), GameSessionManager::GameState::NONE) << "there is time to choose a song";
    play.World.Visitor.Tap("Robot disco");
    Localization::Instance()->SwitchLanguage(ELanguage::nl);  // in which nobody speaks over the music
    play.World.Runtime.Loop.RunUntil([&] { return session.GetGamePhase() == GameSessionManager::GameState::INGAME; },
                                     10s);

    MusicGame_Logic* game = nullptr;
    play.World.Runtime.Scene.ForEachRoot([&](const GameObject& root) {
        if (auto* found = root.Get<MusicGame_Logic>()) game = found;
    });
    ASSERT_NE(game, nullptr);
    Follower& child = game->Object().Add<Follower>(*game, play.World.Brush().Hand().SwitchOn());
    int loudest = 0;
    play.World.Runtime.Speaker.Heard.Add(SoundManager::Instance(), [&](std::span<const std::int16_t> samples) {
        // The absolute value is an int, so even -32768 fits.
        for (const std::int16_t sample : samples) loudest = std::max(loudest, std::abs(sample));
    });
    play.World.Wait(9s);
    const int together = std::exchange(loudest, 0);
    child.IsLazy = true;
    play.World.Wait(4s);
    // The four seconds before are not judged, since the volume needs time to sink.
    loudest = 0;
    play.World.Wait(2s);
    EXPECT_LT(loudest, together / 3);
    child.IsLazy = false;
    // 15 seconds are gone, so this ends five seconds before the session does. The waits of 1 and 5
    // seconds then lead one second past its end.
    play.World.Wait(std::chrono::seconds(GetParam() - 20));
    loudest = 0;
    play.World.Wait(1s);
    EXPECT_GT(loudest, together / 3) << "the song has gone round";
    play.World.Wait(5s);
    EXPECT_TRUE(session.IsGameFinished());
    // Six lazy seconds leave 1140 points out of 120 seconds and 1170 out of 240.
    EXPECT_NEAR(session.GetGameSessionScore(), 1200 * (GetParam() - 6) / GetParam(), 1200 / 8);
    // The 24 notes of the short session carry up to eight tokens, and the one that passes at about
    // 12.5 seconds falls into the lazy time.
    EXPECT_GE(MiniGameNuboTokenManagement::Instance()->GetCoinsCollected(), 6);
    play.World.Open(AppState::MainMenu);
    play.World.Wait(1s);
    loudest = 0;
    play.World.Wait(1s);
    EXPECT_EQ(loudest, 0) << "the song fades as the menu opens";
}
INSTANTIATE_TEST_SUITE_P(Lengths, MusicGameTest, testing::Values(120, 240));

}  // namespace
}  // namespace App
