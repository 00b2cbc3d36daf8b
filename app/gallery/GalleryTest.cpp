/*
 * Plays a visitor in a simulated world who opens the gallery of shared widgets and uses them by
 * touch. The fixture loads the gallery, TurnTo leafs to a page by its title, and the tests then
 * drag, tap and wait in simulated time before they look at the result. The last test leaves the
 * gallery and drives UIAnimator directly on an image of its own.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/gallery/WidgetPages.h"
#include "app/shell/Localization.h"
#include "app/shell/ToolTipSystem.h"
#include "app/shell/UIAnimator.h"
#include "app/shell/UITimeScroller.h"
#include "engine/core/EnumName.h"
#include "engine/ui/Look.h"
#include "sim/world/World.h"

namespace App {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class WidgetsTest : public testing::Test {
protected:
    WidgetsTest() {
        world.Wait(5s);
        world.Runtime.Scene.Load("Gallery", [](GameObject& root) { BuildGallery(root, WidgetPages()); });
        world.Wait(100ms);
    }
    void TurnTo(std::string_view title) const {
        // Taps at most once for each page, so an unknown title ends in the failed assertion below
        // instead of an endless search.
        for (std::size_t i = 0; i < WidgetPages().size() && !visitor.Sees(title); ++i) visitor.Tap("Next");
        ASSERT_TRUE(visitor.Sees(title)) << title;
        visitor.Wait(500ms);
    }

    Sim::World world;
    // Refers into world and therefore has to be declared after it.
    const Visitor& visitor = world.Visitor;
};

TEST_F(WidgetsTest, EveryWidgetLooksWellOnEveryShapeOfScreenInLongAndShortLanguages) {
    // Keeps step with the gallery by tapping Next once at the end of each round; both start at the
    // first page and follow the same list.
    for (const GalleryPage& page : WidgetPages()) {
        for (const GalleryDevice& device : GalleryDevices()) {
            world.Runtime.Screen.Resize(device.Width, device.Height);
            for (const ELanguage language : {ELanguage::en, ELanguage::ru, ELanguage::ja, ELanguage::debug}) {
                Localization::Instance()->SwitchLanguage(language);
                visitor.Wait(300ms);
                EXPECT_THAT(FindFaults(), IsEmpty())
                    << page.Title << " on a " << device.Name << " in " << EnumName(language);
            }
        }
        visitor.Tap("Next");
    }
}

TEST_F(WidgetsTest, TheDrumComesToRestOnATime) {
    TurnTo("Times");
    const auto* drum = world.Runtime.Scene.Find("Time")->Get<UITimeScroller>();
    const auto turn = [&](float pixels, Duration time) {
        // The same drum answers to distance and speed: 100 pixels in a second stop between the
        // ends, 300 pixels in 100 ms run to the last time. The two seconds let it settle before
        // its value is read.
        visitor.DragFrom(drum->GetBox().AreaOnScreen().Center(), {0, pixels}, time);
        visitor.Wait(2s);
    };
    EXPECT_EQ(drum->RetrieveValue(), 120) << "what is in force";
    turn(100, 1s);
    const int slow = drum->RetrieveValue();
    EXPECT_GT(slow, 120);
    EXPECT_LT(slow, 240);
    turn(300, 100ms);
    EXPECT_EQ(drum->RetrieveValue(), 240) << "a fling ends at the last one";
    EXPECT_TRUE(visitor.Sees("04:00"));
    turn(-300, 100ms);
    EXPECT_EQ(drum->RetrieveValue(), 120);
    // The value counts in seconds: 2 * 60 + 30 = 150. It is read without a wait, as a tap has to
    // count before the drum has turned there.
    visitor.Tap("02:30");
    EXPECT_EQ(drum->RetrieveValue(), 150) << "at once";
    visitor.Wait(1s);
    visitor.Tap("03:00");
    visitor.Wait(1s);
    EXPECT_EQ(drum->RetrieveValue(), 180);
    turn(-300, 100ms);
    EXPECT_EQ(drum->RetrieveValue(), 120);
}

TEST_F(WidgetsTest, TipsLeadFromStepToStepAndGoWithTheirScene) {
    TurnTo("Tips");
    visitor.Tap("Explain");
    EXPECT_TRUE(visitor.Sees("Here the games begin. Choose one and brush your teeth with it!"));
    // Taken while the first tip points at Play, to be compared below with a picture without tips.
    const Bitmap explained = world.Runtime.Stage.TakePicture();
    visitor.TapAt({5, 5});
    EXPECT_TRUE(visitor.Sees("And here are your stars."));
    visitor.Press(KeyCode::Back);
    EXPECT_TRUE(visitor.Sees("Have fun!"));
    visitor.TapAt({5, 5});
    EXPECT_FALSE(ToolTipSystem::IsActive());
    // What is explained stays as bright as it was.
    const GameObject& play = *world.Runtime.Scene.Find("Play");
    const Box& box = *play.Get<Box>();
    // A point inside the Play button, 30 from its side and at half of its height of 120.
    const Vector2 pixel = box.ToScreen(box.Area().Position + Vector2(30, 60));
    const Bitmap plain = world.Runtime.Stage.TakePicture();
    EXPECT_EQ(explained.At(static_cast<int>(pixel.X), static_cast<int>(pixel.Y)),
              plain.At(static_cast<int>(pixel.X), static_cast<int>(pixel.Y)));
    // The corner lies outside the explained button, so the tip must have changed it. Without this
    // check, a tip that shades nothing would pass too.
    EXPECT_NE(explained.At(5, 5), plain.At(5, 5));

    visitor.Tap("Explain");
    world.Runtime.Scene.Load("Elsewhere", [](GameObject&) {});
    visitor.Wait(100ms);
    EXPECT_FALSE(ToolTipSystem::IsActive());
}

TEST_F(WidgetsTest, WhatMovesComesToRestEvenWhenItIsHiddenMeanwhile) {
    const auto build = [](GameObject& root) -> Image& {
        return root.Add<Canvas>().Put<Image>(At(Anchor::Center, {10, 20}, {100, 100}));
    };
    Image& image = world.Runtime.Scene.Build(nullptr, build);
    Box& box = image.GetBox();
    UIAnimator::Shake(box, {1, 0}, 0.5f, 10, 25);
    float farthest = 0;
    // Looks at 20 steps of 17 ms, 340 ms in all, so the shake of half a second is still under way
    // when the next one starts.
    for (int i = 0; i < 20; ++i) {
        world.Wait(17ms);
        farthest = std::max(farthest, std::abs(box.GetPosition().X - 10));
        EXPECT_EQ(box.GetPosition().Y, 20);
    }
    EXPECT_GT(farthest, 20);
    EXPECT_LE(farthest, 25);
    UIAnimator::Shake(box, {1, 0}, 0.5f, 10, 25);
    world.Wait(600ms);
    EXPECT_EQ(box.GetPosition(), Vector2(10, 20)) << "the second one knew where the first had begun";

    UIAnimator::Pop(box, 1, 0.5f, 1.2f);
    UIAnimator::Bounce(box, {0, 1}, 1, 25);
    UIAnimator::ScaleToSize(box, {300, 50}, 1);
    world.Wait(300ms);
    EXPECT_FALSE(image.CatchesTouches);
    // Hiding the image in mid-movement must bring each movement to its end at once: back in place,
    // at the new size, at full scale and open to touches.
    image.Object().SetActive(false);
    EXPECT_EQ(box.GetPosition(), Vector2(10, 20));
    EXPECT_EQ(box.GetSize(), Vector2(300, 50));
    EXPECT_EQ(image.Object().Transform.Scale, Vector3(1, 1, 1));
    EXPECT_TRUE(image.CatchesTouches);
    UIAnimator::Pop(box, 1, 0.5f, 1.2f);
    UIAnimator::ScaleToSize(box, {100, 100}, 1);
    EXPECT_EQ(image.Object().Transform.Scale, Vector3(1, 1, 1)) << "nobody would see it";
    EXPECT_EQ(box.GetSize(), Vector2(100, 100));
    UIAnimator::DelayShow(image.Object(), 1, true);
    world.Wait(900ms);
    EXPECT_FALSE(image.Object().IsActive());
    world.Wait(200ms);
    EXPECT_TRUE(image.Object().IsActive());

    UIAnimator::Pop(box, 1, 0.5f, 1.2f);
    world.Wait(300ms);
    // Destroyed in the middle of a pop; the second that follows gives a leftover step the chance
    // to touch the dead box.
    image.Object().Destroy();
    world.Wait(1s);
}

}  // namespace
}  // namespace App
