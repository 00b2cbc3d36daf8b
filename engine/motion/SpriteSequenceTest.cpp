/*
 * Runs a sequence of three sprites on virtual time, first in a loop and then once, and compares
 * what its renderer shows.
 */
#include "engine/motion/SpriteSequence.h"

#include <gtest/gtest.h>

#include "engine/core/Loop.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/Scene.h"

namespace Engine {
namespace {

TEST(SpriteSequenceTest, ShowsItsSpritesInTime) {
    Loop loop{{.VirtualTime = true, .Seed = 1, .FrameRate = 100}};
    Scene scene;
    std::vector<Sprite> sprites;
    for (int i = 0; i < 3; ++i) sprites.emplace_back(std::make_shared<PixelPicture>(Bitmap(1, 1)));
    GameObject& object = scene.Build(nullptr, [](GameObject&) {});
    SpriteRenderer& shown = object.Add<SpriteRenderer>();
    SpriteSequence& sequence = object.Add<SpriteSequence>();
    sequence.Sprites = sprites;
    sequence.FramesPerSecond = 10;
    sequence.Play();
    EXPECT_EQ(shown.Sprite, sprites[0]);
    // 0.15 s at 10 a second is 1.5, cut down to frame 1.
    loop.RunFor(150ms);
    EXPECT_EQ(shown.Sprite, sprites[1]);
    loop.RunFor(200ms);
    // Frame 3 of three has come round to the first.
    EXPECT_EQ(shown.Sprite, sprites[0]);
    sequence.Loops = false;
    // Play sets the time back to 0, so that the single run begins with the first sprite.
    sequence.Play();
    loop.RunFor(1s);
    EXPECT_EQ(shown.Sprite, sprites[2]);
    EXPECT_FALSE(sequence.IsPlaying());
}

}  // namespace
}  // namespace Engine
