/*
 * Plays rounds against simulated brushes and checks what they bring in points, stars and coins. A
 * table of dancing manners goes through one parameterised test, which looks at the round once a
 * second and chooses what to brush from the side that is shown. The other tests disturb a round
 * with a lost brush, a late answer, a small screen or a missing network. Enter always comes before
 * StartRound, and settings that a round must start with are made before that.
 */
#include <fmt/format.h>

#include <functional>
#include <set>
#include <string>

#include "app/account/TargetDuration.h"
#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/shell/Chronos.h"
#include "engine/ui/Visitor.h"
#include "games/dance/DanceTest.h"
#include "games/frame/ChildSync.h"
#include "sim/world/EveryLanguage.h"

namespace App {

using testing::AllOf;
using testing::Ge;
using testing::Le;

// How somebody dances, and what that brings.
struct DanceKind {
    // Becomes the end of the test's name, so it has to be unique and may hold only letters, digits
    // and underscores.
    const char* Name;
    // What it brushes, from the side that is shown and the seconds since the song began.
    std::function<Direction(Direction shown, int second)> Choose;
    float LeastGood;  // shares of the time
    float MostGood;
    int FewestSupers;
    int MostSupers;
    // Words that must be seen for more than a quarter of the round; null skips that check.
    const char* Alert = nullptr;
    int PlayTime = 120;
    Sim::Stroke Stroke = {};
    // If false, the usual two brushes go away and one of another model takes their place.
    bool HasMotor = true;
};

namespace {

Direction Follow(Direction shown, int /*second*/) {
    return shown;
}
// Brushes the first 4 of every 10 seconds, which is 40% of the time and lies within the 0.2 to
// 0.45 its row allows.
Direction Rest(Direction shown, int second) {
    return second % 10 < 4 ? shown : Direction::NONE;
}
// Takes the side that follows the shown one and wraps from the last to the first, so a shown side
// is never hit.
Direction Miss(Direction shown, int /*second*/) {
    return static_cast<Direction>((static_cast<int>(shown) + 1) % SideCount);
}

class DanceKindTest : public DanceTest, public testing::WithParamInterface<DanceKind> {};

TEST_P(DanceKindTest, GetsWhatItHasEarned) {
    const DanceKind& kind = GetParam();
    SetTargetDuration(kind.PlayTime);
    Sim::SimBrush* brush = &world.Brush();
    if (!kind.HasMotor) {
        // Both must be out of reach, so that the added brush is the one the app finds.
        world.Brush(1).StartTravelling();
        world.Brush(2).StartTravelling();
        brush = &world.Nearby.AddBrush({.Model = Sim::Model::Ibis});
    }
    Enter();
    // Stops here if the app has another kind of brush than the row asks for, as the results would
    // say nothing about it.
    ASSERT_EQ(world.Sdk.IsElectric(1), kind.HasMotor);
    StartRound();
    EXPECT_NE(visitor.Sees("Dance!"), kind.HasMotor) << "it ends a countdown";

    int stars = 0;
    int seconds = 0;
    int warnings = 0;
    std::set<std::string> cut;  // off by the edge of the stage
    // Every pass waits one second of simulated time, so the counter is also the length of the
    // round.
    for (Direction brushed = Direction::NONE; IsDancing(); ++seconds) {
        const Direction side = kind.Choose(Round()->GetShownSide(), seconds);
        if (side == Direction::NONE) {
            brush->Hand().Stop();
        } else if (side != brushed || seconds % 30 == 0) {
            // A stroke goes on by itself, so it is given only for a new side and again at every
            // 30th second.
            Brush(*brush, side, kind.Stroke);
        }
        // After a rest this is NONE, so the next side counts as a change and the stopped hand
        // starts again.
        brushed = side;
        if (kind.Alert != nullptr && visitor.Sees(kind.Alert)) ++warnings;
        for (const std::string& fault : Engine::FindFaults()) {
            if (fault.starts_with("\"figure/")) cut.insert(fault);
        }
        while (visitor.Sees("SuperStar_" + std::to_string(stars + 1))) ++stars;
        world.Wait(1s);
    }
    // The round is looked at once a second, so its length is known to one second only.
    EXPECT_NEAR(seconds, kind.PlayTime, 1);
    EXPECT_THAT(cut, testing::IsEmpty());
    EXPECT_THAT(stars, AllOf(Ge(kind.FewestSupers), Le(kind.MostSupers)));
    if (kind.Alert != nullptr) EXPECT_GT(warnings, kind.PlayTime / 4) << kind.Alert;

    // Brushing well brings 5 points a second, so 600 is the most for 120 seconds without the 50 of
    // each super move. A share of 0.8 therefore means at least 480. The round of 240 seconds is
    // held to the same 600.
    const int points = Round()->GetLogic(1).GetScore() - 50 * stars;  // it knows the first moves only
    EXPECT_THAT(points, AllOf(Ge(600 * kind.LeastGood), Le(600 * kind.MostGood)));
    // One more may come with the very end.
    EXPECT_THAT(MiniGameNuboTokenManagement::Instance()->GetCoinsCollected(),
                testing::AnyOf(std::min(stars, 10), std::min(stars + 1, 10)));
    EXPECT_EQ(Child().Games, 1);
    // Every full 100 points make a coin and a new level adds 50. With 540 points and 9 stars that
    // is 990 / 100 = 9 coins, or 59 with a new level.
    EXPECT_EQ(Child().coins, (points + 50 * stars) / 100 + (Child().levelUp ? 50 : 0));
}

// The last two rows brush the right side all the time, yet with the wrong speed they may earn no
// more than 2%, which is 12 of 600 points.
INSTANTIATE_TEST_SUITE_P(
    All, DanceKindTest,
    testing::Values(DanceKind{"Well", Follow, 0.8f, 1, 8, 10},
                    DanceKind{"WellForLonger", Follow, 0.8f, 1, 8, 10, nullptr, 240},
                    DanceKind{.Name = "WellWithoutAMotor",
                              .Choose = Follow,
                              .LeastGood = 0.8f,
                              .MostGood = 1,
                              .FewestSupers = 8,
                              .MostSupers = 10,
                              .HasMotor = false},
                    DanceKind{"Lazily", Rest, 0.2f, 0.45f, 1, 4, "Keep brushing!"},
                    DanceKind{"OnWrongSides", Miss, 0, 0.15f, 0, 1, "Look at the arrow!"},
                    DanceKind{
                        "TooSlowly", Follow, 0, 0.02f, 0, 0, "A little faster!", 120, {.Speed = Sim::Speed::Slow}},
                    DanceKind{"TooFast", Follow, 0, 0.02f, 0, 0, "Slower!", 120, {.Speed = Sim::Speed::VeryFast}}),
    [](const testing::TestParamInfo<DanceKind>& info) { return info.param.Name; });

class DanceRoundTest : public DanceTest {};

TEST_F(DanceRoundTest, ALostBrushComesBackAndTheDanceGoesOn) {
    Enter();
    StartRound();
    Dance(15s);
    world.Brush().StartTravelling();  // as if it were far away
    world.Wait(3s);
    // Read three seconds after the brush has gone; from here on the score has to stand still.
    const int before = Round()->GetLogic(1).GetScore();
    visitor.WaitFor("I can't find your brush.", 10s);
    for (int second = 0; second < 5; ++second) {
        Dance(1s);
        for (const char* lesson : {"left side", "right side", "bottom", "top"})
            EXPECT_FALSE(visitor.Sees(fmt::format("Brush the {}!", lesson)));
    }
    EXPECT_EQ(Round()->GetLogic(1).GetScore(), before);
    EXPECT_FALSE(visitor.Sees("Keep brushing!") || visitor.Sees("I can't find your brush.")) << "not all the time";

    world.Brush().PutOnCharger();
    world.Brush().TakeFromCharger();
    world.TakeBrush();
    world.Brush().Hand().Stop().SwitchOn();
    Dance(20s);
    // At 5 points a second, 60 points are 12 of these 20 seconds, which leaves some time for
    // finding the brush again.
    EXPECT_GT(Round()->GetLogic(1).GetScore(), before + 60);
    visitor.Press(KeyCode::Back);
    world.Wait(3s);
    EXPECT_EQ(Child().Games, 1);
    // Leaves one page with each press. The limit of three makes a page that does not close fail
    // the test instead of holding it up forever.
    for (int page = 0; page < 3 && !IsIn(WorldScene::Menu); ++page) {
        visitor.Press(KeyCode::Back);
        world.Wait(5s);
    }
    EXPECT_TRUE(IsIn(WorldScene::Menu));
}

TEST_F(DanceRoundTest, ADayCountsAlsoWhenOneSideGetsTooMuchOfIt) {
    Enter();
    StartRound();
    // Keeps to the left for 46 seconds whatever is shown, while a side's even share of a
    // two-minute round is 30.
    Brush(world.Brush(), Direction::LEFT);
    world.Wait(46s);
    Dance(3min);
    EXPECT_EQ(Child().Progress.lastBrushDay, Today());
}

TEST_F(DanceRoundTest, AnAnswerInItsMidstLeavesItAsItIs) {
    Enter();
    visitor.WaitFor("Wardrobe", 20s);
    world.Wait(10s);
    SetTargetDuration(240);
    world.Wait(5s);
    Chronos::Relativify(120);  // as if that had been another phone
    // Long enough for the round to start before the answer is there; the first check of the play
    // time makes sure of that.
    world.Line.Delay = 14s;
    ChildSync::Instance()->SyncAllProfiles();
    StartRound();
    ASSERT_EQ(Chronos::GetPlayTime(), 120);
    Dance(1min);
    ASSERT_EQ(Chronos::GetPlayTime(), 240) << "now it has";
    // Together with the minute before this makes 121 seconds, so the round must have kept the 120
    // it started with although the setting now says 240.
    Dance(61s);
    EXPECT_FALSE(IsDancing());
    EXPECT_GT(Child().HighScore, 9000);
    EXPECT_GT(Child().coins, 50);
}

TEST_F(DanceRoundTest, NoWordsLieOverOthers) {
    world.Runtime.Screen.Resize(960, 540);
    Enter();
    StartRound();
    world.Wait(4s);
    // Both texts have to be on the screen, or the search for overlaps below would prove nothing.
    ASSERT_TRUE(visitor.Sees("Keep brushing!") && visitor.Sees("Brush the right side!"));
    EXPECT_THAT(Sim::FaultsInEveryLanguage(), testing::IsEmpty());
    visitor.WaitFor("One minute left!", 60s);
    ASSERT_TRUE(visitor.Sees("Keep brushing!"));
    EXPECT_THAT(Sim::FaultsInEveryLanguage(), testing::IsEmpty());
}

TEST_F(DanceRoundTest, TheSuperMeterIsExplainedAfterTheLastSideWheneverThatWas) {
    constexpr std::size_t upLesson = 5;
    constexpr std::size_t superLesson = 6;
    Enter();
    for (const bool isOneLeft : {true, false}) {
        visitor.WaitFor("Wardrobe", 20s);
        // All lessons count as seen except those cleared below. This has to happen before the
        // round starts.
        Child().tutorialViewed.assign(20, 1);
        Child().tutorialViewed[superLesson] = 0;
        if (isOneLeft) Child().tutorialViewed[upLesson] = 0;
        StartRound();
        bool isExplained = false;
        // Looks after each second, because the explanation may be gone again later.
        for (int second = 0; second < 100 && !isExplained; ++second) {
            Dance(1s);
            isExplained = visitor.Sees("When this bar is full, you do a super move!");
        }
        EXPECT_TRUE(isExplained) << isOneLeft;
        // In the first pass this lesson was still open, so it must have come before the
        // explanation of the meter.
        EXPECT_TRUE(Child().HasSeenTip(upLesson));
        Dance(5s);
        EXPECT_TRUE(Child().HasSeenTip(superLesson));
        Tap("Quit");
        ReturnToMenu();
    }
}

TEST_F(DanceRoundTest, WithoutTheInternetNothingIsLost) {
    Enter();
    visitor.WaitFor("Wardrobe", 20s);
    world.Line.IsDown = true;
    world.Runtime.Phone.SetOnline(false);
    StartRound();
    Dance(35s);
    Tap("Quit");
    const int score = Child().TotalScore;
    EXPECT_GT(score, 0);
    ReturnToMenu();
    EXPECT_EQ(Child().TotalScore, score);
    Leave();
    // Leaving without a network must keep Mia's result in the list of what is still to be sent.
    EXPECT_THAT(world.Hook.FindUnsent(), testing::Contains(testing::HasSubstr("Mia")));
    world.Line.IsDown = false;
    world.Runtime.Phone.SetOnline(true);
    Enter();
    visitor.WaitFor("Wardrobe", 20s);
    world.Wait(10s);
    // The score must be neither lost nor counted twice once the waiting result has been sent.
    EXPECT_EQ(Child().TotalScore, score);
    EXPECT_THAT(world.Hook.FindUnsent(), testing::IsEmpty());
}

}  // namespace
}  // namespace App
