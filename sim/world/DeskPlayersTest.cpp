/*
 * Checks the keyboard players and the child against a whole simulated world, reading results from
 * the SDK rather than from the hands where it can. The fixture gives both players a brush, and
 * Press raises a key event and then lets the world run, so each press also costs two seconds of
 * the ten that the child waits. The expected moments in the tests follow from that sum.
 */
#include "sim/world/DeskPlayers.h"

#include <gtest/gtest.h>

#include "app/shell/AppCanvas.h"
#include "engine/ui/Look.h"
#include "sim/world/World.h"

namespace Sim {
namespace {

using Engine::KeyCode;
using Molarix::Mobile::UIKit::BrushingDirection;
using Molarix::Mobile::UIKit::BrushingRegion;
using Molarix::Mobile::UIKit::BrushingSpeed;

// Stands in for the login page: a field that takes letters and, below it, a box that Space can
// tick.
void BuildForm(Engine::GameObject& root) {
    Engine::Canvas& canvas = App::AddCanvas(root);
    PutInputField(canvas, At(Engine::Anchor::Center, {0, 0}, {800, 110}), "Name");
    PutCheckBox(canvas, At(Engine::Anchor::Center, {0, -200}, {800, 110}), "I agree");
}

struct DeskPlayersTest : testing::Test {
    DeskPlayersTest() {
        world.TakeBrush(1);
        world.TakeBrush(2);
    }
    void Press(KeyCode key, bool isDown = true) {
        world.Runtime.Screen.KeyPressed.Raise({.Key = key, .IsDown = isDown});
        // Time for the stroke to reach the SDK by way of the brush's connection.
        world.Wait(2s);
    }

