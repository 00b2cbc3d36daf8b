/*
 * Builds a small scene with a dancer, draws it on a hidden screen and checks limbs, animator and
 * sprite sequences in it. The loop runs on virtual time at 100 frames a second, so RunFor decides
 * how far the animations have come before the next check. Limbs are judged by the red of single
 * pixels in a picture, animations by the places, angles and states they leave behind. The fixture
 * keeps plain pointers into the scene, which the tests use to move parts and to add states.
 */
#include "engine/motion/Figure.h"

#include <gtest/gtest.h>

#include "engine/core/Loop.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/graphics/Stage.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Limb.h"
#include "engine/motion/SpriteSequence.h"
#include "engine/scene/Scene.h"

namespace Engine {
namespace {

// A dancer with one arm of 3 units, whose hand hangs 2 units below its shoulder.
class FigureTest : public testing::Test, public Tracked {
protected:
    // The arm hangs from the shoulder at (1, 1) to the hand at (1, -1). Idle moves nothing, while
    // Wave lifts the hand by 4 within its first half, calls Greet there and holds the hand up
    // until its end.
    FigureTest() {
        scene.Build(nullptr, [this](GameObject& root) {
            GameObject& eye = root.AddChild();
            eye.Transform.Position = {0, 0, -10};
            eye.Add<Camera>();
            dancer = &root.AddChild("Dancer");
            dancer->Add<Figure>();
            shoulder = &dancer->AddChild("Shoulder");
            hand = &dancer->AddChild("Hand");
            shoulder->Transform.Position = {1, 1};
            hand->Transform.Position = {1, -1};
            Limb& arm = shoulder->Add<Limb>();
            arm.End = hand;
            arm.Length = 3;
            arm.StartWidth = arm.EndWidth = 0.6f;

            animator = &dancer->Add<Animator>();
            animator->AddState(AnimationClip("Idle", 1));
            AnimationClip wave("Wave", 1, false);
            wave.Move("Hand", {{0, {0, 0}}, {0.5f, {0, 4}}, {1, {0, 4}}}).Call(0.5f, "Greet");
            animator->AddState(wave);
        });
    }

    // One unit is 10 pixels and the origin lies in the middle of the picture: (1, -0.5) is read at
    // pixel (110, 45).
    bool IsArmAt(Vector2 place) {
        return stage.TakePicture().At(static_cast<int>(place.X * 10) + 100, static_cast<int>(place.Y * 10) + 50).R >
               200;
    }

