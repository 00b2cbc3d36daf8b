/*
 * Plays the rules of MixBars with a made-up child and compares score, stars and tokens with what
 * the speeds lead one to expect. Player owns the bars and their random numbers, counts the events,
 * and passes time on in small equal frames.
 */
#include "games/minigames/mix/MixBars.h"

#include <gtest/gtest.h>

namespace App {
namespace {

// A power of two, so that adding frames up makes no rounding error and a side gets exactly its
// seconds.
constexpr float Frame = 1.0f / 32;  // exact

struct Player {
    explicit Player(float sideSeconds) : Sides(sideSeconds), Bars(sideSeconds, Chance) {
        Bars.StarWon.Add(&Bars, [this](Direction) { ++Stars; });
        Bars.TokenWon.Add(&Bars, [this](Direction) { ++Tokens; });
        Bars.Start();
    }
    void Brush(Direction side, float seconds) {
        for (float time = 0; time < seconds; time += Frame) Bars.Step(side, Frame);
    }
    // Goes round the mouth, some seconds on each side at a time.
    void BrushAll(float secondsAtATime) {
        for (float time = 0; time < 4 * Sides; time += 4 * secondsAtATime) {
            for (const Direction side : AllSides) Brush(side, secondsAtATime);
        }
    }

    // Stands before Bars, which is made with a reference to it.
    Random Chance{5};
    float Sides;
    MixBars Bars;
    int Stars = 0;
    int Tokens = 0;
};

TEST(MixBars, AllSidesGiveAsMuchHoweverLongTheSessionIs) {
    for (const float sideSeconds : {30.0f, 60.0f}) {
        Player child(sideSeconds);
        child.BrushAll(sideSeconds / 4);
        const float stars = static_cast<float>(child.Stars) * 500 * 30 / sideSeconds;
        // Four sides of 30 seconds at 20 points make 2400, and four of 60 at 10 make the same.
        // Stars are taken off first, as their number depends on the random start.
        EXPECT_NEAR(child.Bars.GetScore() - stars, 2400, 10) << sideSeconds;
        EXPECT_GE(child.Stars, 4);
        EXPECT_GE(child.Tokens, 2);
        for (const Direction side : AllSides) EXPECT_TRUE(child.Bars.Get(side).IsDone);

        const float score = child.Bars.GetScore();
        child.Brush(Direction::UP, 5);
        EXPECT_EQ(child.Bars.GetScore(), score) << "a side that is done gives nothing more";
    }
}

TEST(MixBars, AStarComesToAHalfEmptyGlassAndIsWonByFillingIt) {
    Player child(30);
    // From empty to full takes 6 seconds at 5 thirtieths, so 6.1 are enough from any start.
    child.Brush(Direction::LEFT, 6.1f);
    EXPECT_EQ(child.Bars.Get(Direction::LEFT).Fill, 1);
    const int stars = child.Stars;
    // The glass loses 0.055 a second: 0.505 is left after 9 seconds, and about 0.49 after 0.3
    // more.
    child.Brush(Direction::NONE, 9);
    EXPECT_FALSE(child.Bars.Get(Direction::LEFT).HasStar);
    child.Brush(Direction::NONE, 0.3f);
    EXPECT_TRUE(child.Bars.Get(Direction::LEFT).HasStar);
    child.Brush(Direction::NONE, 30);
    EXPECT_EQ(child.Bars.Get(Direction::LEFT).Fill, 0);
    child.Brush(Direction::LEFT, 6.1f);
    EXPECT_EQ(child.Stars, stars + 1);
}

TEST(MixBars, TokensComeOnlyWhileAChildBrushesAndMayHaveThem) {
    Player keen(30);
    // A token takes 15 seconds of brushing, so 14 are too few and 2 more suffice. The glasses left
    // alone have stars by then, but the full one of this side is still free for it.
    keen.Brush(Direction::UP, 14);
    EXPECT_FALSE(keen.Bars.GetToken());
    keen.Brush(Direction::DOWN, 2);
    EXPECT_TRUE(keen.Bars.GetToken());

    Player lazy(30);
    lazy.Brush(Direction::NONE, 100);
    EXPECT_FALSE(lazy.Bars.GetToken());

    Player rich(30);
    rich.Bars.AllowTokens(false);
    rich.BrushAll(5);
    EXPECT_FALSE(rich.Bars.GetToken());
    EXPECT_EQ(rich.Tokens, 0);
}

}  // namespace
}  // namespace App