    // Must stay above players, which is built from references to its screen, SDK and brushes and
    // has to go first.
    World world{{.Rooms = {[](App::AppScenes& app) { app.Add(App::AppState::Login, BuildForm); }}}};
    DeskPlayers players{world.Runtime.Screen, world.Sdk, world.Brush(1), world.Brush(2)};
};

TEST_F(DeskPlayersTest, TwoHoldTheirBrushesWithOneKeyboard) {
    Press(KeyCode::Space);
    Press(KeyCode::Up);
    Press(KeyCode::A);
    EXPECT_TRUE(world.Sdk.IsMotorRunning(1));
    EXPECT_EQ(world.Sdk.GetDirection(1), BrushingDirection::Up);
    EXPECT_EQ(world.Sdk.GetDirection(2), BrushingDirection::Left);
    // Shift belongs to the first player alone; A is still held, so the second brush keeps its side
    // throughout.
    Press(KeyCode::Shift);
    EXPECT_EQ(world.Sdk.GetSpeed(1), BrushingSpeed::Fast);
    Press(KeyCode::Up, false);
    EXPECT_EQ(world.Sdk.GetDirection(1), BrushingDirection::None);
    EXPECT_EQ(world.Sdk.GetDirection(2), BrushingDirection::Left);
}

TEST_F(DeskPlayersTest, KeysBelongToTheFormThatIsFilledIn) {
    world.Visitor.WaitFor("Name");
    world.Wait(3s);
    world.Visitor.Tap("Name");
    Press(KeyCode::W);
    EXPECT_EQ(world.Sdk.GetDirection(2), BrushingDirection::None);
    // Moves on from the field to the box, which then wants Space for itself.
    Press(KeyCode::Tab);
    Press(KeyCode::Space);
    EXPECT_FALSE(world.Sdk.IsMotorRunning(1)) << "it ticks a box";
}

TEST_F(DeskPlayersTest, AChildBrushesWhenAGameWaitsAndNobodyDoes) {
    world.Wait(1min);
    EXPECT_EQ(world.Sdk.GetDirection(1), BrushingDirection::None) << "there is no game";
    Press(KeyCode::Up);
    Press(KeyCode::Up, false);
    world.Sdk.StartOnlineSession(1);
    // The release of Up was two seconds before, so seven have passed here and thirteen after the
    // next wait; the child starts at ten.
    world.Wait(5s);
    EXPECT_EQ(world.Sdk.GetDirection(1), BrushingDirection::None);
    world.Wait(6s);
    EXPECT_NE(world.Sdk.GetDirection(1), BrushingDirection::None);
    Press(KeyCode::Right);
    EXPECT_EQ(world.Sdk.GetDirection(1), BrushingDirection::Right);
    Press(KeyCode::Right, false);
    // The release counts as a touch too, so the hand rests for another ten seconds before the
    // child returns.
    EXPECT_EQ(world.Sdk.GetDirection(1), BrushingDirection::None);
}

TEST_F(DeskPlayersTest, TheChildBrushesWhereTheGameAsks) {
    world.Sdk.StartOnlineSession(1);
    for (const auto& [region, direction] : {std::pair(Region::OuterTopLeft, BrushingDirection::Left),
                                            std::pair(Region::SurfaceBottomLeft, BrushingDirection::Down)}) {
        world.Sdk.SetExpectedRegion(static_cast<BrushingRegion>(region), 1);
        // The first round has to outlast the ten seconds without a key. In the second the child is
        // already at work and merely changes its place.
        world.Wait(11s);
        EXPECT_EQ(world.Sdk.GetDirection(1), direction);
    }
    // MoveByChild looks at a region before a side, so Right shows only once the SDK no longer
    // reports the region set above.
    world.Sdk.SetExpectedDirection(BrushingDirection::Right, 1);
    world.Wait(2s);
    EXPECT_EQ(world.Sdk.GetDirection(1), BrushingDirection::Right);
    EXPECT_TRUE(world.Sdk.IsMotorRunning(1));
}

TEST_F(DeskPlayersTest, AfterwardsTheChildGoesOnWhereItWas) {
    world.Sdk.StartOnlineSession(1);
    world.Wait(70s);  // half of the mouth is done
    const Duration left = world.Brush().Hand().TimeLeft();
    world.Sdk.SetExpectedDirection(BrushingDirection::Right, 1);
    world.Wait(5s);
    EXPECT_EQ(world.Sdk.GetDirection(1), BrushingDirection::Right);
    world.Sdk.SetExpectedDirection(BrushingDirection::None, 1);
    world.Wait(1s);
    // Of the six seconds since left was read, the five spent on the right side don't count: the
    // saved hand took up its brushing again and has used one second.
    EXPECT_NEAR(Engine::Seconds(world.Brush().Hand().TimeLeft()), Engine::Seconds(left) - 1, 0.2);
}

TEST_F(DeskPlayersTest, ABrushingThatEndsWithTheMotorIsNotFollowedByAnother) {
    const auto isRunning = [this] { return world.Sdk.IsMotorRunning(1); };
    world.Sdk.StartOnlineSession(1);
    ASSERT_TRUE(world.Runtime.Loop.RunUntil(isRunning, 20s));
    ASSERT_TRUE(world.Runtime.Loop.RunUntil([&] { return !isRunning(); }, 3min));
    // Comes within the two seconds that the child rests after a finished mouth; later it would
    // have begun another brushing and started the motor.
    world.Sdk.EndOnlineSession(1);
    EXPECT_FALSE(world.Runtime.Loop.RunUntil(isRunning, 1min));
}

TEST_F(DeskPlayersTest, AChildSwitchesTheBrushesOnForThoseWhoWait) {
    // Puts the last key far enough back that only the time of asking decides.
    world.Wait(1min);
    players.FindAwaitedMotor = [this] {
        return !world.Sdk.IsMotorRunning(1) ? 1 : !world.Sdk.IsMotorRunning(2) ? 2 : 0;
    };
    world.Wait(9s);
    EXPECT_FALSE(world.Sdk.IsMotorRunning(1)) << "time to read what is asked";
    world.Wait(2s);
    EXPECT_TRUE(world.Sdk.IsMotorRunning(1));
    EXPECT_FALSE(world.Sdk.IsMotorRunning(2));
    // The second brush is asked for only once the first one runs, at about ten seconds. Eleven
    // seconds are therefore too early for it, and twenty-one are enough.
    world.Wait(10s);
    EXPECT_TRUE(world.Sdk.IsMotorRunning(1));
    EXPECT_TRUE(world.Sdk.IsMotorRunning(2));
}

// The question is open at 0, 4, 8 and 12 seconds, for two seconds each. The wait counts from the
// first time, so ten seconds are over when the fourth question comes and the button is pressed,
// though no single question stood that long.
TEST_F(DeskPlayersTest, WhoClosesTheQuestionAgainAndAgainIsHelped) {
    for (int i = 0; i < 4; ++i) {
        players.FindAwaitedMotor = [] { return 1; };
        world.Wait(2s);
        players.FindAwaitedMotor = [] { return 0; };
        world.Wait(2s);
    }
    EXPECT_TRUE(world.Sdk.IsMotorRunning(1));
}

}  // namespace
}  // namespace Sim
