/*
 * Plays small scenes on a virtual clock and checks contact events, falling, pushing, hinges and
 * the places shown between steps. The fixture builds named objects, and its hands write what they
 * touch into notes. A test moves objects or bodies, lets Step run the loop for whole physics
 * steps, and compares what Said returns or where things are.
 */
#include "engine/physics/Physics.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/core/Loop.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Hinge.h"
#include "engine/scene/Scene.h"

namespace Engine {
namespace {

using Notes = std::vector<std::string>;
using testing::ElementsAre;
using testing::IsEmpty;

class PhysicsTest : public testing::Test {
protected:
    GameObject& AddObject(std::string name, Vector2 position) {
        return scene.Build(nullptr, [&](GameObject& made) {
            made.Name = std::move(name);
            made.Transform.Position = position;
        });
    }
    Collider& AddCollider(std::string name, Vector2 position, Shape shape = CircleShape{}) {
        return AddObject(std::move(name), position).Add<Collider>(std::move(shape));
    }
    // A collider on a kinematic body that writes down what it touches.
    Collider& AddHand(Vector2 position) {
        // The default circle has radius 0.5, so two of them touch when less than 1 apart.
        Collider& hand = AddCollider("hand", position);
        hand.Object().Add<Body>(Body::Kind::Kinematic);
        hand.Entered.Add(&scene, [this](Collider& other) { notes.push_back("+" + other.Object().Name); });
        hand.Left.Add(&scene, [this](Collider& other) { notes.push_back("-" + other.Object().Name); });
        hand.Stayed.Add(&scene, [this](Collider& other) { notes.push_back("=" + other.Object().Name); });
        return hand;
    }
    void Step(int count = 1) { loop.RunFor(Loop::FixedStep * count); }
    // Empties the notes as well, so each check sees just what came since the last one.
    Notes Said() { return std::exchange(notes, {}); }