    // Members are built in this order and destroyed in reverse, so the loop is there before the
    // scene and stage and outlives them.
    Loop loop{{.VirtualTime = true, .Seed = 1, .FrameRate = 100}};
    Scene scene;
    Screen screen{{.Width = 200, .Height = 100, .IsHidden = true}};
    Stage stage{scene, screen};
    GameObject* dancer = nullptr;
    GameObject* shoulder = nullptr;
    GameObject* hand = nullptr;
    Animator* animator = nullptr;
};

TEST_F(FigureTest, ALimbLeadsToItsHandAndBendsItsElbowAside) {
    EXPECT_TRUE(IsArmAt({1, 1}));
    EXPECT_TRUE(IsArmAt({1, -1}));
    // The hand is 2 units away and the arm 3 long, which puts the elbow about 1.1 units to the
    // left and leaves this place empty.
    EXPECT_FALSE(IsArmAt({1, 0})) << "the arm is longer than the way";
    // Now 3 units away, exactly the arm's length, so that the elbow lies on the straight line.
    hand->Transform.Position = {1, -2};
    EXPECT_TRUE(IsArmAt({1, -0.5f})) << "stretched";
    dancer->Get<Figure>()->SetFacingLeft(true);
    EXPECT_TRUE(IsArmAt({-1, -0.5f}));
    EXPECT_FALSE(IsArmAt({1, -0.5f}));
}

TEST_F(FigureTest, ALimbHasSmoothEdgesHoweverItLies) {
    hand->Transform.Position = {3, -1.2f};  // stretched
    const Bitmap picture = stage.TakePicture();
    int edges = 0;
    for (int y = 0; y < picture.Height(); ++y) {
        // Counts pixels that are neither dark nor fully lit, which are those the edge covers in
        // part.
        for (int x = 0; x < picture.Width(); ++x) edges += picture.At(x, y).R > 40 && picture.At(x, y).R < 215;
    }
    EXPECT_GT(edges, 40) << "one or two on either side of each of its columns";
    EXPECT_LT(edges, 160) << "and no more, or it is blurred";
}

TEST_F(FigureTest, StatesFadeIntoEachOtherAndCallAtTheirTimes) {
    int greetings = 0;
    animator->On("Greet").Add(this, [&] { ++greetings; });
    animator->CrossFade("Wave", 0.2f);
    // About half way through the fade, the hand has left its height of -1 without having reached
    // that of Wave. Greet is due only at 0.5.
    loop.RunFor(110ms);
    EXPECT_GT(hand->Transform.Position.Y, -1);
    EXPECT_LT(hand->Transform.Position.Y, 0);
    EXPECT_EQ(greetings, 0);
    loop.RunFor(2s);
    // The clip's offset is added to the place of rest: -1 + 4 = 3.
    EXPECT_EQ(hand->Transform.Position, Vector3(1, 3));
    EXPECT_GE(animator->NormalisedTime(), 1);
    EXPECT_EQ(greetings, 1);
    animator->CrossFade("Idle", 0.1f);
    loop.RunFor(200ms);
    // Idle has no track for the hand, so fading to it leads back to where the builder had put it.
    EXPECT_EQ(hand->Transform.Position, Vector3(1, -1));
}

TEST_F(FigureTest, ABuilderChoosesTheFirstAnimation) {
    Animator* other = nullptr;
    GameObject& figure = scene.Build(nullptr, [&](GameObject& root) {
        other = &root.Add<Animator>();
        other->AddState(AnimationClip("Idle", 1));
        other->AddState(AnimationClip("Wave", 1).Turn("Hand", {{0, 90}}));
        other->Play("Wave");
        root.AddChild("Hand");
    });
    loop.RunFor(100ms);
    EXPECT_NEAR(figure.Child(0).Transform.GetAngle(), 90, 0.001f);
    figure.SetActive(false);
    // The builder's choice holds for the first activation only. The next one starts with the state
    // that was added first.
    figure.SetActive(true);
    EXPECT_EQ(other->State(), "Idle");
}

// Two animators reach the same call, and the clip has it twice at one time. Whichever comes first
// hides both figures, so neither its own second call nor the other animator may greet again.
TEST_F(FigureTest, AFigureThatACallHidesIsSilentAtOnce) {
    AnimationClip twice("Twice", 1);
    twice.Call(0.5f, "Greet").Call(0.5f, "Greet");
    GameObject& other = scene.Build(nullptr, [&](GameObject& root) { root.Add<Animator>().AddState(twice); });
    animator->AddState(twice);
    animator->Play("Twice");
    int greetings = 0;
    for (Animator* each : {animator, other.Get<Animator>()}) {
        each->On("Greet").Add(this, [&] {
            ++greetings;
            dancer->SetActive(false);
            other.SetActive(false);
        });
    }
    loop.RunFor(1s);
    EXPECT_EQ(greetings, 1);
}

TEST_F(FigureTest, ParametersLeadFromStateToState) {
    animator->AddTransition({.From = "Idle", .To = "Wave", .When = "Pop"});
    animator->AddTransition({.From = "Wave", .To = "Idle", .AfterEnd = true});
    // Without From it leads here from any other state, as soon as Counter is above 2.
    animator->AddTransition({.To = "Idle", .When = "Counter", .Test = Animator::Test::IsAbove, .Value = 2});
    loop.RunFor(100ms);
    EXPECT_EQ(animator->State(), "Idle");
    animator->SetTrigger("Pop");
    loop.RunFor(100ms);
    EXPECT_EQ(animator->State(), "Wave");
    EXPECT_FALSE(animator->GetBool("Pop")) << "a trigger works once";
    // Wave lasts one second, so it has ended by now and AfterEnd has led back to Idle.
    loop.RunFor(1s);
    EXPECT_EQ(animator->State(), "Idle");
    animator->SetTrigger("Pop");
    loop.RunFor(100ms);
    // Wave has just begun again and is far from its end, so only the Counter rule can lead out of
    // it.
    animator->SetInteger("Counter", 3);
    loop.RunFor(100ms);
    EXPECT_EQ(animator->State(), "Idle");
}

TEST_F(FigureTest, ASpriteSequenceShowsItsSpritesInTime) {
    std::vector<Sprite> sprites;
    for (int i = 0; i < 3; ++i) sprites.emplace_back(std::make_shared<PixelPicture>(Bitmap(1, 1)));
    SpriteRenderer& shown = hand->Add<SpriteRenderer>();
    SpriteSequence& sequence = hand->Add<SpriteSequence>();
    sequence.Sprites = sprites;
    sequence.FramesPerSecond = 10;
    // Play shows the first sprite at once, without waiting for a frame.
    sequence.Play();
    EXPECT_EQ(shown.Sprite, sprites[0]);
    loop.RunFor(150ms);
    EXPECT_EQ(shown.Sprite, sprites[1]);
    // 350 ms at 10 sprites a second is frame 3, which is the first sprite again in a loop of
    // three.
    loop.RunFor(200ms);
    EXPECT_EQ(shown.Sprite, sprites[0]);
    sequence.Loops = false;
    sequence.Play();
    // Time for ten frames, of which there are only three: the sequence stops and keeps the last.
    loop.RunFor(1s);
    EXPECT_EQ(shown.Sprite, sprites[2]);
    EXPECT_FALSE(sequence.IsPlaying());
}

}  // namespace
}  // namespace Engine
