/*
 * Checks the rules around a session: what a brushing child hears and when, the countdown, the
 * score, the advice on games, the side bars and the referral question. The alert tests use a
 * Child, which steps a BrushingRecord frame by frame and logs each alert with its rounded second.
 * Its clock and record run on over several Brush calls, so expected times count from the start of
 * the test, not of the call.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>
#include <string>
#include <vector>

#include "app/session/AlertWatch.h"
#include "app/session/BrushingRecord.h"
#include "app/session/Countdown.h"
#include "app/session/GameAdvice.h"
#include "app/session/ReferralPrompt.h"
#include "app/session/ScoreFormula.h"
#include "app/session/SharedUI.h"
#include "app/session/SideBars.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/Chronos.h"
#include "app/shell/ServicesTest.h"
#include "engine/core/EnumName.h"
#include "sim/world/World.h"

namespace App {
namespace {

using testing::ElementsAre;

constexpr float Frame = 0.02f;

// A child that brushes, and what it is told when.
struct Child {
    void Brush(Direction side, float seconds, bool isTooFast = false, bool isTooHard = false) {
        // A time that isn't a multiple of the frame is rounded up: 0.05 seconds take three frames,
        // which are 0.06.
        for (float time = 0; time < seconds; time += Frame) {
            // Without a side no brushing is credited, but speed, pressure and idleness are still
            // noted, so a pause can bring an alert.
            Hear(side == Direction::NONE ? BrushAlert::None : record.AddBrushing(side, Frame, asked));
            Hear(record.NoteSpeed(isTooFast, Frame));
            Hear(record.NotePressure(isTooHard, Frame));
            Hear(record.NoteIdleness());
            record.Wait(Frame);
            now += Frame;
        }
    }
    void Hear(BrushAlert alert) {
        // Rounded to the nearest second: an alert at 7.4 is logged as 7.
        if (alert != BrushAlert::None)
            heard.push_back(std::to_string(std::lround(now)) + " " + std::string(EnumName(alert)));
    }

    BrushingRecord record{30};
    Direction asked = Direction::NONE;
    float now = 0;
    std::vector<std::string> heard;
};

TEST(BrushingRecordTest, PraisesASideAndSaysWhenItIsDone) {
    Child child;
    child.Brush(Direction::LEFT, 36);
    EXPECT_THAT(child.heard,
                ElementsAre("10 GoodBrush", "20 GreatBrush", "30 SideComplete", "32 ChangeSide", "34 ChangeSide"));
    EXPECT_TRUE(child.record.IsCompleted(Direction::LEFT));
    EXPECT_FALSE(child.record.IsCompleted(Direction::UP));
}

TEST(BrushingRecordTest, CorrectsAChildButLeavesItInPeaceForTwoSeconds) {
    Child child;
    child.Brush(Direction::UP, 3, true, true);
    EXPECT_THAT(child.heard, ElementsAre("2 SlowDown"));
    child.Brush(Direction::UP, 0.4f, true);
    child.Brush(Direction::UP, 2);
    EXPECT_THAT(child.heard, ElementsAre("2 SlowDown")) << "half a second is no fault";
    // The clock stands at 5.4, so two idle seconds end at 7.4 and the next two at 9.4, logged as 7
    // and 9.
    child.Brush(Direction::NONE, 4.5f);
    EXPECT_THAT(child.heard, ElementsAre("2 SlowDown", "7 KeepBrushing", "9 KeepBrushing"));
}

TEST(BrushingRecordTest, NeverContradictsWhatTheGameAsksFor) {
    Child child;
    child.asked = Direction::LEFT;
    // As the game asks for this very side, no ChangeSide follows after 30, unlike in the first
    // test.
    child.Brush(Direction::LEFT, 40);
    EXPECT_THAT(child.heard, ElementsAre("10 GoodBrush", "20 GreatBrush", "30 SideComplete"));
    child.heard.clear();
    for (const Direction side : {Direction::UP, Direction::LEFT, Direction::DOWN}) {
        child.asked = side;  // which the child follows after a moment
        // The wrong side lasts 1.5 seconds, short of the two after which WrongSide comes below.
        child.Brush(side == Direction::UP ? Direction::LEFT : Direction::UP, 1.5f);
        child.Brush(side, 2);
    }
    EXPECT_THAT(child.heard, testing::IsEmpty());
    // DOWN is still asked for. The clock stands at 40 + 3 * 3.5 = 50.5, so two wrong seconds end
    // at 52.5, logged as 53.
    child.Brush(Direction::LEFT, 5);
    EXPECT_THAT(child.heard, ElementsAre("53 WrongSide", "55 WrongSide"));
}

TEST(BrushingRecordTest, NamesTwoFaultsInTurn) {
    Child child;
    child.Brush(Direction::UP, 9, true, true);
    EXPECT_THAT(child.heard, ElementsAre("2 SlowDown", "4 TooHard", "6 SlowDown", "8 TooHard"));
}

TEST(BrushingRecordTest, PraisesAChildOnceItDoesWell) {
    Child child;
    // The ten seconds for GoodBrush pass while the child is too fast; the praise is held back and
    // comes at 12, once the fault is over.
    child.Brush(Direction::UP, 11.5f, true);
    EXPECT_THAT(child.heard, testing::Each(testing::EndsWith("SlowDown")));
    child.heard.clear();
    child.Brush(Direction::UP, 8);
    child.asked = Direction::LEFT;
    // Here the side passes 20 seconds while another is asked for, so GreatBrush waits until UP is
    // asked for again, at 20.5.
    child.Brush(Direction::UP, 1);
    EXPECT_THAT(child.heard, ElementsAre("12 GoodBrush")) << "not while it should change sides";
    child.asked = Direction::UP;
    child.Brush(Direction::UP, 5);
    EXPECT_THAT(child.heard, ElementsAre("12 GoodBrush", "21 GreatBrush"));
}

TEST(BrushingRecordTest, PraisesNobodyForWhomNothingMoves) {
    Child child;
    // Each turn brushes three frames, so UP gets 250 * 0.06 = 15 seconds, more than the ten that
    // bring GoodBrush otherwise.
    for (int i = 0; i < 250; ++i) {
        child.Hear(child.record.NoteSlowness(true, 0.05f));
        child.Brush(Direction::UP, 0.05f);
    }
    EXPECT_THAT(child.heard, testing::Each(testing::EndsWith("SpeedUp")));
    // Each also matches an empty list, so the count proves that something was said.
    EXPECT_GE(child.heard.size(), 4u);
}

TEST(AlertWatchTest, SpeaksAfterAWhileAndAgainAfterALongerOne) {
    // One second until the first alert, five until the next: 1 and 6, then 9 and 14 after the calm
    // at 8, instead of 11.
    AlertWatch watch(1, 5);
    std::string said;
    for (int second = 1; second <= 14; ++second) {
        const bool isTooFast = second != 8;  // a moment of calm begins it anew
        if (watch.Step(isTooFast, 1)) said += std::to_string(second) + " ";
    }
    EXPECT_EQ(said, "1 6 9 14 ");
}

TEST(CountdownTest, ShowsEachNumberForASecond) {
    Countdown countdown;
    countdown.Start(3);
    std::vector<std::string> shown;
    float time = 0;
    for (; countdown.IsActive(); time += Frame) {
        // Step gives a number only when a new one is due, the first of them in the very first
        // frame.
        if (const auto number = countdown.Step(Frame))
            shown.push_back(std::to_string(*number) + " at " + std::to_string(static_cast<int>(time + Frame)));
    }
    EXPECT_THAT(shown, ElementsAre("3 at 0", "2 at 1", "1 at 2"));
    EXPECT_NEAR(time, 3, 0.1f);
    EXPECT_TRUE(countdown.IsComplete());
}

struct PlannedTimeTest : testing::Test {
    TestServices services;
};

TEST_F(PlannedTimeTest, ScoresPlayingAndBrushing) {
    const ScoreFormula withPoints{.PointsOfAGoodGame = 500};
    // The 40 seconds of one side don't make up for the 25 of another: four full sides with half of
    // the good points give the 6500 seen below.
    EXPECT_EQ(withPoints.CalculateScore({30, 30, 25, 40}, 250), 6370);
    EXPECT_EQ(withPoints.CalculateScore({30, 30, 30, 30}, 5000), 10000);
    // Without PointsOfAGoodGame the 99 points add nothing, and -3 seconds count as none: 15 of 120
    // seconds make 1250 of 10000.
    EXPECT_EQ(ScoreFormula().CalculateScore({15, -3, 0, 0}, 99), 1250);
    EXPECT_EQ(withPoints.CalculateScore({60, 60, 60, 60}, 500, 240), 6500);
    // The next call gives no time of its own, so it takes the planned one set here.
    Chronos::Relativify(240);
    EXPECT_EQ(withPoints.CalculateScore({60, 60, 60, 60}, 500), 6500) << "twice the time, twice the points";
}

TEST_F(PlannedTimeTest, AdvisesAGameThatFits) {
    using enum DifficultyLevel;
    EXPECT_EQ(PerformanceCheck({25, 25, 5, 5}), MEDIUM);
    EXPECT_EQ(PerformanceCheck({5, 5, 15, 15}), EASY);
    EXPECT_EQ(PerformanceCheck({12, 12, 25, 5}), MEDIUM);
    EXPECT_EQ(PerformanceCheck({25, 25, 25, 25}), HARD);

    const auto game = [](AppState state, DifficultyLevel level) { return Game{.State = state, .Difficulty = level}; };
    Game later = game(AppState::Game3, MEDIUM);
    // Game3 has a level that is wanted below but isn't ready, so it must be missing from each
    // choice.
    later.IsReady = false;
    const std::vector<Game> games{
        game(AppState::Game1, HARD), game(AppState::Game2, MEDIUM), later,
        game(AppState::Game4, EASY), game(AppState::Game5, MEDIUM), game(AppState::Game6, NONE),
        game(AppState::Game7, HARD), game(AppState::Game8, EASY),   game(AppState::Sky, EASY)};
    // Game1 isn't offered again right after it was played, though HARD is wanted. Sky is EASY too,
    // yet in no choice. With HARD wanted, age 5 gets MEDIUM games and age 7 HARD ones.
    const struct {
        AppState Played;
        DifficultyLevel Level;
        DifficultyLevel Wanted;
        int Age;
        std::vector<AppState> Choice;
        bool WasTooEasy;
    } cases[] = {
        {AppState::Game4, EASY, HARD, 5, {AppState::Game2, AppState::Game5}, true},
        {AppState::Game4, EASY, HARD, 7, {AppState::Game1, AppState::Game7}, true},
        {AppState::Game1, HARD, HARD, 7, {AppState::Game7}, false},
        {AppState::Paint, EASY, EASY, 5, {AppState::Game4, AppState::Game8}, false},
        {AppState::Game6, NONE, EASY, 5, {AppState::Game4, AppState::Game8}, true},
    };
    for (const auto& each : cases) {
        const GameAdvice advice = GameAdvice::For(each.Level, each.Wanted, each.Age);
        EXPECT_EQ(advice.GetChoice(games, each.Played), each.Choice) << EnumName(each.Played) << " at " << each.Age;
        EXPECT_EQ(advice.WasTooEasy, each.WasTooEasy) << EnumName(each.Played) << " at " << each.Age;
    }
}

TEST(SideBarsTest, ABarThatIsPointedAtGrowsWithinTheRow) {
    Sim::World world;
    world.Wait(5s);  // until the app has started
    SideBars& bars = world.Runtime.Scene.Build(
        nullptr, [](GameObject& root) -> SideBars& { return AddCanvas(root).Put<SideBars>(Along(Anchor::Top, 64)); });
    const float width = bars.GetBox().GetSize().X;
    for (const Direction side : SharedUI::BarOrder) {
        for (int i = 0; i < 60; ++i) {  // as a game that asks for it in every frame
            bars.PointAt(side);
            world.Wait(17ms);
        }
        // The bar pointed at is looked up as the last child, so SideBars has to move it there for
        // each side in turn.
        const Rect area = bars.Object().Child(SideCount - 1).Get<Box>()->AreaIn(bars.GetBox());
        EXPECT_GT(area.Size.X, width / SideCount) << EnumName(side);
        // Positions in the row run from its middle, so its ends are at plus and minus half the
        // width.
        EXPECT_GE(area.Position.X, -width / 2) << EnumName(side);
        EXPECT_LE(area.End().X, width / 2) << EnumName(side);
    }
}

TEST(ReferralPromptTest, AsksFirstAndThenAfterAGoodWeek) {
    using namespace std::chrono_literals;
    const WallTime shown(std::chrono::local_days(std::chrono::year(2026) / 6 / 10) + 18h);
    EXPECT_TRUE(ReferralPrompt::IsDue({}, shown, false));
    EXPECT_FALSE(ReferralPrompt::IsDue(shown, shown + 24h * 30, false));
    // The limit lies between 156 and 157 hours, so a little less than seven full days is enough;
    // with false as the last argument even 30 days aren't.
    EXPECT_FALSE(ReferralPrompt::IsDue(shown, shown + 24h * 6 + 12h, true));
    EXPECT_TRUE(ReferralPrompt::IsDue(shown, shown + 24h * 6 + 13h, true));
}

}  // namespace
}  // namespace App
