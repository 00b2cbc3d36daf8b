#include "engine/graphics/SpriteMask.h"

#include <gtest/gtest.h>

#include "engine/core/Loop.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/graphics/Stage.h"
#include "engine/scene/Scene.h"

namespace Engine {
namespace {

constexpr Pixel Red{255, 0, 0, 255};
constexpr Pixel Green{0, 255, 0, 255};
constexpr Pixel Black{0, 0, 0, 255};

// A world of 20 x 10 units on a screen of 200 x 100 pixels.
class SpriteMaskTest : public testing::Test {
protected:
    SpriteMaskTest() {
        GameObject& eye = scene.Build(nullptr, [](GameObject& object) { object.Transform.Position = {0, 0, -10}; });
        camera = &eye.Add<Camera>();
    }

    SpriteMask& AddMask(GameObject* parent, Vector2 size) {
        return scene.Build(parent, [](GameObject&) {}).Add<SpriteMask>(size);
    }
    GameObject& AddSquare(GameObject& parent, Pixel color, float side) {
        GameObject& object = parent.AddChild();
        object.Add<SpriteRenderer>(
            Sprite({.Picture = std::make_shared<PixelPicture>(Bitmap(4, 4, color)), .PixelsPerUnit = 4 / side}));
        return object;
    }
    Pixel At(Vector2 place) {
        const Vector2 point = camera->WorldToScreen(place);
        return stage.TakePicture().At(static_cast<int>(point.X), static_cast<int>(point.Y));
    }

    Loop loop{{.VirtualTime = true, .Seed = 1}};
    Scene scene;
    Screen screen{{.Width = 200, .Height = 100, .IsHidden = true}};
    Stage stage{scene, screen};
    Camera* camera = nullptr;
};

TEST_F(SpriteMaskTest, MasksLieInEachOtherAndFollowTheOuterOneWhenTheyAreOff) {
    SpriteMask& outer = AddMask(nullptr, {6, 6});
    AddSquare(outer.Object(), Red, 9);
    SpriteMask& inner = AddMask(&outer.Object(), {2, 9});
    AddSquare(inner.Object(), Green, 9);
    outer.Update();
    EXPECT_EQ(outer.GetStencilId(), 128);
    EXPECT_EQ(inner.GetStencilId(), 64);
    EXPECT_EQ(At({0, 0}), Green);
    EXPECT_EQ(At({2, 0}), Red) << "beside the inner mask";
    EXPECT_EQ(At({0, 4}), Black) << "the inner mask ends at the outer one";
    EXPECT_EQ(At({4, 0}), Black);

    inner.SetEnabled(false);
    EXPECT_EQ(At({2, 0}), Green) << "all of the outer mask";
    EXPECT_EQ(At({4, 0}), Black);
    inner.SetEnabled(true);
    EXPECT_EQ(At({2, 0}), Red);

    inner.SetEnabled(false);
    inner.Object().SetActive(false);
    outer.SetInverted(true);
    EXPECT_EQ(At({0, 0}), Black);
    EXPECT_EQ(At({4, 0}), Red);
}

TEST_F(SpriteMaskTest, ObjectsElsewhereAreMaskedAndThoseThatSkipItAreNot) {
    SpriteMask& mask = AddMask(nullptr, {2, 2});
    GameObject& elsewhere = AddSquare(scene.Build(nullptr, [](GameObject&) {}), Red, 6);
    mask.MaskedObjects = {elsewhere, nullptr, mask.Object()};
    mask.Update();
    EXPECT_EQ(mask.MaskedObjects.size(), 1u);
    EXPECT_EQ(At({0, 0}), Red);
    EXPECT_EQ(At({2, 0}), Black);

    AddSquare(mask.Object(), Green, 9).Add<SkipMasking>();
    mask.Update();
    EXPECT_EQ(At({3, 0}), Green);
}

TEST_F(SpriteMaskTest, ALevelHas31NumbersAndGivesThemOutAgain) {
    std::vector<SpriteMask*> masks;
    for (int i = 0; i < 32; ++i) masks.push_back(&AddMask(nullptr, {1, 1}));
    EXPECT_EQ(masks[30]->GetStencilId(), 158);
    EXPECT_EQ(masks[31]->GetStencilId(), 0) << "none is left";
    masks[4]->SetEnabled(false);
    masks[31]->Update();
    EXPECT_EQ(masks[31]->GetStencilId(), 132);

    SpriteMask* deepest = masks[0];
    for (int i = 0; i < 3; ++i) deepest = &AddMask(&deepest->Object(), {1, 1});
    EXPECT_EQ(deepest->GetLevel(), 2) << "a fourth level counts as the third";
    EXPECT_EQ(deepest->GetStencilId(), 33);
}

}  // namespace
}  // namespace Engine
