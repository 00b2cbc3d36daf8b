/*
 * Checks the rules of the dance on their own, without the simulated app around them. The logic is
 * fed frame by frame with the brushed and the shown side and tells about meter, state and score.
 * The choreographer picks the next side from the order that this logic gives, so a helper runs
 * both in step, as a round would. The profile tests hand in finished dances with fixed dates and
 * look at levels, rewards, coins and weeks. The last test cuts small numbered pictures to squares.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/storage/Resources.h"
#include "games/dance/Dance_BrusherProfile.h"
#include "games/dance/Dance_ChoreographerScript.h"
#include "games/dance/Dance_FaceCam.h"
#include "games/dance/Dance_LogicSystem.h"

namespace App {
namespace {

using enum Direction;
using enum Dance_LogicSystem::SuccessState;
using testing::Each;
using testing::ElementsAre;

constexpr float Frame = 1.0f / 30;

// Returns how many super moves began. Half a frame is taken off the end, so that rounding in the
// summed time can't add a step: 9 seconds are 270 steps.
int Brush(Dance_LogicSystem& logic, float seconds, Direction brushed, Direction shown) {
    int supers = 0;
    for (float time = 0; time < seconds - Frame / 2; time += Frame) supers += logic.Step(Frame, brushed, shown) ? 1 : 0;
    return supers;
}

TEST(DanceLogic, OnlyTheShownSideFillsTheMeter) {
    Dance_LogicSystem logic;
    EXPECT_EQ(Brush(logic, 9, LEFT, LEFT), 0);
    // The meter needs 10 seconds on the shown side, so 9 fill it to 0.9, and at 5 points a second
    // they bring 45.
    EXPECT_NEAR(logic.GetSuperShare(), 0.9f, 0.01f);
    EXPECT_EQ(logic.GetScore(), 45);

    // A wrong side freezes meter and score but does not lower them. Its time still counts for the
    // side that was really brushed, here the one with index 0.
    EXPECT_EQ(Brush(logic, 3, UP, LEFT), 0);
    EXPECT_EQ(logic.GetScoringState(), OK);
    EXPECT_GT(logic.GetWrongSeconds(), 2.5f);
    EXPECT_NEAR(logic.GetSideSeconds()[0], 3, 0.2f) << "it is brushed all the same";
    EXPECT_EQ(logic.GetScore(), 45);

    Brush(logic, 0.9f, NONE, LEFT);
    EXPECT_EQ(logic.GetDirection(), UP) << "it dances on for a moment";
    EXPECT_NEAR(logic.GetSuperShare(), 0.9f, 0.01f);
    // With the 0.9 seconds before, the brush has now rested for 3 seconds. Only such a longer
    // pause ends the dancing and takes something off the meter.
    Brush(logic, 2.1f, NONE, LEFT);
    EXPECT_EQ(logic.GetDirection(), NONE);
    EXPECT_EQ(logic.GetScoringState(), BAD);
    EXPECT_NEAR(logic.GetSuperShare(), 0.8f, 0.01f);
}

TEST(DanceLogic, AFullMeterIsASuperMoveAndBeginsAnew) {
    // The stretch lengthens the way to a super move, from 10 seconds to 20, but not the move
    // itself.
    for (const float stretch : {1.0f, 2.0f}) {
        Dance_LogicSystem logic(stretch);
        EXPECT_EQ(Brush(logic, 10 * stretch - 0.1f, DOWN, DOWN), 0);
        EXPECT_EQ(Brush(logic, 0.3f, DOWN, DOWN), 1);
        EXPECT_TRUE(logic.IsSuperPlaying());
        // The move began about 0.2 seconds before this line. It still runs after 1.5 seconds, with
        // the meter held full and no second one starting, and is over by 1.8.
        EXPECT_EQ(Brush(logic, 1.3f, DOWN, DOWN), 0);
        EXPECT_GE(logic.GetSuperShare(), 1);
        Brush(logic, 0.3f, DOWN, DOWN);
        EXPECT_FALSE(logic.IsSuperPlaying());
        EXPECT_LT(logic.GetSuperShare(), 0.1f);
        const int before = logic.GetScore();
        // Step only reports that a super move begins; its points come through this separate call
        // and depend on the move, 400 for this one.
        logic.AddSuperBonus(11);
        EXPECT_EQ(logic.GetScore(), before + 400);
    }
}

TEST(DanceLogic, AHandBetweenTwoSidesDoesNotFlicker) {
    Dance_LogicSystem logic;
    Brush(logic, 0.2f, LEFT, LEFT);
    // The first change is taken at once, and it is the next one that has to wait. A single frame
    // back to the left is therefore ignored, while 0.2 seconds of it are enough.
    logic.Step(Frame, UP, LEFT);
    EXPECT_EQ(logic.GetDirection(), UP);
    logic.Step(Frame, LEFT, LEFT);
    EXPECT_EQ(logic.GetDirection(), UP) << "too soon";
    Brush(logic, 0.2f, LEFT, LEFT);
    EXPECT_EQ(logic.GetDirection(), LEFT);
}

// What the stage shows to children of all kinds.
std::vector<Direction> Choreography(float playTime, bool isSinglePlayer, float skillOfLeft) {
    // Plays a whole round and returns the sides in the order they were shown. The logic is stepped
    // along with the choreographer, because its sorted directions decide what comes next.
    Dance_ChoreographerScript choreographer(playTime, playTime / 4, isSinglePlayer, 7);
    Dance_LogicSystem logic;
    std::vector<Direction> shown{choreographer.Start(logic.SortDirections())};
    float turning = 0.5f;
    for (float time = 0; time < playTime; time += Frame) {
        // The stage needs half a second to turn, and only then does the choreographer learn that
        // the new side is in front. The countdown passes zero once for each turn, so this call is
        // made once for each side.
        if (turning > 0 && (turning -= Frame) <= 0) choreographer.ChangeDirection(shown.back());
        const Direction asked = choreographer.GetCurrentDirection();
        // Only the left side is brushed badly, during the first part of each second: with 0.3 that
        // is about 9 of 30 frames, with 0 none. In the frames left out the logic is not stepped at
        // all, so the left side falls behind the others.
        if (asked != LEFT || std::fmod(time, 1.0f) < skillOfLeft) logic.Step(Frame, asked, asked);
        if (const auto next = choreographer.Step(Frame, logic.SortDirections())) {
            shown.push_back(*next);
            turning = 0.5f;
        }
    }
    return shown;
}

TEST(DanceChoreographer, EverySideComesAsOftenAsTheOthers) {
    struct Case {
        float PlayTime;
        int Each;
    };
    // Three times four sides in 120 seconds make 10 seconds for each, and 16 sides in 150 seconds
    // make about 9.4. The counts must not depend on how well the left side is brushed.
    for (const auto& [playTime, each] : {Case{120, 3}, {150, 4}, {180, 4}, {240, 6}, {300, 8}}) {
        for (const float skill : {1.0f, 0.3f, 0.0f}) {
            const std::vector<Direction> shown = Choreography(playTime, true, skill);
            EXPECT_EQ(shown.front(), RIGHT);
            for (const Direction side : {UP, DOWN, LEFT, RIGHT}) {
                EXPECT_EQ(std::ranges::count(shown, side), each) << playTime << " s, side " << static_cast<int>(side);
            }
            // Finding no equal neighbours returns the end of the list.
            EXPECT_EQ(std::ranges::adjacent_find(shown), shown.end()) << "no side twice in a row";
        }
    }
}

TEST(DanceChoreographer, TwoChildrenGetAllSidesOfEachFour) {
    const std::vector<Direction> shown = Choreography(120, false, 1);
    // With fewer sides the loop below would check less than three groups, or nothing at all.
    ASSERT_GE(shown.size(), 12);
    // Groups begin at 0, 4, 8 and so on; a last group that is not complete is left out.
    for (std::size_t first = 0; first + 4 <= shown.size(); first += 4) {
        std::vector four(shown.begin() + static_cast<std::ptrdiff_t>(first),
                         shown.begin() + static_cast<std::ptrdiff_t>(first) + 4);
        // The order within a group is free. Sorting brings it into the order of the enum, which
        // the comparison relies on.
        std::ranges::sort(four);
        EXPECT_THAT(four, ElementsAre(UP, DOWN, LEFT, RIGHT));
    }
}

// Counts from Wednesday, 1 May 2024, so Day(2) is a Friday and Day(4) a Sunday. The second number
// is the hour.
constexpr WallTime Day(int day, int hour = 8) {
    return std::chrono::local_days(std::chrono::May / 1 / 2024) + std::chrono::days(day) + std::chrono::hours(hour);
}

TEST(DanceProfile, HasItsFieldsInOrder) {
    Loop loop;
    Dance_BrusherProfile child;
    child.Name = "Tom";
    const ProfileWriter writer({});
    // Writing and reading go through the same list of fields, so the position of a field is part
    // of the saved format. Moving one would make older records unreadable.
    Dance_BrusherProfile::ForEachField(child, writer);
    const std::string line = writer.Line();
    const auto fields = Split(line, '~');
    ASSERT_EQ(fields.size(), 41);
    EXPECT_EQ(fields[0], "FALSE");
    EXPECT_EQ(fields[3], "Tom");
    EXPECT_EQ(fields[4], "0`0`0`0`0`0`0`0`0");
    EXPECT_EQ(fields[15], "10/10/2014 14:30:00");
    EXPECT_EQ(fields[18], "True");
    EXPECT_EQ(fields[30], "1");
    // Lists within a field are split by a backtick and their entries by a bar. The last list holds
    // the moves a child owns from the start.
    EXPECT_EQ(fields[33],
              "1|1|1|1|1|1|0|0|0`1|1|1|1|1|1|0|0|0`1|1|0|0|0|0|0|0|0`1|1|1|1|1|1|0|0|0`1|1|1|1|1|1|1|1|1`1|1|1|1|1|1|1|"
              "1|1`0|1|2|3");
    EXPECT_EQ(fields[36], "False");

    Dance_BrusherProfile read;
    Dance_BrusherProfile::ForEachField(read, ProfileReader(line, {}));
    read.Limit();
    EXPECT_EQ(read.CharacterOptions.size(), 10);
    EXPECT_EQ(read.characterUnlocks, child.characterUnlocks);
    EXPECT_EQ(read.Progress.lastBrushDay, GameChild::Never);
}

TEST(DanceProfile, GoodDancesOpenTheNextStage) {
    Dance_BrusherProfile child;
    // Takes the score, the seconds for each side, the coins collected on the way and the time of
    // the dance.
    child.RegisterGameSession(8000, {30, 30, 30, 30}, 6, Day(0));
    EXPECT_TRUE(child.levelUp);
    EXPECT_TRUE(child.goodBrush);
    EXPECT_THAT(child.newRewards, ElementsAre(1, 2, 3)) << "no page shows the others";
    EXPECT_EQ(child.Progress.level, 2);
    EXPECT_EQ(child.GetLevelUpReward(), 50);
    // Reaching a level empties the rewards, so the next level has to be earned from the beginning.
    EXPECT_THAT(child.Progress.rewards, Each(0));

    child.RegisterGameSession(7000, {30, 30, 30, 30}, 6, Day(0, 9));
    EXPECT_FALSE(child.levelUp) << "days count once";
    EXPECT_THAT(child.Progress.rewards, ElementsAre(1, 0, 0, 1, 1, 1, 1, 1));
    EXPECT_EQ(child.HighScore, 8000);
    EXPECT_EQ(child.WeeklyScore, 15000);
    // These are the 6 coins of each dance. The 50 for the new level are only reported by
    // GetLevelUpReward and not added here.
    EXPECT_EQ(child.coins, 12);

    child.RegisterGameSession(100, {26, 26, 26, 26}, 0, Day(1));
    EXPECT_FALSE(child.levelUp) << "104 seconds make no day";
    EXPECT_EQ(child.Progress.goodDays, 1);
    // Good days need not follow one another; the short dance of the day before took nothing away.
    child.RegisterGameSession(100, {30, 30, 30, 30}, 0, Day(2));
    EXPECT_TRUE(child.levelUp);
}

TEST(DanceProfile, HigherLevelsAskForMore) {
    Dance_BrusherProfile child;
    child.Progress.level = 5;
    // With 110 seconds this dance is longer than the 104 that were too short above, so it is the
    // single side with 20 seconds that spoils it.
    child.RegisterGameSession(0, {20, 30, 30, 30}, 0, Day(0));
    EXPECT_EQ(child.Progress.thoroughRounds, 0) << "20 seconds are not more than 20";
    child.RegisterGameSession(0, {21, 30, 30, 30}, 0, Day(0));
    child.RegisterGameSession(0, {21, 30, 30, 30}, 0, Day(1));
    EXPECT_TRUE(child.levelUp);

    // At the highest level there is nothing to go on to, so the rewards stay full instead of being
    // emptied.
    child.Progress.level = Dance_BrusherProfile::MaxLevel;
    for (int day = 2; day < 12; ++day) child.RegisterGameSession(0, {30, 30, 30, 30}, 0, Day(day));
    EXPECT_EQ(child.Progress.level, Dance_BrusherProfile::MaxLevel);
    EXPECT_THAT(child.Progress.rewards, Each(1));
}

TEST(DanceProfile, ARecordWithAllRewardsGoesOnToTheNextLevel) {
    Dance_BrusherProfile child;
    child.Progress.level = 5;
    // A record may arrive with everything collected but its level not raised yet. Limit makes up
    // for that and pays no coins for it.
    child.Progress.rewards.assign(8, 3);
    child.coins = 7;
    child.Limit();
    EXPECT_EQ(child.Progress.level, 6);
    EXPECT_THAT(child.Progress.rewards, Each(0));
    EXPECT_EQ(child.coins, 7);
}

TEST(DanceProfile, CoinsBuyClothesAndMoves) {
    const Resources resources;
    const Prices prices = Prices::Read();
    using Goods = Dance_BrusherProfile::Goods;
    Dance_BrusherProfile child;
    // The top costs 10 and the move 50, so 5 of 65 coins are left. The refused purchase in between
    // must not take any.
    child.coins = 65;
    EXPECT_FALSE(child.Owns(Goods::Top, 7));
    EXPECT_TRUE(child.Buy(prices, Goods::Top, 7));
    EXPECT_TRUE(child.Owns(Goods::Top, 7));
    EXPECT_FALSE(child.Owns(Goods::Top, 6));
    EXPECT_FALSE(child.Buy(prices, Goods::Moves, 6)) << "100 coins";
    EXPECT_TRUE(child.Buy(prices, Goods::Moves, 5));
    EXPECT_THAT(child.GetMoves(), ElementsAre(0, 1, 2, 3, 5));
    EXPECT_EQ(child.coins, 5);
}

TEST(DanceProfile, AWeekBeginsOnSunday) {
    Dance_BrusherProfile child;
    child.RegisterGameSession(500, {30, 30, 30, 30}, 0, Day(2));  // a Friday
    EXPECT_EQ(child.GetWeeklyScore(Day(3)), 500);
    // Asking is enough to get 0 in a new week, even before anybody has danced in it.
    EXPECT_EQ(child.GetWeeklyScore(Day(4)), 0);
    // The new week starts with this dance alone, so it is 200 and not 700.
    child.RegisterGameSession(200, {30, 30, 30, 30}, 0, Day(4));
    EXPECT_EQ(child.WeeklyScore, 200);
    // Only 37 seconds, far too short for a good day, but the points count for the week.
    child.RegisterGameSession(70, {10, 9, 9, 9}, 0, Day(11));
    EXPECT_EQ(child.GetWeeklyScore(Day(11)), 70) << "a short dance, too";
}

TEST(DanceFaceCam, CutsTheMiddleOutOfAnyPicture) {
    // Each dot says in which column and row it lies.
    for (const auto& [width, height] : {std::pair{6, 4}, {4, 6}, {4, 4}, {5, 4}}) {
        CameraImage image{width, height, {}};
        for (int y = 0; y < height; ++y) {
            for (int x = 0; x < width; ++x) {
                // Four bytes a dot: red holds the column, green the row, and the last one makes it
                // opaque.
                image.Dots.insert(image.Dots.end(),
                                  {static_cast<std::uint8_t>(x), static_cast<std::uint8_t>(y), 0, 255});
            }
        }
        const Bitmap square = Dance_FaceCam::CropSquare(image);
        ASSERT_EQ(square.Width(), 4);
        ASSERT_EQ(square.Height(), 4);
        for (int y = 0; y < 4; ++y) {
            for (int x = 0; x < 4; ++x) {
                // The same amount is cut from both sides, so a width of 6 starts at column 1. With
                // a width of 5 the division gives 0 and the odd column is lost on the right.
                EXPECT_EQ(square.At(x, y).R, x + (width - 4) / 2);
                EXPECT_EQ(square.At(x, y).G, y + (height - 4) / 2);
            }
        }
    }
}

}  // namespace
}  // namespace App