    // Members are destroyed from the last to the first: the scene goes while the physics its
    // colliders sign off from, and the notes, still exist. Physics in turn needs the loop when it
    // is made.
    Notes notes;
    Loop loop{{.VirtualTime = true, .Seed = 1, .FrameRate = 50}};
    Physics physics;
    Scene scene;
};

TEST_F(PhysicsTest, AKinematicBodyMeetsWallsAndItsOwnKindAtTheNextStep) {
    Collider& hand = AddHand({0, 0});
    AddCollider("wall", {10, 0}, BoxShape{{1, 1}});
    AddCollider("other hand", {20, 0}).Object().Add<Body>(Body::Kind::Kinematic);
    AddCollider("ground", {30, 0}, EdgeShape{{{-1, 0}, {0, 0}, {1, 0}}});
    Step(2);
    EXPECT_THAT(Said(), IsEmpty());
    // The wall reaches to 10.5 and the hand from 10.1, so they overlap.
    hand.Object().Transform.Position = {10.6f, 0};
    Step();
    EXPECT_THAT(Said(), ElementsAre("+wall"));
    hand.Object().Transform.Position = {20.6f, 0};
    Step();
    EXPECT_THAT(Said(), ElementsAre("-wall", "+other hand"));
    Step();
    EXPECT_THAT(Said(), ElementsAre("=other hand"));
    // Here the hand touches both pieces of the ground, which meet at x = 30, yet it is told once.
    hand.Object().Transform.Position = {30, 0.3f};
    Step(2);
    EXPECT_THAT(Said(), ElementsAre("-other hand", "+ground", "=ground"));
    // Body::Push ignores kinematic bodies. Otherwise the hand would be 2 units further after one
    // step and the ground left.
    hand.Object().Get<Body>()->SetVelocity({0, 100});
    Step(2);
    EXPECT_THAT(Said(), ElementsAre("=ground", "=ground")) << "only its object moves it";
}

TEST_F(PhysicsTest, SwitchedOffOrDestroyedCollidersLeaveAtOnceAndHearNothing) {
    Collider& hand = AddHand({0, 0});
    Collider& coin = AddCollider("coin", {0, 0.5f});
    int heard = 0;
    coin.Left.Add(&scene, [&] { ++heard; });
    Step();
    EXPECT_THAT(Said(), ElementsAre("+coin"));
    // No step follows before the check, since OnDisabled raises Left itself through Leave.
    hand.SetEnabled(false);
    EXPECT_THAT(Said(), ElementsAre("-coin")) << "its object is active, so it hears of its own leaving";
    EXPECT_EQ(heard, 1);
    hand.SetEnabled(true);
    Step();
    EXPECT_THAT(Said(), ElementsAre("+coin"));
    coin.Object().Destroy();
    EXPECT_THAT(Said(), ElementsAre("-coin"));
    // Still 1: the coin's object is no longer active, so only the hand is told.
    EXPECT_EQ(heard, 1);
    Step();
    EXPECT_THAT(Said(), IsEmpty());
}

// As a game does: the first of two that touch a coin at the same time takes it.
TEST_F(PhysicsTest, WhatIsTakenInAContactIsNotTakenTwice) {
    AddHand({0, 0});
    AddHand({0.2f, 0});
    Collider& coin = AddCollider("coin", {0.1f, 0});
    int taken = 0;
    coin.Entered.Add(&scene, [&](Collider& /*hand*/) {
        ++taken;
        coin.Object().Destroy();
    });
    // The coin overlaps both hands at the first step. Once the first pair's event has destroyed
    // it, the other pair no longer passes the check in RaiseContacts.
    Step(3);
    EXPECT_EQ(taken, 1);
}

TEST_F(PhysicsTest, ABallFallsAndRestsOnTheGroundUntilTheGroundIsReplaced) {
    Collider& ground = AddCollider("ground", {0, 0}, EdgeShape{{{-5, 0}, {5, 0}}});
    Collider& ball = AddCollider("ball", {0, 3});
    ball.Object().Add<Body>();
    int stayed = 0;
    ball.Stayed.Add(&scene, [&](Collider& other) { stayed += other.Object().Name == "ground" ? 1 : 0; });
    // Falling 2.5 units takes about 0.71 s, or 36 steps of 20 ms; the rest lets the ball settle
    // with its centre one radius above the ground.
    Step(100);
    EXPECT_NEAR(ball.Object().WorldPosition().Y, 0.5f, 0.02f);
    stayed = 0;
    Step(200);
    // One Stayed for each step, which works because the world does not let bodies sleep.
    EXPECT_EQ(stayed, 200) << "a ball at rest still touches";
    ground.SetShape(EdgeShape{{{-5, -2}, {5, -2}}});
    Step(100);
    // The ground is now at -2, and the radius adds 0.5.
    EXPECT_NEAR(ball.Object().WorldPosition().Y, -1.5f, 0.02f);
}

TEST_F(PhysicsTest, ForcesMoveABodyByItsMass) {
    Body& body = AddCollider("body", {0, 0}, BoxShape{{2, 1}}).Object().Add<Body>();
    body.GravityScale = 0;
    body.Mass = 4;
    Step();
    body.AddForce({100, 0});
    Step();
    EXPECT_NEAR(body.GetVelocity().X, 100.0f / 4 * 0.02f, 1e-4f);
    body.AddImpulse({0, 8});
    // 8 / 4 = 2, seen without a step because an impulse acts at once.
    EXPECT_NEAR(body.GetVelocity().Y, 2, 1e-4f);
    body.Drag = 5;
    // Each step divides the speed by 1 + 5 * 0.02 = 1.1, which leaves next to nothing of about
    // 2.06 after 100 steps.
    Step(100);
    EXPECT_LT(body.GetVelocity().Length(), 0.01f);
    body.AddTurnImpulse(1);
    EXPECT_GT(body.GetAngularVelocity(), 0);
}

// The box alone would weigh 1 and the impulse would give it a speed of 8; with Mass 4 it is 2.
// Inside the builder the push waits in the queue until the first step, while the finished object
// is weighed on the spot.
TEST_F(PhysicsTest, ANewBodyIsPushedByItsFullWeightAlsoByItsBuilder) {
    const auto push = [](GameObject& root) -> Body& {
        root.Add<Collider>(BoxShape{});
        Body& body = root.Add<Body>();
        body.GravityScale = 0;
        body.Mass = 4;
        body.AddImpulse({8, 0});
        return body;
    };
    const Body& built = scene.Build(nullptr, push);
    const Body& added = push(AddObject("added", {0, 5}));
    EXPECT_NEAR(added.GetVelocity().X, 2, 1e-4f);
    // 50 steps are one second, so a speed of 2 covers 2 units.
    Step(50);
    EXPECT_NEAR(built.Object().WorldPosition().X, 2, 0.01f);
    EXPECT_NEAR(added.Object().WorldPosition().X, 2, 0.01f);
}

TEST_F(PhysicsTest, AHingedWheelStaysAtItsCarWhichCanBePutElsewhere) {
    Body* car = nullptr;
    GameObject* wheel = nullptr;
    GameObject& vehicle = scene.Build(nullptr, [&](GameObject& root) {
        GameObject& body = root.AddChild("body");
        body.Add<Collider>(BoxShape{{2, 0.5f}});
        car = &body.Add<Body>();
        wheel = &root.AddChild("wheel");
        wheel->Transform.Position = {0.8f, -0.5f};
        wheel->Add<Collider>(CircleShape{0.2f});
        wheel->Add<Body>();
        // Without a point the hinge sits at the wheel's own centre, so the distance to the car
        // must stay the same however the two turn.
        wheel->Add<Hinge>(*car);
    });
    const auto distance = [&] { return (wheel->WorldPosition() - car->Object().WorldPosition()).Length(); };
    const float before = distance();
    car->AddTurnImpulse(1);
    Step(50);
    EXPECT_LT(car->Object().WorldPosition().Y, -2);
    EXPECT_NEAR(distance(), before, 0.02f);
    // Both parts go back to how they stood when the joint was made, so it has nothing to pull
    // straight after the jump.
    for (GameObject* part : {&car->Object(), wheel}) part->Transform = {};
    wheel->Transform.Position = {0.8f, -0.5f};
    vehicle.Transform.Position = {100, 50};
    Step();
    EXPECT_NEAR(car->Object().WorldPosition().X, 100, 0.2f);
    EXPECT_NEAR(distance(), before, 0.02f);
}

TEST_F(PhysicsTest, ABodyTurnsAsHardAsItIsTold) {
    std::array<float, 2> speeds{};
    for (const float inertia : {4.0f, 8.0f}) {
        // The offset puts the centre of mass away from the body's origin, which shows that Inertia
        // counts around the centre. The two bodies are 40 units apart and do not meet.
        Body& body = AddCollider("body", {inertia * 10, 0}, BoxShape{{1, 1}, {0.5f, 0}}).Object().Add<Body>();
        body.Inertia = inertia;
        body.AngularDrag = 0;
        body.AddTurnImpulse(2);
        Step(5);
        // The comparison serves as index: 0 for inertia 4, 1 for 8. The expected speeds are 2 / 4
        // and 2 / 8 radians per second.
        speeds[inertia > 4] = ToRadians(body.GetAngularVelocity());
    }
    EXPECT_NEAR(speeds[0], 0.5f, 1e-3f);
    EXPECT_NEAR(speeds[1], 0.25f, 1e-3f);
}

TEST_F(PhysicsTest, PicturesFollowABodySmoothlyBetweenItsSteps) {
    // Frames now fall between the steps of 20 ms. At speed 6 the object jumps 0.12 per step, but
    // the picture should move 6 / 60 = 0.1 per frame.
    loop.SetFrameRate(60);
    Body& body = AddCollider("body", {0, 0}).Object().Add<Body>();
    body.GravityScale = 0;
    body.SetVelocity({6, 0});
    Step(3);
    float before = body.SeenPosition().X;
    for (int frame = 0; frame < 20; ++frame) {
        // The division cuts off a fraction, so the extra nanosecond keeps the time from falling
        // short of a frame.
        loop.RunFor(std::chrono::nanoseconds(1s) / 60 + 1ns);
        EXPECT_NEAR(body.SeenPosition().X - before, 0.1f, 0.005f) << "frame " << frame;
        before = body.SeenPosition().X;
    }
    body.Object().Transform.Position.X = 50;
    Step(2);
    EXPECT_GT(body.SeenPosition().X, 49.9f) << "who is put elsewhere does not slide there";
}

}  // namespace
}  // namespace Engine
