/*
 * Checks that a taught brush tells its regions, first with the hand placed directly and then with
 * DeskPlayers steering it by key. Both tests take the brush, wait five seconds for the calibration
 * and the new connection, and take it again.
 */
#include "sim/world/TaughtRegions.h"

#include <gtest/gtest.h>

#include "engine/core/EnumName.h"
#include "sim/world/DeskPlayers.h"
#include "sim/world/World.h"

namespace Sim {
namespace {

using Molarix::Mobile::UIKit::BrushingRegion;

// The numbers of Region and BrushingRegion have to agree, as the result is compared with the
// number that the hand was given.
TEST(TaughtRegions, AreKnownSoonAfterTheFirstConnection) {
    World world({.DetectsRegions = true});
    world.TakeBrush();
    world.Wait(5s);
    world.TakeBrush();
    for (int region = 1; region <= 16; ++region) {
        world.Brush().Hand().SwitchOn().Brush(static_cast<Region>(region), 4s);
        world.Wait(4s);
        EXPECT_EQ(static_cast<int>(world.Sdk.GetRegion(1)), region)
            << Engine::EnumName(static_cast<BrushingRegion>(region));
    }
}

// One key press serves for all three questions; what changes between them is the region that the
// SDK expects.
TEST(TaughtRegions, AreFollowedWithTheKeyboard) {
    World world({.DetectsRegions = true});
    DeskPlayers players{world.Runtime.Screen, world.Sdk, world.Brush(1), world.Brush(2)};
    world.TakeBrush();
    world.Wait(5s);
    world.TakeBrush();
    world.Sdk.StartOnlineSession(1);
    const auto regionIn = [&](Region asked) {
        world.Sdk.SetExpectedRegion(static_cast<BrushingRegion>(asked), 1);
        world.Wait(3s);
        return static_cast<Region>(world.Sdk.GetRegion(1));
    };
    world.Runtime.Screen.KeyPressed.Raise({.Key = Engine::KeyCode::Up});
    EXPECT_EQ(regionIn(Region::SurfaceTopRight), Region::SurfaceTopRight);
    EXPECT_EQ(regionIn(Region::InnerTopRight), Region::InnerTopRight) << "with the same key";
    EXPECT_NE(regionIn(Region::OuterTopLeft), Region::OuterTopLeft) << "which is on another side";
}

}  // namespace
}  // namespace Sim
