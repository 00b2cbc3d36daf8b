/*
 * Plays sessions of a very plain MiniGame in the simulated app and checks the score, the tokens,
 * what the child hears and what reaches the server. TestPlay enters the game and owns the world;
 * BrushAll gives the hand its strokes in advance, and they are carried out while the test waits.
 * Listen lets time pass as well, so its seconds belong to the schedule of a scenario. Stored() is
 * the child on the server and play.Child() the one on the phone, which may differ until a save has
 * gone through.
 */
#include "games/minigames/MiniGame.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/session/PlayTest.h"
#include "app/session/RecommendationSystem.h"
#include "app/session/SharedUI.h"
#include "app/session/SideBars.h"
#include "app/shell/AppScenes.h"
#include "app/shell/Game.h"

namespace App {
namespace {

using testing::ElementsAre;
using GameState = GameSessionManager::GameState;

// A point for each tenth of a second of brushing, and a token after 5 s.
class PlainGame final : public MiniGame {
public:
    // Static, so that a test can read it without the component. It keeps its last value when the
    // game is gone.
    inline static float Finale = 0;

private:
    void Play(const Brushing& brushing) override {
        // Set before the return below, so that it also follows the session while nobody brushes.
        Finale = GetFinale();
        if (brushing.Side == Direction::NONE) return;
        AddScore(10 * brushing.Seconds);
        brushed += brushing.Seconds;
        // One token for each instance of the game, in the first frame that brings the sum to 5 s.
        if (brushed < 5 || hasToken) return;
        hasToken = true;
        MiniGameNuboTokenManagement::Instance()->Collect();
    }

    float brushed = 0;
    bool hasToken = false;
};

void AddPlainGame(AppScenes& app) {
    app.Add({.State = AppState::Game2,
             .Scene = {.Build = [](GameObject& root) { root.Add<PlainGame>(); }},
             .Name = "_Minigame_Game2_Name",
             .Picture = "mix",
             .ScreenName = "SUPER STARS",
             .Difficulty = DifficultyLevel::MEDIUM,
             .Tutorial = "_GameTutorial_Bars",
             .Hud = {}});
    for (const DifficultyLevel level : {DifficultyLevel::MEDIUM, DifficultyLevel::HARD}) {  // to go on with
        app.Add({.State = AppState::Game7, .Name = "_Minigame_Game7_Name", .Picture = "football", .Difficulty = level});
    }
    app.Add(AppState::MainMenu, [](GameObject&) {});
}

constexpr const char* LostBrush = "I can't find your brush.";

struct MiniGameTest : testing::Test {
    // What the child is told meanwhile, each word once.
    std::vector<std::string> Listen(Duration time) {
        std::vector<std::string> heard;
        const auto end = play.World.Runtime.Loop.Now() + time;
        while (play.World.Runtime.Loop.Now() < end) {
            play.World.Wait(200ms);
            std::vector<std::string> words;
            for (const std::string& text : play.World.Visitor.Texts()) {
                // Advice is told from other texts by its exclamation mark. The words for a lost
                // brush end with a full stop and are therefore named.
                if (text.ends_with('!') || text == LostBrush) words.push_back(text);
            }
            EXPECT_LE(words.size(), 1u) << "two at once";
            // Compares with the last word alone: one that stays over several looks is listed once,
            // one that returns after another is listed again.
            if (!words.empty() && (heard.empty() || heard.back() != words.front())) heard.push_back(words.front());
        }
        return heard;
    }
    // All sides, for a quarter of two minutes each and a second more.
    void BrushAll() {
        for (const auto side : {Sim::Direction::Left, Sim::Direction::Up, Sim::Direction::Down, Sim::Direction::Right})
            play.World.Brush().Hand().SwitchOn().Brush(side, 31s);
    }
    Sim::Child& Stored() { return *play.World.Backend.Kids.FindFamily("anna@example.com")->Find("Mia"); }

