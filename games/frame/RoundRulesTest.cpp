/*
 * Plays the rules of a round without a screen: the clock, the window of marked days, the second
 * brushing of a day and the levels. Times are handed in as plain values, counted in hours and days
 * from one Monday, so nothing depends on the real clock. Most tests book several rounds in a row
 * on the same child or marks, so each expectation builds on the steps before it and their order
 * matters.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <string>

#include "games/frame/DayWindow.h"
#include "games/frame/LevelRules.h"
#include "games/frame/RoundClock.h"

namespace App {
namespace {

using namespace std::chrono_literals;
using testing::Each;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr std::chrono::local_days Monday{std::chrono::local_days(2026y / std::chrono::March / 2)};

// Said strings together the numbers that Step returned, and PlayBegins is the second at which the
// countdown ends.
struct CountdownCase {
    const char* Who;
    RoundClock::Lengths Lengths;
    bool IsElectric;
    std::string Said;
    float PlayBegins;
};

TEST(RoundClockTest, CountsDownAsEachGameAsks) {
    for (const CountdownCase& each : {
             CountdownCase{"three seconds", {.Countdown = 3}, false, "3210", 3},
             CountdownCase{"two seconds: play begins with the 1", {.Countdown = 2}, false, "321", 2},
             CountdownCase{"four seconds: a second after the go", {.Countdown = 4}, false, "3210", 4},
             CountdownCase{"a motor", {.Countdown = 3, .ElectricCountdown = 0.2f}, true, "0", 0.2f},
             CountdownCase{"a motor, without any wait", {.Countdown = 4, .ElectricCountdown = 0}, true, "0", 0},
         }) {
        // Two frame rates, since the numbers said must not depend on how finely the time is cut.
        for (const float frame : {1 / 60.0f, 1 / 30.0f}) {
            RoundClock clock(each.Lengths);
            clock.Start(each.IsElectric);
            std::string said;
            // The first Step adds no time, so starting one frame below 0 keeps time level with the
            // clock's own.
            float time = -frame;
            for (; clock.GetPhase() == RoundClock::Phase::Countdown; time += frame) {
                if (const std::optional<int> number = clock.Step(frame)) said += std::to_string(*number);
            }
            EXPECT_EQ(said, each.Said) << each.Who;
            // The countdown ends with the first frame at or past its length, so up to a frame
            // late, and the sums of floats need a little more.
            EXPECT_NEAR(time, each.PlayBegins, frame * 1.5f) << each.Who;
        }
    }
}

TEST(RoundClockTest, PlayLeadsThroughTheFinaleUnlessItsEndIsOpen) {
    RoundClock clock({.Countdown = 0, .Play = 120, .Finale = 1});
    clock.Start(false);
    // With a countdown of 0 this step only leads into play; its 0.1 s isn't counted as played.
    clock.Step(0.1f);
    // 120 s are 1200 steps. One more makes up for rounding in the sum, and is still far from the
    // end of a finale of 1 s.
    for (int i = 0; i < 1201; ++i) clock.Step(0.1f);
    EXPECT_EQ(clock.GetPhase(), RoundClock::Phase::Finale);
    for (int i = 0; i < 11; ++i) clock.Step(0.1f);
    EXPECT_EQ(clock.GetPhase(), RoundClock::Phase::Over);
    EXPECT_NEAR(clock.GetPlayed(), 120, 0.11f);

    RoundClock open({.Countdown = 0, .Play = 120, .HasOpenEnd = true});
    open.Start(false);
    open.Step(0.1f);
    for (int i = 0; i < 1300; ++i) open.Step(0.1f);
    EXPECT_EQ(open.GetPhase(), RoundClock::Phase::Play);
    EXPECT_NEAR(open.GetLeft(), -10, 0.1f);
}

TEST(DayWindowTest, MovesWithTheCalendar) {
    std::vector<int> marks{1, 1};  // from a save of another length
    DayWindow window(marks, 5);
    WallTime last = Monday;
    // The window works on this very vector: it is filled anew here, and the marks are read from it
    // again after each Mark.
    marks = {0, 1, 0, 1, 1};
    EXPECT_FALSE(window.Mark(last, Monday));
    EXPECT_TRUE(window.Mark(last, Monday + std::chrono::days(2)));
    // Two days later the marks have moved two places to the left, and the new day is marked at the
    // end.
    EXPECT_THAT(marks, ElementsAre(0, 1, 1, 0, 1));
    EXPECT_EQ(window.Count(), 3);
    EXPECT_FALSE(window.Mark(last, Monday));  // the clock was set back
    EXPECT_TRUE(window.Mark(last, Monday + std::chrono::days(400)));
    EXPECT_THAT(marks, ElementsAre(0, 0, 0, 0, 1));
}

TEST(DayWindowTest, ASecondBrushingOfADayCountsOnceAndSixHoursLater) {
    // The first brushing is at 7:00. 12:59 is a minute short of six hours and 13:00 is enough;
    // 20:00 comes after the second has been counted, and 24:00 is the first of a new day.
    WallTime first{};
    bool isAwaited = false;
    EXPECT_FALSE(IsSecondBrushing(first, isAwaited, Monday + 7h));
    EXPECT_FALSE(IsSecondBrushing(first, isAwaited, Monday + 12h + 59min));
    EXPECT_TRUE(IsSecondBrushing(first, isAwaited, Monday + 13h));
    EXPECT_FALSE(IsSecondBrushing(first, isAwaited, Monday + 20h));
    EXPECT_FALSE(IsSecondBrushing(first, isAwaited, Monday + 24h));
}

struct LevelRulesTest : testing::Test {
    static LevelRules::Round Brushed(float each) { return {{each, each, each, each}, 4 * each}; }

    // In the tests below, reward 1 waits for the days, 3 for the thorough rounds and 8 for the
    // game's own goal. Lists with two numbers hold what level 1 and level 2 need.
    LevelRules::Setting setting{.Rewards = {1, 3, 8},
                                .DaysNeeded = {{2}},
                                .RoundsNeeded = {{2, 3}},
                                .SecondsNeeded = {{16, 21}},
                                .OwnNeeded = {{90, 180}},
                                .TopLevel = 3,
                                .DoesGoodnessBreak = true};
    LevelProgress child;
};

TEST_F(LevelRulesTest, ALevelIsReachedByDaysThoroughRoundsAndTheGamesOwnGoal) {
    const LevelRules rules(setting);
    EXPECT_THAT(rules.Book(child, Brushed(30), Monday + 8h, 40).NewRewards, ElementsAre(0, 2, 4, 5, 6, 7));
    EXPECT_EQ(rules.GetProgress(LevelRules::Days, child).Text(), "1 / 2");
    // The second round of the same day makes two thorough rounds, and 95 passes the 90 of the own
    // goal. Reward 1 still waits, as both rounds fall on one day.
    EXPECT_THAT(rules.Book(child, Brushed(30), Monday + 18h, 95).NewRewards, ElementsAre(3, 8));
    EXPECT_THAT(rules.Book(child, Brushed(26), Monday + 32h, 120).NewRewards, IsEmpty());  // 104 s are no brushed day
    // 4 * 27 = 108 s make Tuesday the second brushed day, which brings the last reward. The level
    // rises, and rewards and days begin anew.
    const LevelRules::Outcome outcome = rules.Book(child, Brushed(27), Monday + 42h, 150);
    EXPECT_TRUE(outcome.HasLevelRisen);
    EXPECT_EQ(child.level, 2);
    EXPECT_THAT(child.rewards, Each(0));
    EXPECT_EQ(rules.GetProgress(LevelRules::Days, child).Reached, 0);
    EXPECT_EQ(rules.GetProgress(LevelRules::Own, child, 150).Text(), "150 / 180");
    EXPECT_EQ(rules.GetProgress(LevelRules::Own, child, 200).Text(), "180 / 180");
    setting.ShowsMoreThanNeeded = true;
    EXPECT_EQ(LevelRules(setting).GetProgress(LevelRules::Own, child, 200).Text(), "200 / 180");
    EXPECT_EQ(LevelRules(setting).GetProgress(LevelRules::Own, child, 200).Share(), 1);
}

TEST_F(LevelRulesTest, RoundsAreThoroughOnlyWithEverySide) {
    const LevelRules rules(setting);
    // The total is given as 120 s, so it is the one side with 15 s, below the 16 needed, that
    // spoils the round.
    rules.Book(child, {{30, 15, 30, 30}, 120}, Monday);
    EXPECT_EQ(child.thoroughRounds, 0);
    rules.Book(child, Brushed(16), Monday);
    EXPECT_EQ(child.thoroughRounds, 1);
    child.level = 2;
    // 20 s a side would do for level 1, but level 2 asks for 21.
    rules.Book(child, Brushed(20), Monday);
    EXPECT_EQ(child.thoroughRounds, 1);

    setting.HasOneThoroughRoundADay = true;
    LevelProgress other;
    LevelRules(setting).Book(other, Brushed(30), Monday + 8h);
    LevelRules(setting).Book(other, Brushed(30), Monday + 20h);
    EXPECT_EQ(other.thoroughRounds, 1);
}

TEST_F(LevelRulesTest, GoodDaysCountOnceADayAndMayBreak) {
    const LevelRules rules(setting);
    rules.Book(child, Brushed(15), Monday + 8h);
    rules.Book(child, Brushed(15), Monday + 20h);
    rules.Book(child, Brushed(15), Monday + 32h);
    EXPECT_EQ(child.goodDays, 2);
    rules.Book(child, Brushed(15.1f), Monday + 56h);
    // The sides add up to 60.1 s, but cut to whole seconds first they would give only 57, less
    // than the 59.6 s that break the row below.
    rules.Book(child, {{14.9f, 14.9f, 14.9f, 15.4f}, 61}, Monday + 80h);
    EXPECT_EQ(child.goodDays, 4) << "also in parts of seconds";
    rules.Book(child, Brushed(14.9f), Monday + 104h);
    EXPECT_EQ(child.goodDays, 0);
}

TEST_F(LevelRulesTest, TheTopLevelKeepsItsRewards) {
    child.level = 3;
    // The same full rewards stay at the top level, 3, but lift a child of level 2 and are then
    // emptied.
    child.rewards.assign(9, 1);
    EXPECT_FALSE(LevelRules(setting).Review(child).HasLevelRisen);
    child.level = 2;
    EXPECT_TRUE(LevelRules(setting).Review(child).HasLevelRisen);
    EXPECT_THAT(child.rewards, Each(0));
}

}  // namespace
}  // namespace App
