/*
 * Runs tweens against a single scene object and compares its place, angle and scale with values
 * worked out by hand. The fixture's loop keeps virtual time at 100 frames a second, so a test
 * moves time on itself and looks at the object in between. Most tolerances leave room for about
 * one frame, since a tween begins with a frame and not at the moment it is made. Later tests
 * steer, kill or extend tweens from within their own callbacks.
 */
#include "engine/motion/Tween.h"

#include <gtest/gtest.h>

#include "engine/core/Loop.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/Scene.h"

namespace Engine {
namespace {

class TweenTest : public testing::Test, public Tracked {
protected:
    // The object is bound from the scene, so the scene has to be declared before it.
    TweenTest() : object(scene.Build(nullptr, [](GameObject&) {})) {}

    float X() const { return object.Transform.Position.X; }
    // Runs until that time after the start; a tween begins in the first frame.
    void RunTo(float seconds) {
        // Runs only what is missing: after RunTo(0.5f), RunTo(1.5f) runs one more second. Time
        // spent in loop.RunFor directly is not counted in gone, and a time earlier than the last
        // one would give a negative duration.
        loop.RunFor(std::chrono::duration_cast<Duration>(std::chrono::duration<float>(seconds)) - gone);
        gone = std::chrono::duration_cast<Duration>(std::chrono::duration<float>(seconds));
    }