    TestPlay play{{AddPlainGame}};
    const GameSessionManager& session = *GameSessionManager::Instance();
    const Visitor& visitor = play.World.Visitor;
};

TEST_F(MiniGameTest, AFirstSessionFromStartToAdvice) {
    play.Enter(AppState::Game2);
    BrushAll();
    EXPECT_THAT(Listen(40s), ElementsAre("Well brushed!", "Great brushing!", "Left is done!"));
    // 40 s and 65 s are 105 s, still before the last ten of 120, so the finale is 0. The 20 s
    // after that reach beyond the end.
    play.World.Wait(65s);
    EXPECT_EQ(PlainGame::Finale, 0);
    play.World.Wait(20s);

    EXPECT_EQ(session.GetGamePhase(), GameState::POSTGAME);
    EXPECT_GT(PlainGame::Finale, 0.99f);
    // 10 points a second for nearly 120 s come to a little under 1200.
    EXPECT_NEAR(session.GetGameSessionScore(), 1190, 25);
    visitor.WaitFor("A present for you!");
    visitor.Tap("Continue");
    visitor.WaitFor(std::to_string(session.GetGameSessionScore()));
    EXPECT_TRUE(visitor.Sees("1/10"));
    play.World.Wait(2s);
    EXPECT_EQ(Stored().tokens, 11) << "one from the game, ten for the record";
    EXPECT_EQ(play.Child().GamesPlayed, 1);
    EXPECT_THAT(Stored().scores["MiniGames"], testing::HasSubstr(std::to_string(session.GetGameSessionScore())));

    visitor.Tap("Continue");
    visitor.Tap("Send");
    EXPECT_TRUE(visitor.Sees("How did you like Super Stars?")) << "it wants to know first";
    visitor.Tap("easy");
    visitor.Tap("Send");
    visitor.WaitFor("Thank you!");
    visitor.Tap("Continue");
    play.World.Wait(5s);
    EXPECT_EQ(AppSystem::GetCurrentState(), AppState::MainMenu);
}

TEST_F(MiniGameTest, WhatOneGameAsksForIsForgottenInTheNext) {
    const auto isPulsing = [this] {
        bool isSo = false;
        play.World.Runtime.Scene.ForEachRoot([&isSo](const GameObject& root) {
            for (const SideBars* bars : root.GetBelow<SideBars>()) {
                // Any bar of any root that is clearly larger than its normal size counts as
                // pulsing.
                for (int i = 0; i < SideCount; ++i) isSo |= bars->Object().Child(i).Transform.Scale.X > 1.05f;
            }
        });
        return isSo;
    };
    play.Enter(AppState::Game2);
    // Left switched on when the game is closed, to see whether the request reaches the next one.
    SharedUI::Instance()->AnimateBrushAreaDirection(Direction::UP, 0);
    play.World.Wait(1s);
    EXPECT_TRUE(isPulsing());
    play.World.Open(AppState::MainMenu);
    play.Enter(AppState::Game2);
    // A pulse also passes through its normal size, so ten looks over 3 s are taken instead of one.
    for (int i = 0; i < 10; ++i) {
        play.World.Wait(300ms);
        EXPECT_FALSE(isPulsing());
    }
}

TEST_F(MiniGameTest, WhileTheBrushIsAwayOneHearsOnlyThat) {
    play.Enter(AppState::Game2);
    play.World.Brush().Hand().SwitchOn().Brush(Sim::Direction::Up, 2min);
    play.World.Wait(5s);
    // First out of reach, then the restart: the other way round the brush could connect again at
    // once.
    play.World.Brush().Rssi = Sim::Peripheral::OutOfReach;
    play.World.Brush().Restart();
    // Stops as soon as the words appear, which makes that moment the zero for the spans below.
    // They are heard within 8 s, gone from 8 to 9 s, and back by 11 s.
    play.World.Runtime.Loop.RunUntil([this] { return visitor.Sees(LostBrush); }, 10s);
    EXPECT_THAT(Listen(8s), ElementsAre(LostBrush));
    EXPECT_THAT(Listen(1s), testing::IsEmpty()) << "once in ten seconds";
    EXPECT_THAT(Listen(2s), ElementsAre(LostBrush));
}

TEST_F(MiniGameTest, WithoutInternetAndWithABrushThatGoesAwayNothingIsLost) {
    play.World.Runtime.Phone.SetOnline(false);
    play.Enter(AppState::Game2);
    BrushAll();
    play.World.Wait(40s);
    play.World.Brush().Restart();
    play.World.Wait(5s);
    // The restart has cut the connection in the middle of the session; this brings the brush back
    // for the remaining strokes.
    play.World.TakeBrush();
    play.World.Wait(85s);
    const int score = session.GetGameSessionScore();
    // Full brushing would give about 1200, so the gap may cost a few seconds but not what was
    // earned before it.
    EXPECT_GT(score, 900);
    EXPECT_EQ(play.Child().highScores[1], score);
    // The phone is still offline, so the server can't know of the tokens yet.
    EXPECT_EQ(Stored().tokens, 0);

    play.World.Runtime.Phone.SetOnline(true);
    play.World.Open(AppState::MainMenu);
    play.Enter(AppState::Game2);
    play.World.Wait(2s);
    // One token from the game and ten for the record, sent once there is a connection again.
    EXPECT_EQ(Stored().tokens, 11) << "the one of the last game and its bonus, whose page was never closed";
    play.Child().BH_CoinsCollected = 5;
    GameSessionManager::Instance()->SaveDataToServerAndSync();
    // The second save starts before the first has been answered, and the five coins must be
    // neither lost nor doubled.
    GameSessionManager::Instance()->SaveDataToServerAndSync();
    play.World.Wait(2s);
    EXPECT_THAT(Stored().scores["MiniGames"], testing::HasSubstr(std::to_string(score)));
    EXPECT_EQ(play.Child().BH_CoinsCollected, 5);
}

TEST_F(MiniGameTest, AnAnswerWithoutTheScoresTakesNoneFromTheChild) {
    play.Child().GamesPlayed = 3;
    play.Child().BH_CoinsCollected = 5;
    // Each is valid JSON with nothing to read the scores from: an empty list, an empty entry, and
    // an entry with a name alone.
    for (const char* nonsense : {"[]", "[{}]", R"([{"display_name":"Mia"}])"}) {
        // Status 200 makes the answer a success, so its content is all that is wrong with it.
        play.World.Line.Answer = {.Status = 200, .Body = nonsense};
        GameSessionManager::Instance()->SaveDataToServerAndSync();
        play.World.Wait(1s);
        EXPECT_EQ(play.Child().BH_CoinsCollected, 5) << nonsense;
        EXPECT_EQ(play.Child().displayName, "Mia") << nonsense;
    }
}

TEST_F(MiniGameTest, WhoLeavesAfterAQuarterStillSeesTheResult) {
    // A quarter of 120 s is 30 s: 20 s lie below it and 60 s above.
    for (const auto& [seconds, counts] : {std::pair(20s, false), std::pair(60s, true)}) {
        const int played = play.Child().GamesPlayed;
        play.Enter(AppState::Game2);
        BrushAll();
        play.World.Wait(seconds);
        visitor.Tap("Quit");
        play.World.Wait(6s);
        // With enough time played the result is shown inside the game, so the state stays Game2;
        // otherwise the child is already out of it.
        EXPECT_EQ(AppSystem::GetCurrentState() == AppState::Game2, counts);
        // A bool adds 0 or 1, so the count grows just in the round that is long enough.
        EXPECT_EQ(play.Child().GamesPlayed, played + counts);
        EXPECT_FALSE(play.World.Sdk.IsInGameplay());
    }
}

TEST_F(MiniGameTest, AGameLeftOpenInTheEveningIsOverNextMorning) {
    Sim::World& world = play.World;
    // Ten minutes of sleep leave the game open, ten hours end it.
    for (const auto& [absence, isOver] : {std::pair<Duration, bool>(10min, false), {10h, true}}) {
        play.Enter(AppState::Game2);
        world.TakeBrush(2);
        world.Sdk.StartOnlineSession(2);
        world.Brush(2).Hand().SwitchOn().Brush(Sim::Direction::Up, 40s);  // one that only lies there isn't stored
        BrushAll();
        world.Wait(40s);
        const int played = play.Child().GamesPlayed;
        world.LetPhoneSleep(absence);
        world.Wait(5s);
        EXPECT_EQ(AppSystem::GetCurrentState(), isOver ? AppState::MainMenu : AppState::Game2);
        EXPECT_EQ(world.Sdk.IsInGameplay(), !isOver);
        // After the long sleep the 40 s before it are counted as a game, being more than a
        // quarter. After the short one the game goes on and isn't counted yet.
        EXPECT_EQ(play.Child().GamesPlayed, played + isOver) << "what counts in the evening still does";
    }
    world.Wait(10s);
    // Two rounds with two players each make four sessions.
    EXPECT_THAT(world.Backend.Sdk.Sessions(), testing::SizeIs(4)) << "both players', each once";
    EXPECT_EQ(world.Sdk.GetConnectionState(1), UIKit::ConnectionState::Ready) << "for the next round";
}

TEST_F(MiniGameTest, WhoClosesTheAppKeepsAsMuchAsWhoLeaves) {
    play.Enter(AppState::Game2);
    BrushAll();
    play.World.Wait(60s);
    // Raised twice, since the end of the app may be announced more than once; the game and its
    // tokens still count a single time.
    for (int times = 0; times < 2; ++times) play.World.Runtime.Phone.Quitting.Raise();
    EXPECT_EQ(play.Child().GamesPlayed, 1);
    // 60 s at 10 points a second are 600 at most, and the countdown takes its part of them.
    EXPECT_GT(play.Child().highScores[1], 500);
    play.World.Wait(2s);
    EXPECT_EQ(Stored().tokens, 11) << "one from the game, ten for the record";
}

}  // namespace
}  // namespace App
