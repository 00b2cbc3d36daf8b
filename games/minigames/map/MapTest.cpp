/*
 * Checks the walk first by itself and then within the whole game. The SketchWalk tests feed it
 * small slices of time and compare nodes, lines and closed fields. The game tests let a simulated
 * hand brush in a simulated world, and look at what a player gets from it: the side asked for,
 * score, tokens and spoken or written hints.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/session/PlayTest.h"
#include "app/shell/Chronos.h"
#include "games/minigames/map/MapGame_Logic.h"
#include "games/minigames/map/SketchWalk.h"

namespace App {
namespace {

// Gives the number of nodes reached, as each true counts as 1. Slices of 0.02 seconds move about
// 0.013 of a step, so no node is passed over.
int Walk(SketchWalk& walk, Direction side, float seconds) {
    int reached = 0;
    for (float time = 0; time < seconds; time += 0.02f) reached += walk.Walk(side, 0.02f);
    return reached;
}

// At 1.5 seconds a step, 2.25 seconds left lead from (4, 4) to about (2.5, 4), past one node.
// Turning up there puts the walk back to (3, 4), and after 30 seconds it is held at row 9. One
// line left and five up make six.
TEST(SketchWalkTest, TurnsOnlyAtNodesAndStopsAtTheEdge) {
    SketchWalk walk({4, 4});
    EXPECT_EQ(Walk(walk, Direction::LEFT, 2.25f), 1);
    EXPECT_EQ(Walk(walk, Direction::RIGHT, 0.7f), 0) << "back to where it was already";
    EXPECT_EQ(Walk(walk, Direction::LEFT, 0.7f), 0);
    EXPECT_EQ(Walk(walk, Direction::UP, 1.6f), 1) << "from the last node, not from the way";
    EXPECT_EQ(walk.GetLastNode(), (SketchWalk::Node{3, 5}));
    EXPECT_EQ(Walk(walk, Direction::UP, 30), 4);
    EXPECT_EQ(walk.GetPlace(), Vector2(3, 9));
    ASSERT_EQ(walk.GetLines().size(), 6u);
    EXPECT_EQ(walk.GetLines()[0].Side, Direction::LEFT);
    EXPECT_EQ(walk.GetLines()[1].Side, Direction::UP);
}

// Three seconds are two steps, so the four sides enclose two by two fields. The last two walks
// draw a line through the middle of that square, which splits it but closes in nothing new.
TEST(SketchWalkTest, ClosesInFields) {
    SketchWalk walk({0, 0});
    using enum Direction;
    for (const Direction side : {RIGHT, UP, LEFT}) {
        Walk(walk, side, 3);
        EXPECT_THAT(walk.TakeClosedFields(), testing::IsEmpty());
    }
    Walk(walk, DOWN, 3);
    EXPECT_EQ(walk.TakeClosedFields().size(), 4u);
    Walk(walk, UP, 1.6f);
    Walk(walk, RIGHT, 3);
    EXPECT_THAT(walk.TakeClosedFields(), testing::IsEmpty()) << "these were painted before";
}

TEST(MapGameEdgeTest, WhoComesToTheEdgeIsSentWhereItGoesOn) {
    TestPlay play({AddMapGame});
    play.Enter(AppState::Game4);
    Sim::Hand& hand = play.World.Brush().Hand().SwitchOn();
    const auto asked = [&play] { return play.World.Sdk.GetExpectedDirection(1); };
    for (int i = 0; i < 4; ++i) {
        const auto way = asked() == UIKit::BrushingDirection::None ? Sim::Direction::Up : Sim::Direction(asked());
        const int score = GameSessionManager::Instance()->GetGameSessionScore();
        hand.Stop().Brush(way, 20s);
        play.World.Wait(1s);
        EXPECT_TRUE(i == 0 || asked() == UIKit::BrushingDirection(way)) << "also once it is on its way";
        play.World.Wait(2s);
        // The random start may already be at the upper edge, so the first round need not score.
        // Later rounds go where a node is left, and 3 seconds are enough for a step of 1.5.
        EXPECT_GT(GameSessionManager::Instance()->GetGameSessionScore(), i == 0 ? -1 : score);
        const auto isSentElsewhere = [&] {
            return asked() != UIKit::BrushingDirection::None && asked() != UIKit::BrushingDirection(way);
        };
        // Crossing all nine steps takes 13.5 seconds, less than the 3 already waited and these 15.
        ASSERT_TRUE(play.World.Runtime.Loop.RunUntil(isSentElsewhere, 15s));
    }
}

struct MapGameTest : testing::TestWithParam<int> {};

TEST_P(MapGameTest, GivesTheSamePointsForTheSameShareOfTheTime) {
    TestPlay play({AddMapGame});
    Chronos::Relativify(GetParam());
    play.Enter(AppState::Game4);
    Sim::Hand& hand = play.World.Brush().Hand().SwitchOn();
    using enum Sim::Direction;
    // A round is four times 6 seconds, so 120 seconds hold 5 rounds and 240 hold 10.
    for (int i = 0; i < GetParam() / 24; ++i) {
        for (const auto side : {Left, Up, Right, Down}) hand.Brush(side, 6s);
    }
    play.World.Wait(std::chrono::seconds(GetParam() + 1));
    // Walking 120 seconds without a break would reach 80 nodes, or 800 points; turns and edges
    // cost some of it.
    EXPECT_NEAR(GameSessionManager::Instance()->GetGameSessionScore(), 700, 130);
    // In whole numbers 115 / 20 is 5, and 235 / 20 is 11, which is cut to 10.
    EXPECT_EQ(MiniGameNuboTokenManagement::Instance()->GetCoinsCollected(), std::min(10, (GetParam() - 5) / 20));
}
INSTANTIATE_TEST_SUITE_P(Lengths, MapGameTest, testing::Values(120, 240));

TEST(MapGameSpeedTest, WhoBrushesTooSlowlyToMoveIsTold) {
    using Sim::Speed;
    for (const auto& [speed, hint] : {std::pair(Speed::Slow, "A little faster!"),
                                      {Speed::VerySlow, "A little faster!"},
                                      {Speed::VeryFast, "A little slower!"}}) {
        TestPlay play({AddMapGame});
        play.Enter(AppState::Game4);
        play.World.Brush().Hand().SwitchOn().Brush(Sim::Direction::Up, 1min, {.Speed = speed});
        play.World.Visitor.WaitFor(hint, 6s);
        // Only for the slow speeds, for 15 seconds: the praise must not appear while the ladybird
        // stands still.
        for (int i = 0; i < 30 && speed < Speed::Good; ++i) {
            play.World.Wait(500ms);
            EXPECT_FALSE(play.World.Visitor.Sees("Well brushed!")) << hint;
        }
    }
}

}  // namespace
}  // namespace App