    Loop loop{{.VirtualTime = true, .Seed = 1, .FrameRate = 100}};
    Scene scene;
    Tweens tweens;
    GameObject& object;
    Duration gone{};
};

TEST_F(TweenTest, MovesFromWhereTheObjectStandsWhenItBegins) {
    // The start is read after the delay, at one second, and so is the 4 set at half a second. Half
    // of the way from 4 to 10 is then 7.
    const Ref<Tween> move = Tween::MoveX(object, 10, 1).SetCurve(Curve::Linear).SetDelay(1);
    int done = 0;
    move->Done.Add(this, [&] { ++done; });
    RunTo(0.5f);
    object.Transform.Position = {4, 7};
    RunTo(1.5f);
    EXPECT_NEAR(X(), 7, 0.1f);
    EXPECT_EQ(done, 0);
    RunTo(2.1f);
    EXPECT_EQ(object.Transform.Position, Vector3(10, 7)) << "the other axis is left alone";
    EXPECT_EQ(done, 1);
    // Without Keep, a tween is gone once it is done, which empties the Ref.
    EXPECT_FALSE(move);
}

TEST_F(TweenTest, CurvesShapeTheWay) {
    // At half time the cubic gives 0.5 * 0.5 * 0.5 = 0.125, and the outward quadratic 1 - 0.5 *
    // 0.5 = 0.75.
    for (const auto& [curve, half] :
         {std::pair(Curve::Linear, 0.5f), {Curve::InCubic, 0.125f}, {Curve::OutQuadratic, 0.75f}}) {
        EXPECT_FLOAT_EQ(Apply(curve, 0), 0);
        EXPECT_FLOAT_EQ(Apply(curve, 0.5f), half);
        EXPECT_FLOAT_EQ(Apply(curve, 1), 1);
    }
}

TEST_F(TweenTest, LoopsRunAgainBackAndForthOrAddUp) {
    struct Case {
        LoopKind Kind;
        float AtOneAndAQuarter;
        float AtTheEnd;
    };
    // After 1.25 seconds the second loop is a quarter through: 4 * 0.25 = 1 when it starts again,
    // 4 - 1 = 3 on the way back, 4 + 1 = 5 when loops add up.
    for (const Case& expected :
         {Case{LoopKind::Again, 1, 4}, {LoopKind::BackAndForth, 3, 0}, {LoopKind::AddingUp, 5, 8}}) {
        // Each case reads its start from the object, so what the last case left behind must be
        // cleared.
        object.Transform.Position = {};
        Tween::MoveX(object, 4, 1).SetCurve(Curve::Linear).SetLoops(2, expected.Kind);
        loop.RunFor(1250ms);
        EXPECT_NEAR(X(), expected.AtOneAndAQuarter, 0.1f);
        loop.RunFor(1s);
        EXPECT_NEAR(X(), expected.AtTheEnd, 0.001f);
    }
}

TEST_F(TweenTest, ARunningRaceCarObeysItsTimeScale) {
    // The speed is one unit a second, so each distance below equals the scaled time: nothing in
    // the first second, then two seconds at half speed make 1.
    const Ref<Tween> run = Tween::MoveX(object, 100, 100).SetCurve(Curve::Linear);
    run->SetTimeScale(0);
    RunTo(1);
    EXPECT_NEAR(X(), 0, 0.1f);
    run->SetTimeScale(0.5f);
    RunTo(3);
    EXPECT_NEAR(X(), 1, 0.1f);
    run->Pause();
    RunTo(4);
    EXPECT_NEAR(X(), 1, 0.1f);
    // Going backwards also ends the pause and keeps the scale of 0.5, so one second takes back
    // half a unit. Finish still goes to the end, not to the start.
    run->PlayBackwards();
    RunTo(5);
    EXPECT_NEAR(X(), 0.5f, 0.1f);
    run->Finish();
    EXPECT_EQ(X(), 100);
}

TEST_F(TweenTest, ASequencePlaysItsPartsInTurnAndAgainWhenAsked) {
    // A jump: up, a moment in the air, down, and a turn on the way.
    Tween& jump = Tween::Sequence(object).Keep();
    // Up takes second 0 to 1, the pause 1 to 2, down 2 to 3. Insert lays the turn over the pause
    // without making the whole longer. Keep is needed because jump is still used after its end.
    jump.Append(Tween::MoveY(object, 2, 1)).AppendPause(1).Append(Tween::MoveY(object, 0, 1));
    jump.Insert(1, Tween::Turn(object, 90, 1));
    // Paused before the first frame, so the second that follows must leave the object where it is.
    jump.Pause();
    RunTo(1);
    EXPECT_EQ(object.Transform.Position.Y, 0);
    for (int round = 0; round < 2; ++round) {
        jump.Restart();
        loop.RunFor(1500ms);
        EXPECT_NEAR(object.Transform.Position.Y, 2, 0.001f);
        // Halfway through the turn the default curve stands at 0.75, and 0.75 * 90 = 67.5. The
        // second round expects the same, so a replayed turn must not add to the first one.
        EXPECT_NEAR(object.Transform.GetAngle(), 67.5f, 2);
        loop.RunFor(1600ms);
        EXPECT_NEAR(object.Transform.Position.Y, 0, 0.001f);
        EXPECT_NEAR(object.Transform.GetAngle(), 90, 0.001f);
    }
    // From the end at 3 seconds back to 1.5, which lies in the pause again, with the object still
    // up.
    jump.PlayBackwards();
    loop.RunFor(1500ms);
    EXPECT_NEAR(object.Transform.Position.Y, 2, 0.001f);
    loop.RunFor(2s);
    EXPECT_NEAR(object.Transform.Position.Y, 0, 0.001f);
    EXPECT_NEAR(object.Transform.GetAngle(), 0, 0.001f);
}

TEST_F(TweenTest, FullTurnsAreNotForgotten) {
    Tween::Turn(object, -360, 1).SetCurve(Curve::Linear).SetLoops(Tween::Forever, LoopKind::AddingUp);
    RunTo(0.25f);
    // One frame turns by 3.6 degrees, hence the tolerance of 4.
    EXPECT_NEAR(object.Transform.GetAngle(), -90, 4);
    RunTo(1.5f);
    // After one and a half turns the angle may read as 180 or -180, which are the same direction.
    EXPECT_NEAR(std::abs(object.Transform.GetAngle()), 180, 4);
    // An endless tween would go on writing the angle and disturb the next check.
    tweens.KillAllOf(object);
    object.Transform.SetAngle(170);
    Tween::TurnTo(object, -170, 1).SetCurve(Curve::Linear);
    loop.RunFor(500ms);
    EXPECT_NEAR(std::abs(object.Transform.GetAngle()), 180, 1) << "the short way round";
}

TEST_F(TweenTest, EndlessOnesRestWhileNobodyWatches) {
    Screen screen({.IsHidden = true});
    Tween::Turn(object, -360, 7).SetLoops(Tween::Forever);
    // Asking takes time too: each call runs the loop for another 100 ms.
    const auto isMoving = [this] {
        const float before = object.Transform.GetAngle();
        loop.RunFor(100ms);
        return object.Transform.GetAngle() != before;
    };
    loop.RunFor(50s);
    EXPECT_TRUE(isMoving());
    loop.RunFor(10s);
    EXPECT_FALSE(isMoving());
    Tween::MoveX(object, 5, 1);
    loop.RunFor(2s);
    EXPECT_EQ(X(), 5) << "what has an end comes to it";
    // A touch wakes the resting tween, and KeepAwake then holds it awake for two minutes, well
    // beyond the time after which it rested before.
    screen.Touched.Raise({});
    EXPECT_TRUE(isMoving());
    screen.KeepAwake(true);
    loop.RunFor(2min);
    EXPECT_TRUE(isMoving()) << "somebody brushes";
    screen.KeepAwake(false);
    EXPECT_TRUE(isMoving()) << "and may look up now";
}

TEST_F(TweenTest, WhatShakesComesToRestWhereItWas) {
    object.Transform.Position = {3, 4};
    Tween::ShakePosition(object, 1, 1);
    Tween::PunchScale(object, {0.5f, 0.5f, 0}, 1);
    float farthest = 0;
    float largest = 0;
    // Looks after each of 90 frames, which ends at 0.9 seconds, while both are still trembling.
    // The distance may come up to the strength of 1 but not pass it.
    for (int i = 0; i < 90; ++i) {
        loop.RunFor(10ms);
        farthest = std::max(farthest, (object.Transform.Position - Vector3(3, 4)).Length());
        largest = std::max(largest, object.Transform.Scale.X);
    }
    EXPECT_GT(farthest, 0.5f);
    EXPECT_LE(farthest, 1.001f);
    EXPECT_GT(largest, 1.3f);
    loop.RunFor(200ms);
    EXPECT_EQ(object.Transform.Position, Vector3(3, 4));
    EXPECT_EQ(object.Transform.Scale, Vector3(1, 1, 1));

    // Also when the next one begins before the last one is over, or has been stopped.
    for (int i = 0; i < 5; ++i) {
        // A new pair starts every 130 ms while earlier ones still run, and the shake sits inside a
        // sequence, so killing has to reach the parts too. If a tremble cut short left its offset
        // behind, the next would settle around the wrong place.
        Tween::PunchScale(object, {0.5f, 0.5f, 0}, 1);
        Tween::Sequence(object).Append(Tween::ShakePosition(object, 1, 1));
        loop.RunFor(130ms);
        if (i == 3) tweens.KillAllOf(object);
    }
    loop.RunFor(2s);
    // Offsets added and taken back in floats may leave a tiny remainder, so this is not compared
    // exactly.
    EXPECT_LT((object.Transform.Position - Vector3(3, 4)).Length(), 0.0001f);
    EXPECT_LT((object.Transform.Scale - Vector3(1, 1, 1)).Length(), 0.0001f);
}

TEST_F(TweenTest, NothingIsTouchedAfterItsTargetHasGone) {
    int frame = 0;
    // The getter returns an int, so the steps are rounded to whole numbers.
    const Ref<Tween> frames = Tween::Value(object, [&] { return frame; }, [&](int now) { frame = now; }, 10, 1);
    RunTo(0.5f);
    EXPECT_GT(frame, 5);
    // Late in the frame, so that its memory has gone before the tweens come round.
    loop.On(Phase::Late).Add(this, [target = Ref(object)] {
        if (target) target->Destroy();
    });
    loop.RunFor(10ms);
    // The tween only writes numbers from 0 to 10, so a single late write would replace the -1 and
    // show.
    frame = -1;
    if (frames) frames->Finish();
    RunTo(2);
    EXPECT_EQ(frame, -1);
    EXPECT_FALSE(frames);
}

TEST_F(TweenTest, ACallbackMayStartKillAndDestroy) {
    const Ref<GameObject> alive = object;
    Tween::MoveX(object, 1, 0.1f).Done.Add(this, [&] {
        // Twenty new tweens make the list grow in the middle of a step. The kill then takes them
        // all, together with the tween whose callback is running; only the one started afterwards
        // may go on to destroy the object.
        for (int i = 0; i < 20; ++i) Tween::MoveY(object, 5, 0.1f);
        tweens.KillAllOf(object);
        Tween::MoveX(object, 2, 0.1f).Done.Add(this, [&] { object.Destroy(); });
    });
    RunTo(1);
    EXPECT_FALSE(alive);
}

TEST_F(TweenTest, WhatATweenCallsMaySteerThatTween) {
    int done = 0;
    Tween& skipped = Tween::MoveX(object, 1, 0.1f);
    skipped.Done.Add(this, [&] {
        ++done;
        // Finishing a tween that is just reporting its end must not report it again, so done stays
        // 1.
        skipped.Finish();
    });
    const Ref<Tween> killed = Tween::MoveY(object, 5, 1);
    killed->Started.Add(this, [&] {
        killed->Kill();
        EXPECT_FALSE(killed);
    });
    Tween& growing = Tween::Sequence(object);
    Tween& first = Tween::MoveZ(object, 1, 0.1f);
    first.Done.Add(this, [&] {
        // Adds parts while the sequence is playing its first one. They take 20 * 0.01 seconds and
        // the last ends at 19, the Z expected below. Y stays 0 because its tween was killed as it
        // started.
        for (int i = 0; i < 20; ++i) growing.Append(Tween::MoveZ(object, static_cast<float>(i), 0.01f));
    });
    growing.Append(first);
    RunTo(1);
    EXPECT_EQ(done, 1);
    EXPECT_EQ(object.Transform.Position, Vector3(1, 0, 19));
}

TEST_F(TweenTest, AnObjectIsStoppedWithAllThatIsOnIt) {
    SpriteRenderer& star = object.Add<SpriteRenderer>();
    Tween::Fade(star, 0, 1);
    Tween::MoveX(object, 1, 1);
    const GameObject& other = scene.Build(nullptr, [](GameObject& root) { Tween::MoveX(root, 1, 1); });
    // Names only the sprite, yet stops the object's move as well, since an object and its
    // components count as one target. The other object goes on.
    tweens.KillAllOf(star);
    RunTo(2);
    EXPECT_EQ(star.Tint.A, 1);
    EXPECT_EQ(X(), 0);
    EXPECT_EQ(other.Transform.Position.X, 1);
}

TEST_F(TweenTest, AValueKeepsItsKindWhateverTheEndIsWrittenAs) {
    float value = 0;
    // The end is written as an int, but the type comes from the getter. Taken as int, the value
    // would be rounded to 0 or 1 and never show 0.5.
    Tween::Value(object, [&] { return value; }, [&](float now) { value = now; }, 1, 1).SetCurve(Curve::Linear);
    RunTo(0.5f);
    EXPECT_NEAR(value, 0.5f, 0.02f);
}

}  // namespace
}  // namespace Engine
