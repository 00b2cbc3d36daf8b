/*
 * Draws small scenes on a hidden screen and compares its pixels with the colours that must be seen
 * there. One unit is ten pixels and rows count upward, so the place {0, 0} is the pixel (100, 50)
 * and {0, 1} lies on row 60. At() takes a new picture on each call, so a change between two checks
 * shows in the second; tests that read many pixels keep one Bitmap. Where the frames themselves
 * matter, a test calls DrawFrame() and then reads the painter. Of equal squares the one added
 * later lies above, so the order of the AddSquare calls matters.
 */
#include "engine/graphics/StageTest.h"

#include <fmt/format.h>

#include "engine/graphics/LineRenderer.h"
#include "engine/graphics/Painter.h"
#include "engine/graphics/ParticleSystem.h"
#include "engine/graphics/TrailRenderer.h"

namespace Engine {
namespace {

// Goes from the weakest rule to the strongest: tree, OrderInLayer, Queue, SortingLayer. Each of
// these changes lifts the square that lies below at that moment, so the colour has to change every
// time.
TEST_F(StageTest, LayersQueuesOrdersAndTheTreeDecideWhatCoversWhat) {
    stage.SortingLayers = {"Sky", "Default", "People"};
    SpriteRenderer& first = AddSquare(Red, {0, 0});
    SpriteRenderer& second = AddSquare(Green, {0, 0});
    EXPECT_EQ(At({0, 0}), Green) << "the later one in the tree lies above";
    first.OrderInLayer = 1;
    EXPECT_EQ(At({0, 0}), Red);
    second.Material.Queue = 3100;
    EXPECT_EQ(At({0, 0}), Green) << "the queue counts more than the order";
    first.SortingLayer = "People";
    EXPECT_EQ(At({0, 0}), Red) << "the layer counts more than the queue";
    first.Object().SetActive(false);
    EXPECT_EQ(At({0, 0}), Green);
    second.SetEnabled(false);
    EXPECT_EQ(At({0, 0}), Black);
}

TEST_F(StageTest, CamerasShareTheScreenAndSeeOnlyTheirLayers) {
    AddSquare(Red, {0, 0}).Object().Layer = 13;
    AddSquare(Green, {0, 0}).Object().Layer = 14;
    camera->Viewport = {{0, 0}, {0.5f, 1}};
    // One bit for each layer: without bit 14 this camera misses the green square, and the other
    // one, without bit 13, the red. Both look from the same object, so without the masks both
    // would show green.
    camera->LayerMask = ~(1u << 14);
    Camera& other = camera->Object().Add<Camera>();
    other.Viewport = {{0.5f, 0}, {0.5f, 1}};
    other.LayerMask = ~(1u << 13);
    other.ClearColor = Color::Rgb(0x0000ff);
    const Bitmap seen = stage.TakePicture();
    // Each half has the middle of the world at its own middle, x = 50 and x = 150. The corner
    // pixels miss the squares and show that each camera clears its own half.
    EXPECT_EQ(seen.At(50, 50), Red);
    EXPECT_EQ(seen.At(150, 50), Green);
    EXPECT_EQ(seen.At(10, 10), Black);
    EXPECT_EQ(seen.At(190, 10), Blue);
}

TEST_F(StageTest, WhatCamerasSeeCanBeShownOnSprites) {
    // Two squares far away, each in the lower part of what its own camera sees.
    const auto show = [this](Pixel color, float farAway, Vector2 here) {
        // The camera stands at y = 1 and sees from -1 to 3. The square reaches from -2 to 2, so
        // the top quarter of the view stays black.
        AddSquare(color, {farAway, 0}, 4);
        Camera& far = AddObject({farAway, 1}).Add<Camera>();
        far.Object().Transform.Position.Z = -10;
        far.Target = std::make_shared<SeenPicture>(64, 64);
        far.HalfHeight = 2;
        // 64 pixels at 16 per unit make 4 units, as high as the far view, so y = -1 on the sprite
        // shows the far y = 0.
        AddSquare(White, here).Sprite = Sprite({.Picture = far.Target, .PixelsPerUnit = 16});
    };
    show(Red, 100, {-5, 0});
    show(Green, 200, {5, 0});
    EXPECT_EQ(At({-5, -1}), Red);
    // Here the far view is at y = 2.8, above the square's edge at 2. A picture put on upside down
    // would be red.
    EXPECT_EQ(At({-5, 1.8f}), Black);
    EXPECT_EQ(At({5, -1}), Green);
}

TEST_F(StageTest, ScreenPointsAndWorldPointsAnswerEachOther) {
    for (const bool hasPerspective : {false, true}) {
        camera->HasPerspective = hasPerspective;
        camera->Object().Transform.Rotate(30);
        // The 7 is measured from the camera at z = -10 along its view, which gives z = -3 with and
        // without perspective. The way back must return the pixel that went in.
        const Vector3 place = camera->ScreenToWorld({150, 20}, 7);
        EXPECT_NEAR(place.Z, -3, 0.001f);
        const Vector2 point = camera->WorldToScreen(place);
        EXPECT_NEAR(point.X, 150, 0.01f);
        EXPECT_NEAR(point.Y, 20, 0.01f);
    }
}

TEST_F(StageTest, TintBrightensBeforeItIsCutOffAndAdditiveLightAddsUp) {
    SpriteRenderer& gray = AddSquare({100, 100, 100, 255}, {0, 0});
    // Red becomes 100 * 2 = 200, and blue 100 * 4 = 400, cut to 255. If the tint were cut to 1
    // first, red would stay at 100.
    gray.Tint = {2, 1, 4, 1};
    EXPECT_EQ(At({0, 0}), (Pixel{200, 100, 255, 255}));
    gray.Tint = Colors::White;
    SpriteRenderer& light = AddSquare({100, 0, 0, 255}, {0, 0});
    light.Material.IsAdditive = true;
    EXPECT_EQ(At({0, 0}), (Pixel{200, 100, 100, 255}));
}

TEST_F(StageTest, AStencilKeepsSpritesInsideOrOutsideOfAShape) {
    // The mask reaches 2 units from the middle and the red square 4, so 1.5 lies in both and 2.5
    // in the red one alone. The mask has to be drawn first, since the red square tests what it has
    // written. As it writes no colour, black and not white is seen at 1.5 once the test is turned
    // round.
    SpriteRenderer& mask = AddSquare(White, {0, 0}, 4);
    mask.Material.WritesColor = false;
    mask.Material.Stencil = {.Reference = 128, .Writes = true};
    SpriteRenderer& masked = AddSquare(Red, {0, 0}, 8);
    masked.Material.Stencil = {.Test = StencilTest::Equal, .Reference = 128};
    EXPECT_EQ(At({1.5f, 0}), Red);
    EXPECT_EQ(At({2.5f, 0}), Black);
    masked.Material.Stencil.Test = StencilTest::NotEqual;
    EXPECT_EQ(At({1.5f, 0}), Black);
    EXPECT_EQ(At({2.5f, 0}), Red);
}

TEST_F(StageTest, AShadeSparesTheHoleInItAndNothingElse) {
    class Shade final : public Renderer {
    public:
        void Draw(Painter& painter) override {
            // In pixels this is 20 to 180 across and 10 to 90 up, the bounds of isShaded below.
            painter.Fill({}, {{-8, -4}, {16, 8}}, Colors::Black.WithAlpha(0.5f), Material);
        }
    };
    AddSquare(White, {0, 0}, 20);
    // Covers x from 1 to 3 and y from 0 to 2, which are the pixels 110 to 130 and 50 to 70 of
    // isSpared.
    SpriteRenderer& hole = AddSquare(White, {2, 1}, 2);
    hole.Material = {.WritesColor = false, .Stencil = {.Reference = 4, .Writes = true}};
    GameObject& shade = AddObject({});
    shade.Add<Shade>().Material.Stencil = {.Test = StencilTest::NotEqual, .Reference = 4, .ReadMask = 4};
    const Bitmap seen = stage.TakePicture();
    for (int y = 0; y < 100; ++y) {
        for (int x = 0; x < 200; ++x) {
            const bool isShaded = x >= 20 && x < 180 && y >= 10 && y < 90;
            const bool isSpared = x >= 110 && x < 130 && y >= 50 && y < 70;
            // Black at half strength over 255 leaves 127.5; the tolerance takes up the rounding.
            ASSERT_NEAR(seen.At(x, y).R, isShaded && !isSpared ? 128 : 255, 2) << x << ", " << y;
        }
    }

    // Once it has gone, nothing of it shows where something lies askew.
    hole.Object().SetActive(false);
    shade.SetActive(false);
    // White over white must stay 255, so any darkness left from the shade would show. The turned
    // square reaches 14.1 units along the axes while a corner of the screen is at 10 + 5 = 15, so
    // its edges do cross the picture.
    SpriteRenderer& light = AddSquare(White, {0, 0}, 20);
    light.Object().Transform.Rotate(45);
    light.Tint.A = 0.1f;
    const Bitmap after = stage.TakePicture();
    for (int y = 0; y < 100; ++y) {
        for (int x = 0; x < 200; ++x) ASSERT_EQ(after.At(x, y).R, 255) << x << ", " << y;
    }
}

TEST_F(StageTest, EdgesThatLieAskewAreSmoothAndKeepTheirPlaceInTheOrder) {
    AddSquare(Blue, {0, 0}, 6);
    // Turned, it reaches 2.83 units along the axes and stays within the 3 of the blue one. Red and
    // blue can therefore mix only on its edges.
    AddSquare(Red, {0, 0}, 4).Object().Transform.Rotate(45);
    AddSquare(Green, {0, 0}, 1);
    const Bitmap seen = stage.TakePicture();
    int mixed = 0;
    for (int y = 0; y < seen.Height(); ++y) {
        for (int x = 0; x < seen.Width(); ++x) mixed += seen.At(x, y).R > 32 && seen.At(x, y).B > 32 ? 1 : 0;
    }
    // Four edges of 40 pixels at 45 degrees cross about 113 columns in all. Hard edges would give
    // no mixed pixel.
    EXPECT_GT(mixed, 40);
    EXPECT_EQ(At({0, 0}), Green);
    EXPECT_EQ(At({1, 0}), Red);
    EXPECT_EQ(At({2, 2}), Blue);
}

TEST_F(StageTest, APictureThatReachesBeyondTheScreenIsNotSqueezedIntoIt) {
    Bitmap halves(64, 64, Red);
    for (int y = 0; y < 64; ++y) std::fill_n(halves.Row(y), 32, Green);
    // 64 pixels at 4 per unit are 16 units, from -14 to 2, while the screen begins at -10. The
    // colours meet at -6; squeezed into the visible part they would meet at -4, and -5.5 would be
    // green.
    AddSquare(Red, {-6, 0}).Sprite = Sprite({.Picture = std::make_shared<PixelPicture>(halves), .PixelsPerUnit = 4});
    EXPECT_EQ(At({-6.5f, 1}), Green);
    EXPECT_EQ(At({-5.5f, -1}), Red);
}

TEST_F(StageTest, PixelsThatChangeAreSeenChanged) {
    auto picture = std::make_shared<PixelPicture>(Bitmap(4, 4, Red));
    AddSquare(Green, {0, 0}).Sprite = Sprite({.Picture = picture, .PixelsPerUnit = 1});
    EXPECT_EQ(At({1.5f, 1.5f}), Red);
    // The pixel (3, 3) covers 1 to 2 in both directions. It is changed in place and the sprite
    // keeps the same picture, so the change must be noticed without a new one.
    picture->Change().At(3, 3) = Blue;
    EXPECT_EQ(At({1.5f, 1.5f}), Blue);
    EXPECT_EQ(At({-1.5f, -1.5f}), Red);
}

TEST_F(StageTest, ADrawingReachesItsEdgesAtEverySize) {
    const auto strip = DecodePicture(ToBytes(
        R"(<svg xmlns="http://www.w3.org/2000/svg" width="2000" height="26"><path d="M0 0h2000v26H0z" fill="red"/></svg>)"));
    SpriteRenderer& sprite = AddObject({0, 0}).Add<SpriteRenderer>(Sprite(strip));
    for (const float width : {8.0f, 13.3f, 17.0f, 18.7f}) {
        // Eight times the height of the true proportions, which at 8 units of width would be 0.104
        // units, about one pixel. The checks lie 3 pixels inside either end.
        sprite.Size = Vector2(width, width * 26 / 2000 * 8);
        EXPECT_EQ(At({0.3f - width / 2, 0}), Red) << width;
        EXPECT_EQ(At({width / 2 - 0.3f, 0}), Red) << width;
    }
}

TEST_F(StageTest, ASlicedSpriteKeepsTheWidthOfItsBorders) {
    Bitmap frame(60, 60, Red);
    for (int y = 16; y < 44; ++y) {
        for (int x = 16; x < 44; ++x) frame.At(x, y) = Green;
    }
    SpriteRenderer& panel = AddSquare(Blue, {0, 0});
    // Merely stretched to 16 units, the 16 red pixels of 60 would take 4.27 units and cover x =
    // 6.5. Sliced, they keep 16 / 20 = 0.8 and reach from 7.2 to 8.
    panel.Sprite =
        Sprite({.Picture = std::make_shared<PixelPicture>(frame), .Border = {20, 20, 20, 20}, .PixelsPerUnit = 20});
    panel.IsSliced = true;
    panel.Size = {16, 8};
    EXPECT_EQ(At({7.5f, 0}), Red);
    EXPECT_EQ(At({6.5f, 0}), Green) << "the red is 0.8 units wide, however large the panel";
    EXPECT_EQ(At({0, -3.5f}), Red);
    EXPECT_EQ(At({0, -2.5f}), Green);
}

TEST_F(StageTest, ASpriteKnowsWhatItCovers) {
    SpriteRenderer& sprite = AddSquare(Red, {3, 1}, 2);
    EXPECT_EQ(sprite.Bounds(), (Rect{{2, 0}, {2, 2}}));
    // The bounds stay parallel to the axes, so they grow to the diagonal while the middle stays
    // where it was.
    sprite.Object().Transform.Rotate(45);
    EXPECT_NEAR(sprite.Bounds().Size.X, 2 * std::sqrt(2.0f), 0.001f);
    EXPECT_NEAR(sprite.Bounds().Center().Y, 1, 0.001f);
}

TEST_F(StageTest, ALineRunsThroughItsPointsInItsWidth) {
    LineRenderer& line = AddObject({0, 1}).Add<LineRenderer>();
    line.Points = {{-4, 0}, {0, 0}, {0, 3}};
    line.Look.Colors = {Color::Rgb(0xff0000)};
    // The points count from the object at y = 1, so the level part runs along row 60. Its width of
    // one unit covers the rows 55 to 65.
    const Bitmap seen = stage.TakePicture();
    EXPECT_EQ(seen.At(80, 64), Red);
    EXPECT_EQ(seen.At(80, 66), Black);
    // Beyond the ends of both parts, which meet at (100, 60): if each stopped at that point, this
    // pixel would stay black.
    EXPECT_EQ(seen.At(103, 56), Red) << "the corner is full";
    EXPECT_EQ(seen.At(103, 80), Red);
    EXPECT_EQ(seen.At(93, 80), Black);
}

TEST_F(StageTest, ATrailFollowsItsObjectAndFades) {
    GameObject& object = AddObject({-5, 0});
    TrailRenderer& trail = object.Add<TrailRenderer>();
    trail.Time = 1s;
    // Gives the trail a beginning at -5 before the jump to 5, which then draws it through the
    // origin. Half a second later it is still younger than its Time.
    loop.RunFor(100ms);
    object.Transform.Position = {5, 0};
    loop.RunFor(500ms);
    EXPECT_EQ(At({0, 0}), White);
    trail.IsEmitting = false;
    // Longer than the Time of one second, so even the newest part has run out.
    loop.RunFor(1100ms);
    EXPECT_EQ(At({0, 0}), Black);
}

TEST_F(StageTest, ParticlesAreBornOnRequestFlyAndVanish) {
    ParticleSystem& sparkles = AddObject({0, 0}).Add<ParticleSystem>();
    sparkles.Sprite = Sprite({.Picture = std::make_shared<PixelPicture>(Bitmap(4, 4, Green)), .PixelsPerUnit = 2});
    sparkles.PlaysOnStart = false;
    sparkles.Loops = false;
    sparkles.Rate = 0;
    sparkles.Burst = 5;
    // With both limits equal nothing is left to chance: the particles fly straight up at 3 units
    // per second and are at {0, 3} after one second.
    sparkles.Direction = {90, 90};
    sparkles.Speed = {3, 3};
    sparkles.LifeTime = {2, 2};
    sparkles.EndColor = Colors::White;
    // Nothing may begin by itself in this second, as PlaysOnStart is false.
    loop.RunFor(1s);
    EXPECT_FALSE(sparkles.IsPlaying());
    sparkles.Play();
    loop.RunFor(1s);
    EXPECT_EQ(sparkles.Count(), 5u);
    EXPECT_EQ(At({0, 3}), Green);
    EXPECT_EQ(At({0, 0}), Black);
    // Now 2.1 seconds after Play(), past the life of 2, and without a loop or a rate no new ones
    // follow.
    loop.RunFor(1100ms);
    EXPECT_FALSE(sparkles.IsPlaying());
}

TEST_F(StageTest, ADrawingThatWasRenderedAheadIsShownAtAnySize) {
    const auto drawing = Drawing::Parse(ToBytes(
        R"(<svg xmlns="http://www.w3.org/2000/svg" width="100" height="100"><rect width="100" height="50" fill="#f00"/>
           <rect y="50" width="100" height="50" fill="#00f"/></svg>)"));
    drawing->RenderAhead(0.4f);
    SpriteRenderer& sprite = AddObject({0, 0}).Add<SpriteRenderer>(Sprite(drawing));
    for (const float side : {1.0f, 4.0f, 9.0f}) {
        sprite.Size = Vector2(side, side);
        // In an SVG y points down, so its red upper half must appear at positive y. 0.4 of the
        // side lies well within a half; for 9 units that is 3.6.
        EXPECT_EQ(At({0, side * 0.4f}), Red) << side;
        EXPECT_EQ(At({0, -side * 0.4f}), Blue) << side;
    }
}

TEST_F(StageTest, APictureTakesOverWhatAnotherOneOfItsFileHasRendered) {
    const ByteView file = ToBytes(R"(<svg xmlns="http://www.w3.org/2000/svg" width="10" height="10"/>)");
    const auto shown = Drawing::Parse(file);
    const auto rendered = Drawing::Parse(file);
    Painter& painter = screen.GetPainter();
    painter.Prepare(*shown, 1);
    EXPECT_FALSE(painter.Lacks(*shown, 1));
    EXPECT_TRUE(painter.Lacks(*shown, 3));
    rendered->RenderAhead(3);
    shown->TakeRendering(*rendered);
    // No Prepare() for 3 comes in between, so what was taken over must do by itself. It does not
    // serve for 9.
    EXPECT_FALSE(painter.Lacks(*shown, 3));
    EXPECT_TRUE(painter.Lacks(*shown, 9));
}

TEST_F(StageTest, AFirstFrameLacksNoPictureAtAnySize) {
    const auto square = [](const char* colour) {
        constexpr const char* svg = R"(<svg xmlns="http://www.w3.org/2000/svg" width="40" height="40">
                                       <rect width="40" height="40" fill="{}"/></svg>)";
        return Sprite(Drawing::Parse(ToBytes(fmt::format(svg, colour))));
    };
    const Sprite red = square("#f00");
    // The same sprite stands here at 1 and at 4 units, so one drawing is needed in two sizes
    // within a single frame.
    AddObject({-8, 0}).Add<SpriteRenderer>(red).Size = Vector2(1, 1);
    AddObject({-4, 0}).Add<SpriteRenderer>(red).Size = Vector2(4, 4);
    AddObject({2, 0}).Add<SpriteRenderer>(square("#0f0")).Size = Vector2(4, 4);
    AddObject({7, 0}).Add<SpriteRenderer>(square("#00f")).Size = Vector2(4, 4);
    // Only one frame is drawn before reading, so a picture that came a frame late would be
    // missing. The pixels read are the middles of the four sprites.
    stage.DrawFrame();
    const Bitmap seen = screen.GetPainter().Read();
    EXPECT_EQ(std::tuple(seen.At(20, 50), seen.At(60, 50), seen.At(120, 50), seen.At(170, 50)),
              std::tuple(Red, Red, Green, Blue));
}

TEST_F(StageTest, WhatACoverHidesShowsOnceItHasGone) {
    class Curtain final : public Renderer {
    public:
        // Makes Draw() count in pixels: its {200, 100} is the whole screen, not 200 units.
        Curtain() { IsOverScreen = true; }
        void Draw(Painter& painter) override { painter.Fill({}, {{0, 0}, {200, 100}}, Color::Rgb(0x0000ff), Material); }
    };
    AddSquare(Red, {0, 0});
    GameObject& curtain = AddObject({});
    curtain.Add<Curtain>().OrderInLayer = 1;
    stage.Cover = *curtain.Get<Curtain>();
    const auto shown = [&] {
        stage.DrawFrame();
        return screen.GetPainter().Read().At(100, 50);
    };
    EXPECT_EQ(shown(), Blue);
    // The cover must hold in later frames too, not just in the one that first shows it.
    EXPECT_EQ(shown(), Blue);
    curtain.Destroy();
    EXPECT_EQ(shown(), Red);
    // The painter now has to get the red picture again, in the same frame in which the green one
    // is new.
    screen.GetPainter().ForgetPictures();
    AddSquare(Green, {5, 0});
    EXPECT_EQ(shown(), Red);
}

TEST_F(StageTest, ACameraShowsAtLeastWhatItIsAskedFor) {
    const auto expectArea = [&](Rect expected) {
        const Rect seen = camera->SeenArea();
        EXPECT_NEAR(seen.Position.X, expected.Position.X, 0.001f);
        EXPECT_NEAR(seen.Size.X, expected.Size.X, 0.001f);
        EXPECT_NEAR(seen.Size.Y, expected.Size.Y, 0.001f);
    };
    // Asks for 12 units of width. This screen shows 20 at a height of 10 anyway, so nothing grows,
    // and the left edge is 1 - 10 = -9.
    camera->HalfWidth = 6;
    camera->Object().Transform.Position.X = 1;
    expectArea({{-9, -5}, {20, 10}});
    // Upright, a height of 10 would show only 5 across, so the width decides: 12 wide, 24 high,
    // left edge 1 - 6 = -5.
    screen.Resize(100, 200);
    expectArea({{-5, -12}, {12, 24}});
    // A height of 40 shows 20 across, more than the 12 asked for, so the height decides again.
    camera->HalfHeight = 20;
    expectArea({{-9, -20}, {20, 40}});
}

TEST_F(StageTest, AStillPictureFollowsEveryChange) {
    const auto picture = std::make_shared<PixelPicture>(Bitmap(4, 4, Red));
    SpriteRenderer& square = AddObject({0, 0}).Add<SpriteRenderer>(Sprite({.Picture = picture, .PixelsPerUnit = 2}));
    const auto shown = [&] {
        stage.DrawFrame();
        return screen.GetPainter().Read().At(100, 50);
    };
    // Several frames without a change, so that anything kept from one frame for the next is in use
    // before the pixels change.
    for (int frame = 0; frame < 4; ++frame) EXPECT_EQ(shown(), Red);
    const std::uint64_t still = screen.GetPainter().GetFingerprint();
    for (int x = 0; x < 4; ++x) {
        for (int y = 0; y < 4; ++y) picture->Change().At(x, y) = Green;
    }
    for (int frame = 0; frame < 4; ++frame) EXPECT_EQ(shown(), Green);
    // The tint halves only channels that are zero in this green. The move takes the square to x
    // from 4 to 6, away from the pixel that is read.
    square.Tint.R = square.Tint.B = 0.5f;
    square.Object().Transform.Position.X = 5;
    EXPECT_EQ(shown(), Black);
    EXPECT_NE(screen.GetPainter().GetFingerprint(), still);
}

}  // namespace
}  // namespace Engine
