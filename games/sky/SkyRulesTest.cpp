/*
 * Checks the rules of brushing and of the profile without any screen. One fixture feeds the logic
 * small frames with a side and collects what it says, its boosts and the time per side. The other
 * hands finished flights to a profile and moves a virtual clock between them, since days, weeks
 * and pauses depend on the date. Both keep their state over the calls within a test, so later
 * expectations build on earlier steps.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>

#include "engine/core/Loop.h"
#include "games/sky/Sky_BrusherProfile.h"
#include "games/sky/Sky_LogicSystem.h"

namespace App {
namespace {

using testing::Each;
using testing::ElementsAre;
using VoiceType = GlobalSoundManager::VoiceType;

class SkyLogicTest : public testing::Test {
protected:
    // Everything that is said meanwhile, with the second in which it is.
    std::vector<std::pair<int, VoiceType>> Brush(Direction side, float seconds, bool counts = true) {
        std::vector<std::pair<int, VoiceType>> said;
        // A power of two, so adding it up in a float stays exact: 40 seconds are 2560 frames
        // without drift.
        constexpr float frame = 1 / 64.0f;
        for (float passed = 0; passed < seconds; passed += frame, time += frame) {
            const Sky_LogicSystem::News news = logics.Step(side, counts, frame);
            boosts += news.Boosts;
            // Rounded to the nearest second of the whole test, since time goes on over several
            // calls of Brush.
            const auto second = static_cast<int>(std::lround(time));
            // A completed side is noted under this one voice, whichever side it was, and ahead of
            // anything else said in the same frame.
            if (news.SideComplete != Direction::NONE) said.emplace_back(second, VoiceType::SideComplete_Up);
            if (news.Says) said.emplace_back(second, news.Says->Voice);
        }
        return said;
    }

    Sky_LogicSystem logics{30, 1};
    int boosts = 0;
    float time = 0;
};

TEST_F(SkyLogicTest, ASideEarnsTwoBoostsAndIsDoneAfterItsTime) {
    const auto said = Brush(Direction::UP, 40);
    // Praise comes after 10 and 21 seconds, the side is done at 30, and then a reminder to change
    // follows every 3 seconds. Boosts end at two: the third ten seconds bring none.
    EXPECT_THAT(said, ElementsAre(std::pair(10, VoiceType::GoodBrush), std::pair(21, VoiceType::GreatBrush),
                                  std::pair(30, VoiceType::SideComplete_Up), std::pair(33, VoiceType::ChangeSide),
                                  std::pair(36, VoiceType::ChangeSide), std::pair(39, VoiceType::ChangeSide)));
    EXPECT_EQ(boosts, 2);
    EXPECT_FLOAT_EQ(logics.GetBrushTime()[0], 40);
    Brush(Direction::DOWN, 1);
    // 2.5 seconds are less than the 3 after which the first reminder would come.
    EXPECT_THAT(Brush(Direction::UP, 2.5f), testing::IsEmpty()) << "who returns has a while";
}

TEST_F(SkyLogicTest, ABoostLastsFiveSecondsAndAnotherOneAddsToIt) {
    Brush(Direction::UP, 9.9f);
    Brush(Direction::DOWN, 9.9f);
    EXPECT_FALSE(logics.IsBoosted());
    // Each side has had about 9.9 seconds, just short of the ten for a boost, so 0.2 more are
    // enough.
    Brush(Direction::UP, 0.2f);
    EXPECT_TRUE(logics.IsBoosted());
    Brush(Direction::DOWN, 0.2f);
    // Two boosts of 5 seconds make 10 from the first one on. About 9.8 of them are over after this
    // line, and 10.3 after the next pause.
    Brush(Direction::NONE, 9.5f);
    EXPECT_TRUE(logics.IsBoosted());
    Brush(Direction::NONE, 0.5f);
    EXPECT_FALSE(logics.IsBoosted());
}

TEST_F(SkyLogicTest, TheGreatestPraiseWins) {
    // Three sides have their first ten seconds, and what is said meanwhile is dropped. The fourth
    // would earn the ordinary praise too, but the list may hold just the greatest.
    for (const auto side : {Direction::UP, Direction::DOWN, Direction::LEFT}) Brush(side, 10);
    EXPECT_THAT(Brush(Direction::RIGHT, 10),
                ElementsAre(testing::Field(&std::pair<int, VoiceType>::second, VoiceType::FantasticBrush)));
}

TEST_F(SkyLogicTest, BrushingThatDoesNotCountBringsNothingAndTheEndIsQuiet) {
    EXPECT_THAT(Brush(Direction::UP, 20, false), testing::IsEmpty());
    EXPECT_THAT(logics.GetBrushTime(), Each(0));
    logics.SmsBool = false;
    EXPECT_THAT(Brush(Direction::UP, 35), testing::IsEmpty());
    // Two boosts from the 35 seconds that count: muting takes the voices away but not the boosts,
    // and the 20 seconds before have brought none.
    EXPECT_EQ(boosts, 2);
}

class SkyProfileTest : public testing::Test {
protected:
    using Child = Sky_BrusherProfile;

    void Fly(int distance = 100, int stars = 0, std::array<int, 4> sides = {}) {
        child.RegisterGameSession({.Distance = distance, .Stars = stars, .SideSeconds = sides});
    }
    // Only sets the clock; nothing runs in the time between.
    void Pass(Duration time) { loop.SetUtc(loop.UtcNow() + std::chrono::duration_cast<Ticks>(time)); }

    // A Monday, eight in the morning.
    Loop loop{{.VirtualTime = true, .Seed = 1}};
    Child child;
};

TEST_F(SkyProfileTest, EachRewardHasItsOwnTiers) {
    struct Case {
        int Distance;
        int Stars;
        int FlownTier;
        int StarTier;
    };
    // The cases lie right below and right on a limit: 999 m is tier 0 and 1000 m tier 1. Beyond
    // 22'000 m the tier stays at 10.
    for (const Case& each : {Case{999, 99, 0, 0}, Case{1000, 100, 1, 1}, Case{21'999, 2199, 9, 9},
                             Case{22'000, 2200, 10, 10}, Case{99'000, 9999, 10, 10}}) {
        // Distances and stars add up over flights, so each case needs a new child.
        child = {};
        Fly(each.Distance, each.Stars);
        EXPECT_EQ(child.rewardArray[Child::Flown], each.FlownTier) << each.Distance;
        EXPECT_EQ(child.rewardArray[Child::Stars], each.StarTier) << each.Stars;
    }
    child = {};
    Fly(0, 0, {25, 20, 25, 25});
    EXPECT_THAT(child.rewardArray, ElementsAre(0, 1, 0, 1, 1, 1, 0, 1, 0)) << "the bottom was too short";
}

TEST_F(SkyProfileTest, DaysCountOnceAndLeaveTheirWindow) {
    Fly();
    Pass(5h + 59min);
    // It is 13:59, a minute short of six hours after the first flight. At 14:00 the day counts as
    // brushed twice, and one more flight doesn't count it again.
    Fly();
    EXPECT_EQ(child.twiceBrushedDays, 0);
    Pass(1min);
    Fly();
    Fly();
    EXPECT_EQ(child.twiceBrushedDays, 1);
    EXPECT_EQ(child.AddBrushDays(), 1);
    for (int day = 0; day < 4; ++day) {
        Pass(24h);
        Fly();
    }
    EXPECT_EQ(child.rewardArray[Child::Days], 4);
    // Flights fell on days 0 to 4, and now it is day 102. A window of 100 days begins at day 3, so
    // days 3, 4 and today are left: tier 3.
    Pass(24h * 98);
    Fly();
    EXPECT_EQ(child.rewardArray[Child::Days], 3) << "a tier can fall";
}

TEST_F(SkyProfileTest, IsStoredInThirtyFields) {
    child.Alive = true;
    child.Name = "Mia";
    child.DeviceIDs = {"MX1", "MX2"};
    child.Wear({.Character = 5, .Vehicle = 1, .Helmet = 2});
    child.parseID = "id7";
    child.Age = 6;
    Fly(1200, 34, {31, 5, 25, 26});
    const ProfileWriter writer(ProfileSigns{});
    Child::ForEachField(child, writer);
    std::string days;
    // Days without brushing, followed in the line by a 1 for today, the last of 100 entries.
    for (int i = 0; i < 99; ++i) days += "0`";
    // The order is that of the stored format and not of Wear: character 5, helmet 2, vehicle 1.
    // Profiles already stored can be read only as long as it stays.
    const std::string line =
        "TRUE~MX1`MX2~Mia~5~2~1~1~1200~34~31~5~25~26~" + days +
        "1~0~06/01/2026 00:00:00~06/01/2026 08:00:00~True~0`1`1`0`1`1`0`1`0~1~1~1~0~0~0~0~~1200~id7~6";
    EXPECT_EQ(writer.Line(), line);

    // Reads the line into an empty child and writes it again, so a field that is written but not
    // read back shows up as a difference.
    Child read;
    Child::ForEachField(read, ProfileReader(line, ProfileSigns{}));
    const ProfileWriter again(ProfileSigns{});
    Child::ForEachField(read, again);
    EXPECT_EQ(again.Line(), line);
}

TEST_F(SkyProfileTest, AWeekBeginsOnSunday) {
    Fly(300);
    // From Monday to Saturday is the same week, 300 + 200; one day later it is Sunday and the sum
    // starts again. The total goes on.
    Pass(24h * 5);
    Fly(200);
    EXPECT_EQ(child.WeeklyDistance, 500);
    Pass(24h);
    Fly(50);
    EXPECT_EQ(child.WeeklyDistance, 50);
    EXPECT_EQ(child.Distance, 550);
}

TEST_F(SkyProfileTest, ShowsTheWayToTheNextTierUntilAllAreReached) {
    Fly(1500);
    EXPECT_EQ(child.GetProgress(Child::Flown).Text(), "1500/2000");
    // 1500 of 2000 is the largest share among the rewards, and that is what is returned.
    EXPECT_FLOAT_EQ(child.RetrieveRewardsMaxPercentage(), 0.75f);
    child.rewardArray.assign(Child::RewardCount, Child::TopTier);
    // Set directly and not by a flight, so the tiers stay as assigned. The text shows the real
    // distance, while the share stops at 1.
    child.Distance = 30'000;
    EXPECT_EQ(child.GetProgress(Child::Flown).Text(), "30000/22000");
    EXPECT_EQ(child.GetProgress(Child::Flown).Share(), 1);
    EXPECT_EQ(child.RetrieveRewardsMaxPercentage(), 1);
}

}  // namespace
}  // namespace App
