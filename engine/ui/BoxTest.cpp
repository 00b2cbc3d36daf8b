/*
 * Checks the layout of boxes on a canvas of 200 x 100 units, mostly by the pixels they cover.
 * Changes of the screen, tweens and stacks need frames to take effect, so those tests let the loop
 * run before they look. Moves and changes made directly on a box or its object are checked at
 * once, without a frame.
 */
#include "engine/ui/Box.h"

#include <gtest/gtest.h>

#include "engine/ui/Canvas.h"
#include "engine/ui/Runtime.h"
#include "engine/ui/Stack.h"

namespace Engine {
namespace {

void ExpectNear(const Rect& actual, const Rect& expected) {
    EXPECT_NEAR(actual.Position.X, expected.Position.X, 0.01f);
    EXPECT_NEAR(actual.Position.Y, expected.Position.Y, 0.01f);
    EXPECT_NEAR(actual.Size.X, expected.Size.X, 0.01f);
    EXPECT_NEAR(actual.Size.Y, expected.Size.Y, 0.01f);
}

// A canvas whose units are the pixels of a screen of 200 x 100.
class BoxTest : public testing::Test {
protected:
    BoxTest()
        : canvas(runtime.Scene.Build(nullptr, [](GameObject& root) -> Canvas& {
              Canvas& made = root.Add<Canvas>();
              made.ReferenceSize = {200, 100};
              return made;
          })) {}

    // In pixels of the screen.
    static Rect OnScreen(const Box& box) { return box.AreaOnScreen(); }

