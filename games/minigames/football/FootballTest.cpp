/*
 * Checks the match by itself, with seconds handed in by the test, and then the whole game through
 * a simulated brush. The match tests use a Random with a fixed seed. The last test brushes
 * whichever side it sees by name and checks score and tokens at the end.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <set>

#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/session/PlayTest.h"
#include "games/minigames/football/FootballGame_Logic.h"
#include "games/minigames/football/FootballMatch.h"

namespace App {
namespace {

TEST(FootballMatchTest, ASideBrushedLongEnoughIsAGoal) {
    const struct {
        float Seconds;
        int Points;
    } cases[] = {{5.9f, 0}, {6, 10}, {8.5f, 20}, {10, 30}};
    for (const auto& [seconds, points] : cases) {
        Random random(1);
        FootballMatch match(random);
        match.AskNext({});
        // One long frame stands for the whole brushing, as Play adds up whatever it is given.
        match.Play(match.GetAskedSide(), seconds);
        EXPECT_EQ(match.CountPoints(), points) << seconds;
    }
}

TEST(FootballMatchTest, AsksForEachSideOnceAndLeavesOutWhatIsDone) {
    Random random(2);
    FootballMatch match(random);
    std::multiset<Direction> asked;
    // Eight questions are two full rounds of the four sides.
    for (int i = 0; i < 8; ++i) {
        match.AskNext({});
        asked.insert(match.GetAskedSide());
    }
    for (const Direction side : AllSides) EXPECT_EQ(asked.count(side), 2u);
    for (int i = 0; i < 20; ++i) {
        match.AskNext({true, true, false, true});
        EXPECT_EQ(match.GetAskedSide(), Direction::LEFT);
    }
    match.AskNext({true, true, true, true});
    EXPECT_NE(match.GetAskedSide(), Direction::NONE);
}

TEST(FootballMatchTest, EveryTenSecondsHaveTheirShotHoweverSlowTheFramesAre) {
    Random random(3);
    FootballMatch match(random);
    match.AskNext({});
    int shots = 0;
    // The twelfth shot is due at 11 * 10 + 9 = 119 seconds. If AskNext dropped the remainder, an
    // interval would take 112 frames, or 10.08 seconds, and that shot would come near 119.9, after
    // the loop.
    for (float time = 0; time < 119.2f; time += 0.09f) {
        if (match.IsIntervalOver()) match.AskNext({});
        shots += match.Play(Direction::UP, 0.09f);
    }
    EXPECT_EQ(shots, 12);
}

TEST(FootballGameTest, AChildThatFollowsTheScoreboardScoresEveryTime) {
    TestPlay play({AddFootballGame});
    play.Enter(AppState::Game7);
    play.World.Brush().Hand().SwitchOn();
    const std::pair<const char*, Sim::Direction> sides[] = {{"Up", Sim::Direction::Up},
                                                            {"Down", Sim::Direction::Down},
                                                            {"Left", Sim::Direction::Left},
                                                            {"Right", Sim::Direction::Right}};
    while (!GameSessionManager::Instance()->IsGameFinished()) {
        for (const auto& [name, side] : sides) {
            if (play.World.Visitor.Sees(name)) play.World.Brush().Hand().Brush(side, 500ms);
        }
        play.World.Wait(500ms);
    }
    // About eight brushed seconds are worth 20; points change in steps of 5, so 25 leaves room for
    // a few shots that differ.
    EXPECT_NEAR(GameSessionManager::Instance()->GetGameSessionScore(), 12 * 20, 25);
    EXPECT_EQ(MiniGameNuboTokenManagement::Instance()->GetCoinsCollected(), 6) << "for every second goal";
}

}  // namespace
}  // namespace App
