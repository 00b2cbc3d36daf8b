/*
 * Checks the hunt alone in small fixed steps, then the whole game with a simulated brush. The hunt
 * tests compare which insects are swallowed and in which rounded second, so they depend on the
 * speeds and times in the hunt. The game tests look only at the score and the tokens of a session.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/session/PlayTest.h"
#include "app/shell/Chronos.h"
#include "games/minigames/frog/FrogGameManager.h"
#include "games/minigames/frog/FrogHunt.h"

namespace App {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct FrogHuntTest : testing::Test {
    // What is swallowed meanwhile, and after how many seconds.
    std::vector<std::string> Brush(Direction side, float seconds, bool isTooFast = false) {
        std::vector<std::string> eaten;
        constexpr std::array names{"up", "down", "left", "right"};
        // The hunt lives on between calls while this time starts at 0 again, so the seconds
        // reported count from the start of each call.
        for (float time = 0; time < seconds; time += 0.02f) {
            const FrogHunt::Moment moment = hunt.Step(side, isTooFast, isDone, 0.02f);
            if (moment.Swallowed)
                eaten.push_back(std::string(names[static_cast<std::size_t>(*moment.Swallowed)]) + " " +
                                std::to_string(std::lround(time)));
        }
        return eaten;
    }

    Random random{3};
    FrogHunt hunt{random};
    std::array<bool, SideCount> isDone{};
};

TEST_F(FrogHuntTest, EatsWhereTheChildBrushes) {
    // This gives the insects time to reach their homes first.
    Brush(Direction::NONE, 5);
    // Aiming takes 3 s, snapping and returning some 0.15 s. The next one needs 1.6 s of chewing
    // and 3 s of aiming more, which makes about 8.
    EXPECT_THAT(Brush(Direction::LEFT, 9), ElementsAre("left 3", "left 8"));
    EXPECT_THAT(Brush(Direction::NONE, 5), IsEmpty());
    EXPECT_THAT(Brush(Direction::UP, 4), ElementsAre("up 3"));
}

TEST_F(FrogHuntTest, AimsAnewAtAnotherSideAndNotWhileItIsDizzy) {
    Brush(Direction::NONE, 5);
    EXPECT_THAT(Brush(Direction::LEFT, 2.5f), IsEmpty());
    // Both sides get 2.5 s, less than the 3 s needed. If the change of side kept the count, one
    // would be eaten here.
    EXPECT_THAT(Brush(Direction::DOWN, 2.5f), IsEmpty());
    EXPECT_THAT(Brush(Direction::DOWN, 20, true), IsEmpty());
    EXPECT_EQ(hunt.GetTongueState(), FrogHunt::TongueState::Shaking);
    // The 2.5 s aimed before the dizziness still count, so 0.5 s and the snap are enough.
    EXPECT_THAT(Brush(Direction::DOWN, 1), ElementsAre("down 1")) << "it goes on where it was";
}

TEST_F(FrogHuntTest, TheLastInsectOfASideIsEatenAtOnce) {
    Brush(Direction::NONE, 5);
    isDone[static_cast<std::size_t>(Direction::RIGHT)] = true;
    // A side that is done needs no aiming, so the insect is in the mouth well within half a
    // second. None follows in the remaining time.
    EXPECT_THAT(Brush(Direction::RIGHT, 20), ElementsAre("right 0"));
    EXPECT_EQ(hunt.GetInsect(Direction::RIGHT).State, FrogHunt::Insect::State::Gone);
}

TEST_F(FrogHuntTest, WhoIsNotNeededLeavesWhileTheFrogIsBusy) {
    FrogHunt flakes{random, true};
    // Chewing is one of the states in which the frog is busy, and the single step after it still
    // falls into it.
    for (FrogHunt* game : {&hunt, &flakes}) {
        while (game->GetTongueState() != FrogHunt::TongueState::Chewing) game->Step(Direction::UP, false, {}, 0.02f);
        std::array<bool, SideCount> areDone{};
        areDone[static_cast<std::size_t>(Direction::DOWN)] = true;
        const FrogHunt::Moment moment = game->Step(Direction::DOWN, false, areDone, 0.02f);
        EXPECT_EQ(moment.Burst.has_value(), game == &flakes);
        EXPECT_EQ(game->GetInsect(Direction::DOWN).IsShown(), game == &hunt) << "it flies off";
        EXPECT_FALSE(game->GetInsect(Direction::DOWN).IsThere());
    }
}

struct FrogGameTest : testing::TestWithParam<int> {};

TEST_P(FrogGameTest, FeedsTheFrogForAWholeSession) {
    TestPlay play({AddFrogGame});
    Chronos::Relativify(GetParam());
    play.Enter(AppState::Game8);
    Sim::Hand& hand = play.World.Brush().Hand().SwitchOn();
    using enum Sim::Direction;
    // Each side gets a quarter of the session, 30 s of 120 or 60 s of 240.
    for (const auto side : {Left, Up, Right, Down}) hand.Brush(side, std::chrono::seconds(GetParam() / 4));
    play.World.Wait(std::chrono::seconds(GetParam() + 1));
    // An insect about every 5 s makes 24 in two minutes, and 24 * 25 = 600. Longer sessions reach
    // the same through fewer points each. The margin is three insects.
    EXPECT_NEAR(GameSessionManager::Instance()->GetGameSessionScore(), 600, 75);
    EXPECT_GE(MiniGameNuboTokenManagement::Instance()->GetCoinsCollected(), GetParam() / 30);
}
INSTANTIATE_TEST_SUITE_P(Lengths, FrogGameTest, testing::Values(120, 240));

TEST(FrogGame, TheWaitForATokenBeginsBeforeTheBrushing) {
    TestPlay play({AddFrogGame});
    play.Enter(AppState::Game8);
    play.World.Brush().Hand().SwitchOn().Brush(Sim::Direction::Left, 30s);
    // Swallows come at about 3, 8, 13 and 18 s of brushing. A wait of 20 s that began with the
    // first stroke would leave no token by now.
    play.World.Wait(20s);
    EXPECT_EQ(MiniGameNuboTokenManagement::Instance()->GetCoinsCollected(), 1);
}

}  // namespace
}  // namespace App
