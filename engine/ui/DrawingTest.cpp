/*
 * Draws small scenes on a hidden screen and checks single pixels of the picture. The fixture makes
 * one unit of the canvas one pixel, so the places in a test can be read straight off its layout,
 * with y going up. Each test puts its widgets on the shared canvas, changes them and looks again.
 * Time is virtual, so animations move on only when a test runs the loop.
 */
#include <gtest/gtest.h>

#include "engine/ui/Group.h"
#include "engine/ui/Look.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Runtime.h"
#include "engine/ui/SameSize.h"
#include "engine/ui/ScrollView.h"

namespace Engine {
namespace {

constexpr Color Red = Color::Rgb(0xff0000);
constexpr Color Green = Color::Rgb(0x00ff00);
constexpr Color Blue = Color::Rgb(0x0000ff);
constexpr Pixel Black{0, 0, 0, 255};

// A canvas whose units are the pixels of a screen of 200 x 100.
class DrawingTest : public testing::Test {
protected:
    DrawingTest() : canvas(AddCanvas(nullptr)) {}

    Canvas& AddCanvas(GameObject* parent) {
        return runtime.Scene.Build(parent, [](GameObject& root) -> Canvas& {
            Canvas& made = root.Add<Canvas>();
            made.ReferenceSize = {200, 100};
            return made;
        });
    }
    // Takes a new picture at each call, so a change made between two calls shows in the second.
    Pixel Seen(int x, int y) { return runtime.Stage.TakePicture().At(x, y); }

