#pragma once

#include <gtest/gtest.h>

#include <memory>

#include "engine/core/Loop.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/graphics/Stage.h"
#include "engine/scene/Scene.h"

namespace Engine {

inline constexpr Pixel Red{255, 0, 0, 255};
inline constexpr Pixel Green{0, 255, 0, 255};
inline constexpr Pixel Blue{0, 0, 255, 255};
inline constexpr Pixel White{255, 255, 255, 255};
inline constexpr Pixel Black{0, 0, 0, 255};

// A world of 20 x 10 units on a screen of 200 x 100 pixels, seen from its middle.
class StageTest : public testing::Test {
protected:
    StageTest() {
        GameObject& eye = scene.Build(nullptr, [](GameObject& object) { object.Transform.Position = {0, 0, -10}; });
        camera = &eye.Add<Camera>();
    }

    GameObject& AddObject(Vector2 position, GameObject* parent = nullptr) {
        return scene.Build(parent, [&](GameObject& made) { made.Transform.Position = position; });
    }

    // A square of one colour, whose sides measure that many units.
    SpriteRenderer& AddSquare(Pixel color, Vector2 position, float side = 2, GameObject* parent = nullptr) {
        const Sprite square(
            {.Picture = std::make_shared<PixelPicture>(Bitmap(4, 4, color)), .PixelsPerUnit = 4 / side});
        return AddObject(position, parent).Add<SpriteRenderer>(square);
    }

    // The colour that is seen at a place of the world.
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

}  // namespace Engine