    // Must stand before canvas, whose initializer builds the scene with it. The screen is as large
    // as the reference size, so one unit is one pixel.
    Runtime runtime{{.VirtualTime = true, .Seed = 1}, {.Width = 200, .Height = 100, .IsHidden = true}};
    Canvas& canvas;
};

TEST_F(BoxTest, BoxesLieWhereTheirPlaceSaysAndFollowTheScreen) {
    struct Case {
        Place At;
        Rect Area;
        Rect OnWideScreen;  // of 400 x 100, with the same scale
    };
    // In the first case the corner (200, 100) moved by (-10, -5) gives (190, 95) as the box's
    // upper right; less its size of 20 x 30, it starts at (170, 65). On the wide screen only the
    // corner moves, by 200.
    const Case cases[] = {
        {At(Anchor::TopRight, {-10, -5}, {20, 30}), {{170, 65}, {20, 30}}, {{370, 65}, {20, 30}}},
        {At(Anchor::Center, {}, {20, 30}), {{90, 35}, {20, 30}}, {{190, 35}, {20, 30}}},
        {Fill(10), {{10, 10}, {180, 80}}, {{10, 10}, {380, 80}}},
        {Along(Anchor::Top, 20), {{0, 80}, {200, 20}}, {{0, 80}, {400, 20}}},
        {Along(Anchor::Left, 20, 5), {{5, 5}, {20, 90}}, {{5, 5}, {20, 90}}},
        {Part({{0.5f, 0}, {0.5f, 0.5f}}, 2), {{102, 2}, {96, 46}}, {{202, 2}, {196, 46}}},
    };
    // Keeps the height at 100 units, so the wider screen adds width and leaves the scale at 1.
    canvas.MatchedHeight = 1;
    std::vector<Box*> boxes;
    for (const Case& given : cases) {
        boxes.push_back(&canvas.Put<Box>(given.At));
        ExpectNear(OnScreen(*boxes.back()), given.Area);
    }
    runtime.Screen.Resize(400, 100);
    runtime.Loop.RunFor(20ms);
    for (std::size_t i = 0; i < boxes.size(); ++i) ExpectNear(OnScreen(*boxes[i]), cases[i].OnWideScreen);
}

TEST_F(BoxTest, ACanvasKeepsItsReferenceWidthOrHeight) {
    runtime.Screen.Resize(400, 100);
    canvas.MatchedHeight = 0;
    runtime.Loop.RunFor(20ms);
    // The width stays at 200 units, so the scale is 400 / 200 = 2 and the height is 100 / 2 = 50.
    EXPECT_EQ(canvas.GetBox().GetSize(), Vector2(200, 50));
    canvas.MatchedHeight = 1;
    runtime.Loop.RunFor(20ms);
    EXPECT_EQ(canvas.GetBox().GetSize(), Vector2(400, 100));
}

// As games do it: physics and tweens move the object, menus its box.
TEST_F(BoxTest, MovingTheObjectMovesTheBox) {
    Box& box = canvas.Put<Box>(At(Anchor::TopLeft, {10, -10}, {20, 20}));
    box.Object().Transform.Position += Vector3(5, 0);
    EXPECT_EQ(box.GetPosition(), Vector2(15, -10));
    // The middle of the screen lies 100 to the right of the upper left corner and 50 below it,
    // hence (100, -50).
    box.Object().SetWorldPosition({100, 50});
    EXPECT_EQ(box.GetPosition(), Vector2(100, -50));
    box.SetPosition({0.1f, 0.7f});
    // Several frames lay the box out again and again. The exact comparison shows that no rounding
    // error is taken for a move and creeps into the position.
    runtime.Loop.RunFor(100ms);
    EXPECT_EQ(box.GetPosition(), Vector2(0.1f, 0.7f));
    Tween::Move(box.Object(), {}, 0.1f);
    runtime.Loop.RunFor(200ms);
    EXPECT_EQ(box.GetPosition(), Vector2(100, -50)) << "the middle, seen from the corner";
    box.MoveTo({10, 0}, 0.1f);
    runtime.Loop.RunFor(200ms);
    EXPECT_EQ(box.GetPosition(), Vector2(10, 0));
}

TEST_F(BoxTest, SizesAreWhatIsSeenHoweverTheBoxIsStretched) {
    Box& panel = canvas.Put<Box>(Fill(10));
    EXPECT_EQ(panel.GetSize(), Vector2(180, 80));
    panel.SetSize({100, 60});
    // The box shrinks around its middle: (200 - 100) / 2 = 50 and (100 - 60) / 2 = 20.
    ExpectNear(OnScreen(panel), {{50, 20}, {100, 60}});
    Box& inner = panel.Put<Box>(At(Anchor::BottomRight, {}, {10, 10}));
    inner.SetAnchors(Anchor::Center, Anchor::Center);
    inner.SetPivot(Anchor::Center);
    // The panel's middle is at (50 + 50, 20 + 30) = (100, 50), and half of the inner size goes off
    // that.
    ExpectNear(OnScreen(inner), {{95, 45}, {10, 10}});
    // Scaling the panel doubles the inner box as the canvas sees it, but not in the panel's own
    // coordinates, which are scaled along.
    panel.Object().Transform.SetScale(2);
    ExpectNear(inner.AreaIn(canvas.GetBox()), {{-10, -10}, {20, 20}});
    ExpectNear(inner.AreaIn(panel), {{-5, -5}, {10, 10}});
}

TEST_F(BoxTest, AStackLeavesNoGapForWhatIsHidden) {
    Box& list = canvas.Put<Box>(At(Anchor::Top, {}, {100, 10}));
    std::vector<Box*> rows;
    for (int i = 0; i < 3; ++i) rows.push_back(&list.Put<Box>(Along(Anchor::Top, 20)));
    list.Object().Add<Stack>(Stack::Way::Down, 5.0f, 10.0f).FitsContent = true;
    runtime.Loop.RunFor(20ms);
    // Margins of 10 at both ends, three rows of 20 and two gaps of 5: 20 + 60 + 10 = 90.
    EXPECT_EQ(list.GetSize(), Vector2(100, 90));
    ExpectNear(OnScreen(*rows[2]), {{50, 20}, {100, 20}});
    rows[1]->Object().SetActive(false);
    runtime.Loop.RunFor(20ms);
    ExpectNear(OnScreen(*rows[2]), {{50, 45}, {100, 20}});
    // The hidden row takes its gap along: 90 - 20 - 5 = 65. The third row moves up by the same 25.
    EXPECT_EQ(list.GetSize(), Vector2(100, 65));

    // One in another is right in the same frame.
    Box& part = list.Put<Box>(At(Anchor::Top, {}, {100, 10}));
    part.Object().Add<Stack>(Stack::Way::Down, 0.0f).FitsContent = true;
    for (int i = 0; i < 2; ++i) part.Put<Box>(At(Anchor::Top, {}, {100, 15}));
    runtime.Loop.RunFor(17ms);
    // The inner stack grows to 2 x 15 = 30, and the list to 65 + 5 + 30 = 100. The outer one must
    // therefore measure after the inner one, within this short run.
    EXPECT_EQ(list.GetSize(), Vector2(100, 100));
}

}  // namespace
}  // namespace Engine
