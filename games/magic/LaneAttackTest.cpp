/*
 * Steps a LaneAttack of level 1 frame by frame, with no scene around it, and checks who is beaten
 * and who lands. Brush fills one Moment for each frame and counts the news that Step returns,
 * while On looks at the enemy of a side between two calls. The attack and the moment live through
 * a whole test, so brushed seconds add up from call to call and their order matters.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "games/magic/LaneAttack.h"

namespace App {
namespace {

struct LaneAttackTest : testing::Test {
    struct Count {
        int Beaten = 0;
        int Landed = 0;
        bool operator==(const Count&) const = default;
    };

    Count Brush(Direction side, float seconds, bool isGood = true, bool isReady = true) {
        Count count;
        // Rounded to whole frames: 1.3 s are 78 of them, even if the division ends a little below
        // that.
        for (int i = 0; i < std::lround(seconds / Frame); ++i) {
            // The side's time also grows when isGood or isReady is false, so a side can run out
            // without a hit.
            if (side != Direction::NONE) ForSide(moment.Brushed, side) += Frame;
            moment.Seconds = Frame;
            moment.Side = side;
            moment.IsGood = isGood;
            moment.IsHeroReady = isReady;
            for (const Attack::News& news : attack.Step(moment)) {
                (news.Fate == Attack::Fate::Beaten ? count.Beaten : count.Landed) += 1;
            }
        }
        return count;
    }
    const Attack::Enemy& On(Direction side) const { return ForSide(attack.GetEnemies(), side); }

    static constexpr float Frame = 1 / 60.0f;
    Random random{1};
    LaneAttack attack{random, 1};
    Attack::Moment moment;
};

TEST_F(LaneAttackTest, AnEnemyFallsAfterAMomentOfGoodBrushing) {
    EXPECT_EQ(Brush(Direction::LEFT, 1.3f), Count());
    EXPECT_EQ(Brush(Direction::LEFT, 0.2f), Count(1, 0));
    EXPECT_EQ(Brush(Direction::LEFT, 10, false), Count()) << "at the wrong speed nobody is hit";
    EXPECT_EQ(Brush(Direction::LEFT, 2, true, false), Count()) << "nor by a hero who is stunned";
}

TEST_F(LaneAttackTest, WhoIsNotBrushedStandsStunnedWhileOneIsHit) {
    Brush(Direction::NONE, 3);  // they enter the screen
    const float way = On(Direction::UP).Way;
    Brush(Direction::LEFT, 1);
    EXPECT_EQ(On(Direction::UP).Way, way);
    EXPECT_TRUE(On(Direction::UP).IsStunned);
    EXPECT_FALSE(On(Direction::LEFT).IsStunned);
    EXPECT_NEAR(On(Direction::LEFT).Swelling, 1 / 1.2f, 0.05f);
    Brush(Direction::LEFT, 1, false);
    EXPECT_GT(On(Direction::UP).Way, way);
    // Bad brushing has let Up walk on, so it needs a fresh stun before Rest can lift it.
    Brush(Direction::LEFT, 0.1f);
    attack.Rest(Frame);
    EXPECT_FALSE(On(Direction::UP).IsStunned) << "after the end";
}

TEST_F(LaneAttackTest, WhoIsLeftAloneReachesTheHero) {
    EXPECT_EQ(Brush(Direction::NONE, 40), Count(0, 4));
}

// Whatever the rounding of sums: a child that brushes perfectly is never hurt.
TEST_F(LaneAttackTest, TheLastOneFallsWithTheEndOfItsSide) {
    for (const Direction side : {Direction::LEFT, Direction::UP, Direction::RIGHT, Direction::DOWN}) {
        // 28.5 s and 1.6 s make 30.1 s, just past the end of a side.
        Brush(side, 28.5f);
        EXPECT_TRUE(On(side).IsLast || !On(side).IsThere());
        EXPECT_EQ(Brush(side, 1.6f).Landed, 0);
        EXPECT_EQ(Brush(side, 3), Count()) << "there the beam does nothing any more";
        EXPECT_FALSE(On(side).IsThere());
    }
}

TEST_F(LaneAttackTest, WhoIsLeftWhenItsSideIsDoneHurtsTheHero) {
    // With the bad seconds the side gets 28 + 3 = 31 s, so its time ends while one enemy still
    // stands.
    Brush(Direction::LEFT, 28);
    EXPECT_EQ(Brush(Direction::LEFT, 3, false), Count(0, 1));
}

}  // namespace
}  // namespace App
