/*
 * Plays the block game as a whole with a simulated brush, in sessions of 120 and 240 seconds. It
 * first waits without brushing, then brushes the four sides in turn, and at the end compares score
 * and tokens with lower bounds.
 */
#include <gtest/gtest.h>

#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/session/PlayTest.h"
#include "app/shell/Chronos.h"
#include "games/minigames/block/BlockGame_Logic.h"

namespace App {
namespace {

struct BlockGameTest : testing::TestWithParam<int> {};

TEST_P(BlockGameTest, BrushingDropsBlocksThatBurstForPointsAndTokens) {
    TestPlay play({AddBlockGame});
    Chronos::Relativify(GetParam());
    play.Enter(AppState::Game1);
    const GameSessionManager& session = *GameSessionManager::Instance();
    play.World.Wait(10s);
    EXPECT_EQ(session.GetGameSessionScore(), 0) << "nothing falls for who doesn't brush";

    Sim::Hand& hand = play.World.Brush().Hand().SwitchOn();
    using enum Sim::Direction;
    // A round of four sides takes 40 s, so 3 or 6 rounds fill 120 or 240 s.
    for (int i = 0; i < GetParam() / 40; ++i) {
        for (const auto side : {Left, Up, Right, Down}) hand.Brush(side, 10s);
    }
    play.World.Wait(std::chrono::seconds(GetParam() - 9));
    EXPECT_TRUE(session.IsGameFinished());
    // 100 points in the short session and 50 in the long one, the same rule as in the game's
    // OnStart.
    const int pointsOfBlock = 100 * 120 / GetParam();
    EXPECT_GE(session.GetGameSessionScore(), 12 * pointsOfBlock);
    // A burst pays for whole blocks, so nothing is left over.
    EXPECT_EQ(session.GetGameSessionScore() % pointsOfBlock, 0);
    EXPECT_GE(MiniGameNuboTokenManagement::Instance()->GetCoinsCollected(), 4);
}
INSTANTIATE_TEST_SUITE_P(Lengths, BlockGameTest, testing::Values(120, 240));

}  // namespace
}  // namespace App
