/*
 * Checks the shape of a single limb in pictures from a hidden screen, without a Figure or an
 * animator. Each test moves the hand or mirrors the dancer, then takes a new picture and looks at
 * the red of its pixels.
 */
#include "engine/motion/Limb.h"

#include <gtest/gtest.h>

#include "engine/core/Loop.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/Stage.h"
#include "engine/scene/Scene.h"

namespace Engine {
namespace {

// A dancer with one arm of 3 units, whose hand hangs 2 units below its shoulder.
class LimbTest : public testing::Test {
protected:
    LimbTest() {
        scene.Build(nullptr, [this](GameObject& root) {
            GameObject& eye = root.AddChild();
            eye.Transform.Position = {0, 0, -10};
            eye.Add<Camera>();
            dancer = &root.AddChild("Dancer");
            shoulder = &dancer->AddChild("Shoulder");
            hand = &dancer->AddChild("Hand");
            shoulder->Transform.Position = {1, 1};
            hand->Transform.Position = {1, -1};
            Limb& arm = shoulder->Add<Limb>();
            arm.End = hand;
            arm.Length = 3;
            arm.StartWidth = arm.EndWidth = 0.6f;
        });
    }

    // 10 pixels make a unit, counted from the middle of the picture, so (-1, -0.5) is pixel (90,
    // 45).
    bool IsArmAt(Vector2 place) {
        return stage.TakePicture().At(static_cast<int>(place.X * 10) + 100, static_cast<int>(place.Y * 10) + 50).R >
               200;
    }

    Loop loop{{.VirtualTime = true, .Seed = 1, .FrameRate = 100}};
    Scene scene;
    Screen screen{{.Width = 200, .Height = 100, .IsHidden = true}};
    Stage stage{scene, screen};
    GameObject* dancer = nullptr;
    GameObject* shoulder = nullptr;
    GameObject* hand = nullptr;
};

TEST_F(LimbTest, LeadsToItsHandAndBendsItsElbowAside) {
    EXPECT_TRUE(IsArmAt({1, 1}));
    EXPECT_TRUE(IsArmAt({1, -1}));
    // The elbow stands aside to the left by √(9 - 4) / 2, about 1.1 units.
    EXPECT_FALSE(IsArmAt({1, 0})) << "the arm is longer than the way";
    hand->Transform.Position = {1, -2};
    EXPECT_TRUE(IsArmAt({1, -0.5f})) << "stretched";
    // A negative scale mirrors the shoulder and the hand together, so the arm appears on the other
    // side.
    dancer->Transform.Scale.X = -1;
    EXPECT_TRUE(IsArmAt({-1, -0.5f}));
    EXPECT_FALSE(IsArmAt({1, -0.5f}));
}

TEST_F(LimbTest, HasSmoothEdgesHoweverItLies) {
    // About 2.97 units from the shoulder, so the elbow is only 0.2 aside and the edges run
    // slantwise across the pixels.
    hand->Transform.Position = {3, -1.2f};  // stretched
    const Bitmap picture = stage.TakePicture();
    int edges = 0;
    for (int y = 0; y < picture.Height(); ++y) {
        for (int x = 0; x < picture.Width(); ++x) edges += picture.At(x, y).R > 40 && picture.At(x, y).R < 215;
    }
    // Too few half-lit pixels would mean hard steps along the edge.
    EXPECT_GT(edges, 40) << "one or two on either side of each of its columns";
    EXPECT_LT(edges, 160) << "and no more, or it is blurred";
}

}  // namespace
}  // namespace Engine
