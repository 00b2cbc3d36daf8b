/*
 * Plays whole sessions of the mix game in a simulated world, with a hand that brushes given sides
 * for given times. Each test enters the game, queues its strokes and lets the time pass with Wait.
 * The results are then read from the singletons of the session, from the screen or from the log
 * file.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/session/PlayTest.h"
#include "app/shell/AppSystem.h"
#include "app/shell/Chronos.h"
#include "app/shell/TestFlags.h"
#include "engine/storage/DataFolder.h"
#include "games/minigames/mix/MixGame_Logic.h"
#include "games/minigames/mix/TestingBar.h"

namespace App {
namespace {

// The parameter is the length of the session in seconds.
struct MixGameTest : testing::TestWithParam<int> {};

TEST_P(MixGameTest, EachSideGivesItsPointsAndStarsComeOnTop) {
    TestPlay play({AddMixGame});
    Chronos::Relativify(GetParam());
    play.Enter(AppState::Game2);
    Sim::Hand& hand = play.World.Brush().Hand().SwitchOn();
    using enum Sim::Direction;
    for (int i = 0; i < 3; ++i) {
        // One stroke is a twelfth of the session, 10 of 120 seconds, so three rounds over four
        // sides fill it exactly.
        for (const auto side : {Left, Up, Right, Down}) hand.Brush(side, std::chrono::seconds(GetParam() / 12));
    }
    play.World.Wait(std::chrono::seconds(GetParam() + 1));
    const GameSessionManager& session = *GameSessionManager::Instance();
    EXPECT_TRUE(session.IsGameFinished());
    // 2400 for the brushing, less what the brush needs to notice a new side.
    const int ofStar = 500 * 120 / GetParam();
    // A star is worth 500 in 120 seconds and 250 in 240, so the floor is 4200 or 3200, with one
    // star for each side.
    EXPECT_GE(session.GetGameSessionScore(), 2200 + 4 * ofStar);
    EXPECT_GE(MiniGameNuboTokenManagement::Instance()->GetCoinsCollected(), 2);
}
INSTANTIATE_TEST_SUITE_P(Lengths, MixGameTest, testing::Values(120, 240));

TEST(MixGame, NobodyDrinksWhileTheBrushIsAway) {
    TestPlay play({AddMixGame});
    play.Enter(AppState::Game2);
    play.World.Brush().Hand().SwitchOn().Brush(Sim::Direction::Left, 8s);  // to the brim
    play.World.Wait(8s);
    play.World.Brush().Rssi = Sim::Peripheral::OutOfReach;
    play.World.Wait(40s);
    // Taken after the absence, so that only the brushing that follows counts.
    const int before = GameSessionManager::Instance()->GetGameSessionScore();
    play.World.Brush().Rssi = -50;
    play.World.TakeBrush();
    play.World.Brush().Hand().SwitchOn().Brush(Sim::Direction::Left, 7s);
    play.World.Wait(8s);
    const int earned = GameSessionManager::Instance()->GetGameSessionScore() - before;
    EXPECT_GT(earned, 50);
    EXPECT_LT(earned, 500) << "without a star";
}

TEST(MixGame, TestersChangeItsSpeedsAndFindThemInATable) {
    TestPlay play({AddMixGame});
    AppSystem::SetSessionFlag(MixSpeedsFlag, 1);
    play.Enter(AppState::Game2);
    EXPECT_TRUE(play.World.Visitor.Sees("DRAIN 1.65"));
    EXPECT_TRUE(play.World.Visitor.Sees("FILL 5.00"));
    DataFolder& data = play.World.Data;
    // Written before the game ends, so that the game's own row has to find number 0 and go on with
    // 1.
    LogSession(data, WallTime(0s), {.Fill = 4, .Drain = 0.5f});
    play.World.Wait(130s);
    EXPECT_THAT(data.ReadText("Logs/TreasureGame_SpeedTest_Logs.csv"),
                testing::MatchesRegex("SESSION ID,TIMESTAMP,DRAIN SPEED,FILL SPEED\n"
                                      "0,1970-01-01 00:00:00,0.5,4\n1,[^,]+,1.65,5\n"));
}

}  // namespace
}  // namespace App
