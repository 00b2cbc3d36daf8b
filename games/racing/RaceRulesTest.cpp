/*
 * Checks the rules of the race without drawing anything: the track's sides and lengths, the car's
 * driving, the booster, the saved loadouts, and that prices and catalogue fit the lists of cars
 * and levels. Time is simulated by calling Step with small fixed steps, so minutes of driving need
 * no waiting. The fixture's Drive and DriveTo do this for the car, and each test carries on from
 * the state that its earlier calls have left.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/storage/Resources.h"
#include "games/racing/RaceBooster.h"
#include "games/racing/RaceDrive.h"
#include "games/racing/RaceLoadout.h"
#include "games/racing/RaceTrack.h"
#include "games/racing/RacingSettingsHolder.h"

namespace App {
namespace {

using enum Direction;
using Input = RaceDrive::Input;
using Task = RaceDrive::Task;
using testing::ElementsAre;
using testing::SizeIs;

constexpr float Frame = 1.0f / 30;

TEST(RaceTrack, AsksForTheSidesThatWereBrushedLeast) {
    RaceTrack track(120, 1);
    EXPECT_EQ(track.GetCount(), 24);
    EXPECT_THAT((std::array{track.GetSide(0), track.GetSide(1), track.GetSide(2), track.GetSide(3), track.GetSide(4)}),
                ElementsAre(LEFT, DOWN, RIGHT, UP, NONE));
    // Chunk 4 is NONE until this call, which settles chunk 5 along with it.
    track.Decide(4, {}, 30);
    EXPECT_THAT((std::array{track.GetSide(4), track.GetSide(5)}), ElementsAre(LEFT, RIGHT)) << "nobody has brushed";
    track.Decide(6, {12, 3.9f, 20, 20}, 30);
    EXPECT_THAT((std::array{track.GetSide(6), track.GetSide(7)}), ElementsAre(DOWN, UP));
    track.Decide(7, {0, 40, 40, 40}, 30);
    EXPECT_EQ(track.GetSide(7), UP) << "once for good";
}

TEST(RaceTrack, LiesInTheWorldAsLongAsItIsDriven) {
    const RaceTrack alone(120, 1);
    // The first chunk is 24 long, the obstacle's only 5 and the next one 25. At full speed a car
    // covers about 5 in a second, as the driving test below shows.
    EXPECT_EQ(alone.GetBegin(1), 24);
    EXPECT_EQ(alone.GetBegin(2), 29) << "an obstacle takes time, not way";
    EXPECT_EQ(alone.GetBegin(3), 54);
    EXPECT_EQ(alone.GetFirstFinish(), 567);
    const RaceTrack two(120, 2);
    EXPECT_EQ(two.GetFirstFinish(), 453);
    EXPECT_EQ(two.GetFinishAfter(0), two.GetBegin(1)) << "before the obstacle";
    EXPECT_EQ(two.GetFinishAfter(2), two.GetBegin(3) + 15);
    EXPECT_GT(two.GetFinishAfter(23), two.GetEnd(23)) << "ahead of a car that is in the last chunk";
}

struct RaceDriveTest : testing::Test {
    void Drive(Input input, float seconds) {
        // Half a frame is taken off so that rounding errors in the sum cannot add a step: 2
        // seconds are 60 steps.
        for (float time = 0; time < seconds - Frame / 2; time += Frame) car.Step(input, Frame);
    }
    void DriveTo(int chunk, Input input) {
        // The limit of 3000 steps, or 100 seconds, makes a car that is stuck fail the test instead
        // of hanging it. A failed ASSERT leaves only this helper; the test that called it goes on.
        for (int i = 0; i < 3000 && car.GetChunk() < chunk; ++i) car.Step(input, Frame);
        ASSERT_EQ(car.GetChunk(), chunk);
    }

    // Must stand before the car, which keeps a reference to it and is built from it.
    RaceTrack track{120, 2};
    RaceDrive car{track, 0, 1.5f};
};

TEST_F(RaceDriveTest, TheAskedSideDrivesAndAnotherOneCrawlsForAWhile) {
    Drive(Input::LEFT, 2);
    EXPECT_NEAR(car.GetX(), 10, 0.2f);
    EXPECT_FLOAT_EQ(car.GetY(), -3.7f);
    // Just under the 2.5 seconds for which a wrong side still crawls, at half speed. The 2 seconds
    // of FAST that follow go past that limit, and the car stops.
    Drive(Input::RIGHT, 2.4f);
    EXPECT_EQ(car.GetSpeed(), 0.5f);
    Drive(Input::FAST, 2);
    EXPECT_LT(car.GetSpeed(), 0.05f);
    EXPECT_FALSE(car.IsBrushingWell());
    Drive(Input::LEFT, 0.1f);
    EXPECT_EQ(car.GetSpeed(), 1);
    Drive(Input::IDLE, 3);
    EXPECT_LT(car.GetSpeed(), 0.01f);
}

TEST_F(RaceDriveTest, TheSecondPlayersLanesAreMirrored) {
    RaceDrive second(track, 1, 1.5f);
    EXPECT_LT(car.GetY(), second.GetY()) << "side by side from the start";
    // Chunk 0 asks for LEFT on the track; the second player sees it as RIGHT.
    EXPECT_EQ(second.GetWantedSide(), RIGHT);
    for (int i = 0; i < 60; ++i) second.Step(Input::RIGHT, Frame);
    EXPECT_EQ(second.GetSpeed(), 1);
    EXPECT_FLOAT_EQ(second.GetY(), -2.8f);
}

TEST_F(RaceDriveTest, AnObstacleIsBrushedAwayBitByBit) {
    int cleared = 0;
    car.ObstacleCleared.Add(&car, [&cleared] { ++cleared; });
    DriveTo(1, Input::LEFT);
    EXPECT_EQ(car.GetTask(), Task::OBSTACLE);
    // 3 of the 5 seconds that an obstacle takes, hence the 0.6 below. The last 2.1 seconds make
    // 5.1 in all; the extra tenth covers rounding.
    Drive(Input::DOWN, 3);
    Drive(Input::LEFT, 5);  // neither that
    Drive(Input::IDLE, 5);  // nor that changes anything
    EXPECT_NEAR(car.GetObstacleGone(), 0.6f, 0.02f);
    EXPECT_EQ(car.GetSpeed(), 0);
    Drive(Input::DOWN, 2.1f);
    EXPECT_EQ(cleared, 1);
    EXPECT_EQ(car.GetTask(), Task::RIGHT) << "on the next chunk's road";
    DriveTo(2, Input::RIGHT);
}

TEST_F(RaceDriveTest, AJumpNeedsBrushingUpToItsEnd) {
    int jumps = 0;
    car.JumpPassed.Add(&car, [&jumps] { ++jumps; });
    DriveTo(1, Input::LEFT);
    Drive(Input::DOWN, 5.1f);
    DriveTo(3, Input::RIGHT);
    ASSERT_EQ(car.GetTask(), Task::JUMP);
    const float start = car.GetX();

    // Long enough to get onto the ramp, but not off it, so idling rolls the car back.
    Drive(Input::UP, 2.2f);
    Drive(Input::IDLE, 4);  // rolls back to the foot of the ramp
    EXPECT_NEAR(car.GetX(), start + 5.4f, 0.5f);
    EXPECT_EQ(car.GetSpeed(), 0);
    // This time the car is in the air when the brushing stops, so it falls, and brushing up again
    // cannot save it.
    Drive(Input::UP, 1.7f);
    EXPECT_GT(car.GetY(), 2);
    Drive(Input::IDLE, 1);  // falls
    Drive(Input::UP, 2);    // which helps no more
    EXPECT_EQ(car.GetSpeed(), 0);
    EXPECT_EQ(jumps, 0);
    Drive(Input::IDLE, 1);
    EXPECT_TRUE(car.IsMagnetPulling());
    // The height given to the fixture's car as its magnet's reach.
    EXPECT_EQ(car.GetMagnetHeight(), 1.5f);
    // Idle on purpose: the magnet alone must bring the car to the next chunk, and that still
    // counts as one passed jump.
    DriveTo(4, Input::IDLE);
    EXPECT_EQ(jumps, 1);
    Drive(Input::LEFT, 3);
    EXPECT_FLOAT_EQ(car.GetY(), -3.7f);
    EXPECT_EQ(car.GetMagnetHeight(), RaceDrive::MagnetAway);
}

TEST(RaceBooster, FillsWhileTheCarIsFastAndThenBoosts) {
    RaceBooster booster;
    std::vector<float> times;
    float now = 0;
    booster.Began.Add(&booster, [&] { times.push_back(now); });
    booster.Ended.Add(&booster, [&] { times.push_back(now); });
    const auto run = [&](bool isFast, float seconds) {
        // An eighth of a second is exact in binary, so the sum gathers no error. The clock moves
        // on after Step, so an event is noted with the time at which its step began; the tolerance
        // of 0.2 covers that.
        for (float time = 0; time < seconds - 0.05f; time += 0.125f, now += 0.125f) booster.Step(isFast, 0.125f);
    };
    run(false, 30);
    EXPECT_EQ(booster.GetMeter(), 0);
    now = 0;
    run(true, 10);
    run(false, 10);  // waits
    run(true, 20);
    // Of the 31 seconds, 10 were slow and did not count, so the meter needs about 21 fast ones.
    // The boost then lasts about 6.
    EXPECT_THAT(times, ElementsAre(testing::FloatNear(31, 0.2f), testing::FloatNear(37, 0.2f)));
}

TEST(RaceLoadout, KeepsOneTextForEachCar) {
    std::vector<std::string> saved{"", "0", "3*x*1*1"};
    EXPECT_FALSE(RaceLoadout::Find(saved, 0));
    EXPECT_FALSE(RaceLoadout::Find(saved, 3));
    // The broken "3*x*1*1" is not recognised as car 3, so this is appended. The lone "0" is
    // replaced in its place by the next call, and the last call replaces the entry appended here.
    RaceLoadout{.Car = 3, .Tire = 1, .Colour = 2}.SaveTo(saved);
    RaceLoadout{.Car = 0}.SaveTo(saved);
    RaceLoadout{.Car = 3, .Tire = 4}.SaveTo(saved);
    EXPECT_EQ(RaceLoadout::Find(saved, 3), (RaceLoadout{.Car = 3, .Tire = 4}));
    EXPECT_THAT(saved, ElementsAre("0*0*0*0", "3*x*1*1", "3*4*0*0"));
}

TEST(RacePrices, AreThereForEachThing) {
    const Resources resources;
    const Prices prices = Prices::Read();
    // One whose name is misspelt is free, too.
    const auto findFree = [&prices](std::string_view kind, const auto& names) {
        EXPECT_EQ(prices.Count(kind), static_cast<int>(names.size())) << kind;
        std::vector<std::string_view> free;
        // Keeps the order of the list, on which ElementsAre below relies.
        std::ranges::copy_if(names, std::back_inserter(free),
                             [&](std::string_view name) { return prices.Of(kind, name) == 0; });
        return free;
    };
    EXPECT_THAT(findFree("Car", RacingSettingsHolder::CarIDList), ElementsAre("MiningTrolley", "Beetle"));
    EXPECT_THAT(findFree("Level", RacingSettingsHolder::LevelIDList), SizeIs(2));
    const CarCatalogue catalogue = CarCatalogue::Read();
    EXPECT_EQ(prices.Count("Paint"), static_cast<int>(catalogue.paints.size()));
    for (const std::string_view car : RacingSettingsHolder::CarIDList) {
        EXPECT_TRUE(catalogue.cars.contains(std::string(car))) << car;
    }
}

}  // namespace
}  // namespace App
