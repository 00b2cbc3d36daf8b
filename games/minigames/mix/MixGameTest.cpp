#include <gtest/gtest.h>

#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/session/PlayTest.h"
#include "app/shell/Chronos.h"
#include "games/minigames/mix/MixGame_Logic.h"

namespace App {
namespace {

struct MixGameTest : testing::TestWithParam<int> {};

TEST_P(MixGameTest, EachSideGivesItsPointsAndStarsComeOnTop) {
    TestPlay play({AddMixGame});
    Chronos::Relativify(GetParam());
    play.Enter(AppState::Game2);
    Sim::Hand& hand = play.World.Brush().Hand().SwitchOn();
    using enum Sim::Direction;
    for (int i = 0; i < 3; ++i) {
        for (const auto side : {Left, Up, Right, Down}) hand.Brush(side, std::chrono::seconds(GetParam() / 12));
    }
    play.World.Wait(std::chrono::seconds(GetParam() + 1));
    const GameSessionManager& session = *GameSessionManager::Instance();
    EXPECT_TRUE(session.IsGameFinished());
    // 2400 for the brushing, less what the brush needs to notice a new side.
    const int ofStar = 500 * 120 / GetParam();
    EXPECT_GE(session.GetGameSessionScore(), 2200 + 4 * ofStar);
    EXPECT_GE(MiniGameNuboTokenManagement::Instance()->GetCoinsCollected(), 2);
}
INSTANTIATE_TEST_SUITE_P(Lengths, MixGameTest, testing::Values(120, 240));

}  // namespace
}  // namespace App
