/*
 * Checks that taps alone lead from a game's first page to brushing in play. The tests choose their
 * way through the menus; DeskPlayers gets FindAwaitedMotor to learn whose brush the page is
 * waiting for, and has both brushes at hand to act on it.
 */
#include "app/account/BackendTest.h"
#include "program/AwaitedMotor.h"
#include "program/Rooms.h"
#include "sim/world/DeskPlayers.h"

using namespace std::chrono_literals;

namespace App {
namespace {

// Who plays at a desk with the mouse alone: nobody switches a brush on but the simulated child.
struct DeskTest : BackendTest {
    DeskTest() : BackendTest({.Rooms = Rooms()}) {
        players.FindAwaitedMotor = FindAwaitedMotor;
        SignUp();
        for (const char* child : {"Tom", "Mia"}) AddChild(child);
        account().SetActiveProfile("Tom");
    }
    // Waits for the text before tapping, since the page before it may still be leaving, and gives
    // the app a second to react.
    void Tap(std::string_view what) {
        world.Visitor.WaitFor(what, 30s);
        world.Visitor.Tap(what);
        world.Wait(1s);
    }
    bool Begins() {
        // Returns as soon as play has begun, and false if that takes more than 40 seconds.
        return world.Runtime.Loop.RunUntil([this] { return world.Sdk.IsInGameplay(); }, 40s);
    }

    Sim::DeskPlayers players{world.Runtime.Screen, world.Sdk, world.Brush(1), world.Brush(2)};
};

TEST_F(DeskTest, ARaceBegins) {
    world.Open(AppState::Game9);
    world.TakeBrush(1);
    for (const char* way : {"One player", "Let's go!", "Winter"}) Tap(way);
    EXPECT_TRUE(Begins());
}

TEST_F(DeskTest, TwoDance) {
    world.Open(AppState::Dance);
    for (const int player : {1, 2}) world.TakeBrush(player);
    for (const char* way : {"Two players", "Tom", "Mia", "Play", "icons/play"}) Tap(way);
    EXPECT_TRUE(Begins());
}

}  // namespace
}  // namespace App
