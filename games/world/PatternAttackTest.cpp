/*
 * Plays an attack in steps of a sixtieth of a second and checks who comes, who is hit and how the
 * order of sides adapts. The fixture's Brush does the stepping: it adds up the brushed time,
 * counts beaten and landed enemies and returns the sides of the newcomers. State carries over from
 * one call to the next, so the order of calls within a test matters.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>
#include <set>
#include <vector>

#include "games/world/PatternAttack.h"

namespace App {
namespace {

using testing::Each;
using testing::ElementsAre;
using testing::SizeIs;

struct PatternAttackTest : testing::Test {
    // Who comes meanwhile, and how many are beaten.
    std::vector<Direction> Brush(Direction side, float seconds, bool isGood = true) {
        std::vector<Direction> coming;
        std::vector<bool> wasThere(attack.GetEnemies().size());
        // Rounded to whole frames: 0.02 s is one step, 0.1 s is six.
        for (int i = 0; i < std::lround(seconds / Frame); ++i) {
            if (side != Direction::NONE) ForSide(moment.Brushed, side) += Frame;
            moment.Seconds = Frame;
            moment.Side = side;
            moment.IsGood = isGood;
            // Noted before the step, since a newcomer is a place that was empty before and is
            // taken after it.
            for (std::size_t j = 0; j < wasThere.size(); ++j) wasThere[j] = attack.GetEnemies()[j].IsThere();
            for (const Attack::News& news : attack.Step(moment)) {
                ++(news.Fate == Attack::Fate::Beaten ? beaten : landed);
            }
            for (std::size_t j = 0; j < wasThere.size(); ++j) {
                const Attack::Enemy& enemy = attack.GetEnemies()[j];
                if (!wasThere[j] && enemy.IsThere()) coming.push_back(enemy.Side);
            }
        }
        return coming;
    }

    static constexpr float Frame = 1 / 60.0f;
    // Has to stand before the attack, which keeps a reference to it.
    Random random{5};
    PatternAttack attack{random, 1, 1};
    Attack::Moment moment;
    int beaten = 0;
    int landed = 0;
};

TEST_F(PatternAttackTest, FourComeFromEachSideInTurn) {
    ASSERT_THAT(attack.GetPattern(), SizeIs(12));
    for (int round = 0; round < 3; ++round) {
        std::set<Direction> sides;
        for (int i = 0; i < SideCount; ++i) {
            // Ten seconds are one entry: four enemies, 2.5 s apart.
            const std::vector<Direction> coming = Brush(Direction::NONE, 10);
            ASSERT_THAT(coming, SizeIs(4));
            EXPECT_THAT(coming, Each(coming.front()));
            sides.insert(coming.front());
        }
        EXPECT_THAT(sides, SizeIs(SideCount));
    }
    // Of the 48 sent in 120 s, those of the first 100 s have arrived: 100 / 2.5 = 40.
    EXPECT_EQ(landed, 40) << "each after 20 s";
}

TEST_F(PatternAttackTest, TheNearestOneOfTheBrushedSideIsHit) {
    const Direction side = attack.GetPattern().front();
    Brush(Direction::NONE, 6);
    // Takes 37.5 of the 40 lives of level 1, so 2.5 are left. The single frame further down takes
    // 1.25, and the six after it are more than enough.
    Brush(side, 0.5f);
    EXPECT_EQ(beaten, 0);
    const auto& enemies = attack.GetEnemies();
    EXPECT_LT(enemies[0].Life, 10);
    EXPECT_EQ(enemies[1].Life, 40);
    const float way = enemies[0].Way;
    Brush(side, 0.02f);
    EXPECT_GT(enemies[0].Way, way) << "it walks on";
    Brush(side, 0.1f);
    EXPECT_EQ(beaten, 1);
    Brush(side, 5, false);
    EXPECT_EQ(beaten, 1) << "too fast or too slow";
}

TEST_F(PatternAttackTest, SidesThatAreDoneGiveWay) {
    const Direction first = attack.GetPattern().front();
    Brush(first, 5);
    moment.Brushed.fill(20);
    // Above its goal, so this side gives way in the middle of its entry.
    ForSide(moment.Brushed, first) = 31;

    const std::vector<Direction> coming = Brush(Direction::NONE, 30);
    EXPECT_THAT(coming, Each(testing::Ne(first)));
}

TEST_F(PatternAttackTest, AfterThePatternComesTheLeastBrushed) {
    Brush(Direction::NONE, 120);
    moment.Brushed = {20, 5, 20, 20};
    // The sides of this entry are not looked at; the one after it is chosen with the new times,
    // where index 1, DOWN, has the least.
    Brush(Direction::NONE, 10);
    EXPECT_THAT(Brush(Direction::NONE, 10),
                ElementsAre(Direction::DOWN, Direction::DOWN, Direction::DOWN, Direction::DOWN));
}

TEST_F(PatternAttackTest, ALongerSessionHasMoreEnemies) {
    const PatternAttack longer(random, 10, 1.5f);
    // 20 enemies times 1.5 are 30, 4.5 rounds become 5 with four entries each, and life is 30 + 10
    // * 10.
    EXPECT_THAT(longer.GetEnemies(), SizeIs(30));
    EXPECT_THAT(longer.GetPattern(), SizeIs(20));
    EXPECT_EQ(longer.GetFullLife(), 130);
}

}  // namespace
}  // namespace App
