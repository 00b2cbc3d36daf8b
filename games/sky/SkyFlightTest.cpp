/*
 * Checks how the vehicle flies by setting the flags of its brush, letting time run and reading its
 * height, speed and angle. The fixture lays level ground and sets the vehicle on it; the tests
 * then begin from rest or, through FlyAtCeiling, from steady flight. Every test runs twice, with
 * and without Christmas in the world.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>

#include "engine/core/Loop.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Scene.h"
#include "games/sky/Sky_PlayerManager.h"

namespace App {
namespace {

using testing::AllOf;
using testing::Gt;
using testing::Lt;

// A vehicle over level ground, and a brush that does what it is told. By day, and as a sleigh.
class SkyFlightTest : public testing::TestWithParam<bool> {
protected:
    static constexpr float Ground = 3;

    SkyFlightTest() {
        // Set before the vehicle is built, which is handed this world.
        world.IsChristmas = GetParam();
        scene.Build(nullptr, [](GameObject& ground) {
            ground.Layer = SkyWorld::GroundLayer;
            // Long enough for every test: even 20 seconds at the boosted speed of 10.5 cover only
            // 210.
            ground.Add<Collider>(EdgeShape{{{-100, Ground}, {2000, Ground}}});
        });
        vehicle = &scene.Build(
            nullptr, [this](GameObject& root) -> Sky_PlayerManager& { return root.Add<Sky_PlayerManager>(world); });
        vehicle->RespawnPlayer({0, Ground});
        // Lets the vehicle come to rest on the ground before a test starts.
        loop.RunFor(1s);
    }

    // Seconds until it is so, or more than a test takes.
    template <typename Condition>
    float TimeUntil(Condition isSo) {
        const Duration start = loop.GameTime();
        // 100 lies beyond every upper limit in these tests, so a condition that never comes true
        // fails them. A check with a lower limit alone would let it pass.
        if (!loop.RunUntil(isSo, 20s)) return 100;
        return Seconds(loop.GameTime() - start);
    }
    void FlyAtCeiling() {
        // Brushing stays switched on afterwards. Ten seconds are ample, as the climb itself may
        // take at most 1.5.
        vehicle->Brush.IsBrushing = true;
        loop.RunFor(10s);
    }
    float Height() const { return vehicle->GetSeenPosition().Y; }

    // Virtual time lets seconds pass without waiting, and the fixed seed makes each run alike. The
    // loop and the physics are declared before the scene, so they are there when it is built and
    // outlive it.
    Loop loop{{.VirtualTime = true, .Seed = 1}};
    Physics physics;
    Scene scene;
    SkyWorld world{10};
    Sky_PlayerManager* vehicle;
};

TEST_P(SkyFlightTest, TheFirstStrokeLiftsItIntoTheCloudsAndOn) {
    const float waitsAt = vehicle->GetSeenPosition().X;
    EXPECT_TRUE(vehicle->IsOnGround());
    vehicle->Brush.IsBrushing = true;
    EXPECT_THAT(TimeUntil([&] { return Height() > world.PlayerMaxAltitude - 0.1f; }), AllOf(Gt(0.9f), Lt(1.5f)));
    const auto cruises = [&] { return vehicle->GetVelocity().X > Sky_PlayerManager::CruisingSpeed - 0.1f; };
    // The clock starts anew here, so the 1.8 seconds count from reaching the clouds, not from the
    // first stroke.
    EXPECT_LT(TimeUntil(cruises), 1.8f);
    EXPECT_GT(vehicle->GetSeenPosition().X, waitsAt);
}

TEST_P(SkyFlightTest, AtTheCeilingItStandsStillInThePicture) {
    FlyAtCeiling();
    // The height of one pixel in a picture 1920 pixels high. The vehicle may stray no further at
    // any of the 200 steps, two seconds in all.
    const float pixel = SkyWorld::VisibleHeight / 1920;
    for (int i = 0; i < 200; ++i) {
        loop.RunFor(10ms);
        ASSERT_NEAR(Height(), world.PlayerMaxAltitude, pixel);
        ASSERT_LT(std::abs(vehicle->GetAngle()), 25);
    }
}

TEST_P(SkyFlightTest, ABoostMakesItThreeTimesAsFast) {
    FlyAtCeiling();
    vehicle->Brush.IsBoosted = true;
    EXPECT_LT(TimeUntil([&] { return vehicle->GetVelocity().X > 10; }), 2);
    // Time for the speed to settle, since the wait above ends as soon as it passes 10.
    loop.RunFor(3s);
    EXPECT_NEAR(vehicle->GetVelocity().X, 10.5f, 0.2f);
    vehicle->Brush.IsBoosted = false;
    EXPECT_LT(TimeUntil([&] { return vehicle->GetVelocity().X < 4; }), 3);
}

TEST_P(SkyFlightTest, WhenBrushingStopsItSinksSoftlyAndRollsOut) {
    FlyAtCeiling();
    vehicle->Brush.IsBrushing = false;
    EXPECT_THAT(TimeUntil([&] { return vehicle->IsOnGround(); }), AllOf(Gt(3), Lt(4)));
    float highest = 0;
    // Watches four seconds after touching down: the height may not pass 4.5, and by the end the
    // vehicle must all but stand.
    for (int i = 0; i < 40; ++i) {
        loop.RunFor(100ms);
        highest = std::max(highest, Height());
    }
    EXPECT_LT(highest, Ground + 1.5f) << "it does not bounce";
    EXPECT_LT(std::abs(vehicle->GetVelocity().X), 0.2f);
    EXPECT_LT(std::abs(vehicle->GetAngle()), 20) << "the reindeer pull a little";
}

TEST_P(SkyFlightTest, BrushingTooFastShakesItButNeverTurnsItOver) {
    FlyAtCeiling();
    vehicle->Brush.IsTooFast = true;
    float steepest = 0;
    // Looks every 20 ms for five seconds, so that short swings count. The steepest must pass 45
    // degrees, or it wasn't shaken, and stay under 85, short of tipping over.
    for (int i = 0; i < 250; ++i) {
        loop.RunFor(20ms);
        steepest = std::max(steepest, std::abs(vehicle->GetAngle()));
    }
    EXPECT_THAT(steepest, AllOf(Gt(45), Lt(85)));
    EXPECT_LT(std::abs(vehicle->GetVelocity().X), 1) << "and it hardly gets on";
    vehicle->Brush.IsTooFast = false;
    EXPECT_LT(TimeUntil([&] { return std::abs(vehicle->GetAngle()) < 10; }), 3);
}

// The empty prefix keeps test names short, ending in "/Vehicle" for false and "/Sleigh" for true.
INSTANTIATE_TEST_SUITE_P(, SkyFlightTest, testing::Bool(),
                         [](const auto& given) { return given.param ? "Sleigh" : "Vehicle"; });

}  // namespace
}  // namespace App