    // Has to stand before the canvas: members are set up in the order of their declaration, and
    // the canvas is built in the scene of this runtime.
    Runtime runtime{{.VirtualTime = true, .Seed = 1}, {.Width = 200, .Height = 100, .IsHidden = true}};
    Canvas& canvas;
};

TEST_F(DrawingTest, TheTreeAndTheOrderOfCanvasesDecideWhatLiesAbove) {
    Image& first = canvas.Put<Image>(Fill(), Red);
    canvas.Put<Image>(Fill(), Green);
    EXPECT_EQ(Seen(100, 50), Pixel::From(Green));
    first.Object().MoveToFront();
    EXPECT_EQ(Seen(100, 50), Pixel::From(Red));
    // One inside another keeps to its order, and to the places of its tree.
    Canvas& inner = first.Put<Canvas>(Part({{0, 0}, {0.5f, 1}}));
    inner.Put<Image>(Fill(), Blue);
    EXPECT_EQ(Seen(50, 50), Pixel::From(Blue));
    EXPECT_EQ(Seen(150, 50), Pixel::From(Red));
    // Now it is drawn before the outer canvas, whose red image then covers it.
    inner.OrderInLayer = -1;
    EXPECT_EQ(Seen(50, 50), Pixel::From(Red));
}

TEST_F(DrawingTest, AMaskShowsOnlyWhatLiesInItsShape) {
    // The circle has a radius of 40 around (100, 50). The point (65, 85) lies 35 away both ways,
    // about 49 in all, so it is in the box but not in the circle.
    Image& hole = canvas.Put<Image>(At(Anchor::Center, {}, {80, 80}), Shapes::Circle(), Green);
    hole.Object().Add<Mask>();
    Image& inside = hole.Put<Image>(At(Anchor::Center, {}, {200, 40}), Red);
    canvas.Put<Image>(At(Anchor::Left, {}, {10, 100}), Blue);
    EXPECT_EQ(Seen(100, 50), Pixel::From(Red));
    EXPECT_EQ(Seen(100, 85), Pixel::From(Green)) << "the mask itself";
    EXPECT_EQ(Seen(50, 50), Black) << "the red reaches that far, but the mask does not";
    EXPECT_EQ(Seen(65, 85), Black) << "a corner of the mask's box";
    EXPECT_EQ(Seen(5, 50), Pixel::From(Blue)) << "what comes later is free of the mask";

    // The shape is no longer seen, but the checks below show that it still cuts.
    hole.Object().Get<Mask>()->ShowsImage = false;
    EXPECT_EQ(Seen(100, 85), Black);
    // A second one inside leaves what both have in common.
    Image& inner = inside.Put<Image>(At(Anchor::Right, {}, {100, 40}), Green);
    // This one spans x from 100 to 200 and the circle from 60 to 140. Blue is left between 100 and
    // 140, so 120 is blue, 80 still red and 150 empty.
    inner.Object().Add<Mask>();
    inner.Put<Image>(At(Anchor::Center, {}, {200, 200}), Blue);
    EXPECT_EQ(Seen(120, 50), Pixel::From(Blue));
    EXPECT_EQ(Seen(80, 50), Pixel::From(Red));
    EXPECT_EQ(Seen(150, 50), Black);

    Image& turned = canvas.Put<Image>(At(Anchor::Center, {}, {60, 60}), Red);
    turned.Object().Add<Mask>();
    turned.Put<Image>(At(Anchor::Center, {}, {200, 200}), Green);
    // Half the diagonal of 60 is about 42, so the tip reaches y = 92 and takes in 88. The point
    // (125, 78) would lie in the upright square, but 25 + 28 is more than 42.
    turned.Object().Transform.SetAngle(45);
    EXPECT_EQ(Seen(100, 88), Pixel::From(Green)) << "it stands on its corner";
    EXPECT_EQ(Seen(125, 78), Black);
}

TEST_F(DrawingTest, AGroupFadesWhatLiesBelowIt) {
    Image& panel = canvas.Put<Image>(Part({{0, 0}, {0.5f, 1}}), Red);
    panel.Put<Image>(Along(Anchor::Top, 20), Colors::White);
    Group& group = panel.Object().Add<Group>();
    group.Alpha = 0.5f;
    // Half of 255 is 127.5, hence the leeway of 1. The group sits on the panel itself and fades
    // its image too.
    EXPECT_NEAR(Seen(50, 50).R, 128, 1);
    // Green tells the white strip from the red panel behind it, which has none.
    EXPECT_NEAR(Seen(50, 90).G, 128, 1);
    group.Alpha = 0;
    EXPECT_EQ(Seen(50, 90), Black);
}

TEST_F(DrawingTest, AnImageIsFilledFromItsSideOrAllRound) {
    Image& image = canvas.Put<Image>(At(Anchor::Center, {}, {100, 100}), Red);
    struct Case {
        Image::Fill Kind;
        float Amount;
        Vector2 Filled;
        Vector2 Empty;
    };
    // The image spans x from 50 to 150 and y from 0 to 100, so 0.3 from the left ends at x = 80,
    // between the points 75 and 85. Round goes clockwise from the top: 0.3 is 108 degrees, which
    // takes in (140, 45) at about 97 but not (110, 10) at about 166.
    const Case cases[] = {
        {Image::Fill::FromLeft, 0.3f, {75, 50}, {85, 50}},     {Image::Fill::FromRight, 0.3f, {125, 50}, {115, 50}},
        {Image::Fill::FromBottom, 0.3f, {100, 25}, {100, 35}}, {Image::Fill::FromTop, 0.3f, {100, 75}, {100, 65}},
        {Image::Fill::Round, 0.25f, {140, 90}, {60, 90}},      {Image::Fill::Round, 0.3f, {140, 45}, {110, 10}},
        {Image::Fill::Round, 0.9f, {55, 60}, {90, 95}},
    };
    for (const Case& given : cases) {
        image.FillKind = given.Kind;
        image.FillAmount = given.Amount;
        const Bitmap seen = runtime.Stage.TakePicture();
        const auto at = [&](Vector2 point) { return seen.At(static_cast<int>(point.X), static_cast<int>(point.Y)); };
        EXPECT_EQ(at(given.Filled), Pixel::From(Red)) << static_cast<int>(given.Kind) << " " << given.Amount;
        EXPECT_EQ(at(given.Empty), Black) << static_cast<int>(given.Kind) << " " << given.Amount;
    }
}

TEST_F(DrawingTest, AListShowsOnlyWhatIsInItsView) {
    // The view spans y from 25 to 75, so 20 and 80 lie just outside it. The content is 200 high,
    // red in its upper half and green in its lower.
    ScrollView& list = canvas.Put<ScrollView>(At(Anchor::Center, {}, {100, 50}));
    list.SetContentSize({0, 200});
    list.Content().Put<Image>(Along(Anchor::Top, 100), Red);
    list.Content().Put<Image>(Along(Anchor::Bottom, 100), Green);
    EXPECT_EQ(Seen(100, 50), Pixel::From(Red));
    EXPECT_EQ(Seen(100, 20), Black);
    EXPECT_EQ(Seen(100, 80), Black);
    // Scrolled by 100, the view begins where the green half does.
    list.SetOffset({0, 100});
    EXPECT_EQ(Seen(100, 50), Pixel::From(Green));
}

TEST_F(DrawingTest, ALabelStaysInItsBoxInEveryLanguage) {
    for (const char* text :
         {"Brush your teeth every morning and every evening", "Zahnbürstenaufsatzwechselerinnerung",
          "Чисти зубы каждое утро и каждый вечер", "毎朝毎晩、歯をみがきましょう。歯ブラシも忘れずに。",
          "매일 아침과 저녁에 이를 닦으세요"}) {
        for (const bool wraps : {true, false}) {
            Label& label = canvas.Put<Label>(At(Anchor::Center, {}, {90, 40}), text, Texts::Centered, Colors::White);
            label.Wraps = wraps;
            label.FitBetween(3, 40);
            // Strictly between the limits: the text had to shrink, yet did not end at the smallest
            // size allowed.
            EXPECT_LT(label.GetTextSize(), 40);
            EXPECT_GT(label.GetTextSize(), 3) << text;
            const Bitmap seen = runtime.Stage.TakePicture();
            int lit = 0;
            for (int y = 0; y < 100; ++y) {
                for (int x = 0; x < 200; ++x) {
                    // Pixels this dark count as background, so the faintest edges of letters are
                    // ignored.
                    if (seen.At(x, y).G < 30) continue;
                    ++lit;
                    // The box spans 55 to 145 across and 30 to 70 up; one pixel more is granted on
                    // each side.
                    EXPECT_TRUE(x >= 54 && x <= 146 && y >= 29 && y <= 71) << text << " at " << x << ", " << y;
                }
            }
            // Without this a label that draws nothing would pass.
            EXPECT_GT(lit, 100) << text;
            // The next text goes to the same place and would otherwise be drawn over this one.
            label.Object().Destroy();
        }
    }
}

TEST_F(DrawingTest, LabelsSideBySideHaveOneSize) {
    SameSize names;
    std::vector<Label*> labels;
    for (const char* text : {"Play", "Everything else", "Results"}) {
        labels.push_back(&canvas.Put<Label>(At(Anchor::Center, {}, {60, 18}), text, Texts::Centered));
        names.Fit(*labels.back(), 2, 12);
    }
    // The longest text needs the smallest size, and the other two have to take it over.
    const float small = labels[1]->GetTextSize();
    EXPECT_LT(small, 12);
    for (const Label* label : labels) EXPECT_EQ(label->GetTextSize(), small);
    labels[1]->SetText("More");
    // With the long text gone, all of them go back up to the upper limit.
    for (const Label* label : labels) EXPECT_EQ(label->GetTextSize(), 12);
    labels[1]->SetText("Everything else");
    labels[1]->Object().SetActive(false);
    EXPECT_EQ(labels[0]->GetTextSize(), 12) << "nobody sees the long one";
    labels[1]->Object().Destroy();
    EXPECT_EQ(labels[0]->GetTextSize(), 12);

    PutButton(canvas, At(Anchor::Left, {}, {90, 90}), "OK");
    const Button& wide = PutButton(canvas, At(Anchor::Right, {}, {90, 90}), "Back to the games");
    // No SameSize is named here: the short caption has the size of the long one through PutButton
    // alone.
    EXPECT_EQ(canvas.Object().GetBelow<Button>().front()->Caption->GetTextSize(), wide.Caption->GetTextSize());
}

TEST_F(DrawingTest, ALabelTellsWhatItNeeds) {
    Label& label = canvas.Put<Label>(At(Anchor::Center, {}, {60, 90}), "One two three four", TextStyle{.Size = 10});
    EXPECT_EQ(label.TextArea().Size.Y, label.HeightForWidth(60));
    // The width of one line is just enough to keep the text from wrapping, so it gets no lower on
    // a much wider box.
    EXPECT_EQ(label.HeightForWidth(label.WidthOfOneLine()), label.HeightForWidth(1000));
    EXPECT_GT(label.HeightForWidth(60), label.HeightForWidth(1000));
    EXPECT_NEAR(label.TextArea().Center().Y, 0, 0.01f) << "in the middle of the box";
}

TEST_F(DrawingTest, APressedButtonGivesWayAndAnUnusableOnePales) {
    Button& button = canvas.Put<Button>(At(Anchor::Center, {}, {100, 100}));
    button.Put<Image>(Fill(), Red);
    EXPECT_EQ(Seen(52, 50), Pixel::From(Red));
    runtime.Screen.Touched.Raise({1, TouchPhase::Began, {100, 50}});
    // Gives the press time to play out; without it the picture would show the button as it was at
    // the touch.
    runtime.Loop.RunFor(300ms);
    // The button begins at x = 50. Empty at 52 and red at 56 means a scale between about 0.87 and
    // 0.95; at 0.92 the edge would lie at 100 - 46 = 54.
    EXPECT_EQ(Seen(52, 50), Black);
    EXPECT_EQ(Seen(56, 50), Pixel::From(Red));
    runtime.Screen.Touched.Raise({1, TouchPhase::Ended, {100, 50}});
    runtime.Loop.RunFor(300ms);
    EXPECT_EQ(Seen(52, 50), Pixel::From(Red));
    button.IsInteractable = false;
    EXPECT_LT(Seen(100, 50).R, 150);
}

}  // namespace
}  // namespace Engine
