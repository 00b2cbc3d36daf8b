/*
 * Builds gallery pages that show sprites, lines, cameras, motion, figures, physics and sound at
 * work. Each Build function gets a box for captions, panels and buttons, and a world object that
 * carries what is demonstrated. The helpers build on each other: AddObject makes a placed child,
 * AddSprite gives it a picture, AddTooth picks the picture and its size. A Build function only
 * sets things up; later movement comes from endless tweens, from physics and from handlers of
 * buttons, the sensor and the slider. Some steps rely on the order or number of the world's
 * children, so objects can't be added or moved around freely.
 */
#include <fmt/format.h>

#include <cmath>

#include "engine/audio/SoundSource.h"
#include "engine/core/Loop.h"
#include "engine/gallery/Pages.h"
#include "engine/gallery/Samples.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/LineRenderer.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/ParticleSystem.h"
#include "engine/graphics/SpriteMask.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/graphics/TrailRenderer.h"
#include "engine/motion/Limb.h"
#include "engine/motion/Tween.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Hinge.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Stack.h"

namespace Engine {

namespace {

// The position counts from the parent. BuildLines relies on that: its comet sits 1.1 units from
// the middle of an object that turns, and so is carried round in a circle.
GameObject& AddObject(GameObject& world, Vector2 position) {
    GameObject& object = world.AddChild();
    object.Transform.Position = position;
    return object;
}

// Gives back the renderer, so that callers can go on setting it up; its Object() leads to the new
// child for tweens, colliders and captions.
SpriteRenderer& AddSprite(GameObject& world, Vector2 position, Sprite sprite, Vector2 size,
                          Color tint = Colors::White) {
    SpriteRenderer& shown = AddObject(world, position).Add<SpriteRenderer>(std::move(sprite));
    shown.Size = size;
    shown.Tint = tint;
    return shown;
}

// 2 by 2.2 units keeps the proportions of the picture's 100 by 110 pixels. Another size has to
// keep them too, as the 3 by 3.3 in BuildFigures does.
SpriteRenderer& AddTooth(GameObject& world, Vector2 position, Color tint = Colors::White) {
    return AddSprite(world, position, Tooth(), {2, 2.2f}, tint);
}

}  // namespace

// Two rows of four samples, with columns 3.2 units apart from -4.8 to 4.8.
void BuildSprites(Box& page, GameObject& world) {
    constexpr float Top = 1.6f;
    constexpr float Low = -2.2f;
    // A tooth reaches 1.1 units down from its middle, so a distance of 1.6 leaves half a unit free
    // above the text.
    const auto caption = [&](SpriteRenderer& sprite, const char* text) {
        PutCaption(page, sprite.Object(), 1.6f, text);
    };
    caption(AddTooth(world, {-4.8f, Top}), "Plain");
    caption(AddTooth(world, {-1.6f, Top}, Palette::Sun), "Tinted");
    SpriteRenderer& turned = AddTooth(world, {1.6f, Top});
    turned.FlipY = true;
    caption(turned, "Flipped");
    // A full turn ends where it began, and the linear curve keeps the speed even, so no jerk is
    // seen between two rounds.
    Tween::Turn(AddTooth(world, {4.8f, Top}).Object(), 360, 5).SetCurve(Curve::Linear).SetLoops(Tween::Forever);
    // The tween took the object and the renderer was not kept, so it is looked up again as the
    // fourth child. This holds only while the world starts empty and exactly three objects are
    // added to it before this tooth.
    caption(*world.Child(3).Get<SpriteRenderer>(), "Turning");

    SpriteRenderer& sliced = AddSprite(world, {-4.8f, Low}, Shapes::Frame(60, 20), {2.4f, 2}, Palette::Ink);
    sliced.IsSliced = true;
    caption(sliced, "Sliced");

    // Shapes that are not seen themselves: what lies below them in the tree stays inside.
    SpriteMask& outer = AddObject(world, {-1.6f, Low}).Add<SpriteMask>(Vector2(1.6f, 1.6f));
    outer.Object().Transform.SetAngle(45);
    AddSprite(outer.Object(), {}, Shapes::Rounded(20), {2.2f, 2.2f}, Palette::Berry);
    // The inner mask is a child of the outer one, so its sprite is cut by both shapes, and it is
    // turned by the same 45 degrees.
    SpriteMask& inner = AddObject(outer.Object(), {}).Add<SpriteMask>(Vector2(0.7f, 3));
    AddSprite(inner.Object(), {}, Shapes::Rounded(20), {2.2f, 2.2f}, Palette::Sun);
    outer.Update();
    PutCaption(page, outer.Object(), 1.6f, "A mask in a mask");

    SpriteMask& hole = AddObject(world, {1.6f, Low}).Add<SpriteMask>(Vector2(1, 1));
    AddSprite(hole.Object(), {}, Shapes::Rounded(20), {2.2f, 2.2f}, Palette::Berry);
    hole.SetInverted(true);
    PutCaption(page, hole.Object(), 1.6f, "Outside of it");

    AddSprite(world, {4.8f, Low}, Shapes::Rounded(20), {2.2f, 2.2f}, Palette::Ink);
    // The circles are 1.2 wide with their middles at 4.4 and 5.2, so they overlap from 4.6 to 5.0.
    // There the light adds up: red e0 + 20 goes over the top and is cut off, green 20 + c0 gives
    // e0, blue 20 + 20 gives 40, which looks yellow.
    for (const auto& [x, color] : {std::pair(-0.4f, Color::Rgb(0xe02020)), std::pair(0.4f, Color::Rgb(0x20c020))}) {
        SpriteRenderer& light = AddSprite(world, {4.8f + x, Low}, Shapes::Circle(), {1.2f, 1.2f}, color);
        light.Material.IsAdditive = true;
        // Runs for the second circle only, so that the pair gets a single caption.
        if (x > 0) caption(light, "Adding light");
    }
}

void BuildLines(Box& page, GameObject& world) {
    LineRenderer& line = AddObject(world, {-4.3f, 1.5f}).Add<LineRenderer>();
    // Both ends count, which gives 41 points from x = -2 to x = 2 in steps of 0.1.
    for (int i = 0; i <= 40; ++i) {
        const float x = static_cast<float>(i) / 10 - 2;
        line.Points.emplace_back(x, std::sin(x * 4) * 0.8f);
    }
    line.Look.StartWidth = 0.1f;
    line.Look.EndWidth = 0.5f;
    line.Look.Colors = {Palette::Leaf, Palette::Plum, Palette::Berry};
    PutCaption(page, line.Object(), 1.7f, "A line");

    MeshRenderer& mesh = AddObject(world, {0.3f, 1.5f}).Add<MeshRenderer>();
    mesh.Mesh.Vertices = {{0, 0}};
    mesh.Mesh.Colors = {Palette::Paper};
    // A star as a fan of triangles round vertex 0. Even corners lie 1.3 from the middle and odd
    // ones 0.8, which makes six spikes; sine for x and cosine for y put the first one at the top.
    // Each vertex needs its colour at the same index, so both lists grow together.
    for (std::uint32_t i = 0; i < 12; ++i) {
        const float angle = 2 * Pi * static_cast<float>(i) / 12;
        mesh.Mesh.Vertices.push_back(Vector3(std::sin(angle), std::cos(angle)) * (i % 2 == 0 ? 1.3f : 0.8f));
        mesh.Mesh.Colors.push_back(i % 2 == 0 ? Palette::Sun : Palette::Berry);
        // Corner i is vertex i + 1, because the middle comes first. The remainder closes the ring:
        // for i = 11 the triangle is 0, 12, 1.
        mesh.Mesh.Triangles.insert(mesh.Mesh.Triangles.end(), {0, i + 1, (i + 1) % 12 + 1});
    }
    PutCaption(page, mesh.Object(), 1.7f, "A mesh");

    // The orbit itself shows nothing. Turning it swings the comet round, and the caption belongs
    // to the orbit so that it stays in place.
    GameObject& orbit = AddObject(world, {4.3f, 1.5f});
    GameObject& comet = AddObject(orbit, {1.1f, 0});
    TrailRenderer& trail = comet.Add<TrailRenderer>();
    trail.Look = {.StartWidth = 0.5f, .EndWidth = 0, .Colors = {Palette::Berry, Palette::Sun}};
    comet.Add<SpriteRenderer>(Shapes::Of(Shapes::Icon::Star)).Tint = Palette::Berry;
    Tween::Turn(orbit, -360, 2).SetCurve(Curve::Linear).SetLoops(Tween::Forever);
    PutCaption(page, orbit, 1.7f, "A trail");

    ParticleSystem& sparkles = AddObject(world, {-2.5f, -3.4f}).Add<ParticleSystem>();
    sparkles.Sprite = Shapes::Of(Shapes::Icon::Heart);
    sparkles.Rate = 14;
    sparkles.Direction = {50, 130};
    sparkles.Speed = {2, 4};
    sparkles.Pull = {0, -2};
    sparkles.LifeTime = {0.8f, 1.4f};
    sparkles.Size = {0.3f, 0.6f};
    sparkles.StartColor = Palette::Berry;
    PutCaption(page, sparkles.Object(), 0.7f, "Particles");

    ParticleSystem& burst = AddObject(world, {2.5f, -2.4f}).Add<ParticleSystem>();
    burst.Sprite = Shapes::Of(Shapes::Icon::Star);
    // Nothing comes out by itself: it does not play on start, and with a rate of 0 there is only
    // the burst of 40, once for each Play from the button below.
    burst.PlaysOnStart = burst.Loops = false;
    burst.Rate = 0;
    burst.Burst = 40;
    burst.Speed = {3, 6};
    burst.Size = {0.2f, 0.5f};
    burst.Spin = {-300, 300};
    burst.StartColor = Palette::Sun;
    Button& button = PutButton(page, At(Anchor::BottomRight, {-20, 30}, {300, 110}), "Hurray!", Palette::Sun);
    button.Clicked.Add(&burst, &ParticleSystem::Play);
}

void BuildCameras(Box& page, GameObject& world) {
    // A row of cards far below, where the main camera does not look.
    GameObject& street = AddObject(world, {0, -1000});
    // Six pairs, the farthest first, at z = 9, 6.6, 4.2, 1.8, -0.6 and -3. The cameras stand at z
    // = -6, so the pairs are 15 to 3 units away from them.
    for (int i = 0; i < 6; ++i) {
        const auto away = static_cast<float>(i);
        for (const float side : {-1.0f, 1.0f}) {
            GameObject& card = AddTooth(street, {side * 1.6f, 0}).Object();
            // AddTooth takes a flat position only, so the depth is set afterwards.
            card.Transform.Position.Z = 9 - 2.4f * away;
        }
    }
    const Halves halves = PutHalves(page);
    // Makes a camera that draws into a picture and a panel that shows the same picture. Camera and
    // sprite both get the shared pointer, which is what links them. The camera is given back so
    // that each half can choose its own projection.
    const auto show = [&](Box& half, const char* text, Color color) -> Camera& {
        GameObject& eye = AddObject(street, {0, 0});
        eye.Transform.Position = {0, 0.4f, -6};
        Camera& camera = eye.Add<Camera>();
        auto picture = std::make_shared<SeenPicture>(720, 600);
        camera.Target = picture;
        camera.ClearColor = color;
        Image& panel = PutPanel(half, Fill(12));
        panel.Put<Label>(Along(Anchor::Bottom, 70, 20), text, Texts::Centered);
        Image& seen = panel.Put<Image>(Fill({.Left = 40, .Bottom = 110, .Right = 40, .Top = 40}), Sprite(picture));
        // The picture is always 720 by 600, while the panel's shape depends on how the page was
        // cut.
        seen.KeepsAspect = true;
        return camera;
    };
    Camera& deep = show(halves.First, "With perspective", Palette::Plum);
    deep.HasPerspective = true;
    // Moving sideways shows the depth: near cards shift more than far ones.
    Tween::MoveX(deep.Object(), 1.5f, 3).SetLoops(Tween::Forever, LoopKind::BackAndForth);
    // The picture is 1.2 times as wide as high, so 2.4 units up and down become 2.88 to each side.
    // The cards end at 1.6 + 1 = 2.6 and fit. Without perspective all pairs land on the same spot,
    // whatever their z.
    show(halves.Second, "Without", Palette::Sun).HalfHeight = 2.4f;
}

void BuildMotion(Box& page, GameObject& world) {
    constexpr std::pair<Curve, const char*> Curves[] = {
        {Curve::Linear, "Evenly"}, {Curve::OutQuadratic, "Arriving gently"}, {Curve::InCubic, "Starting gently"}};
    float y = 2.6f;
    for (const auto& [curve, name] : Curves) {
        GameObject& ball = AddSprite(world, {-5.5f, y}, Shapes::Circle(), {0.8f, 0.8f}, Palette::Leaf).Object();
        // All balls cover the same way, from -5.5 to 0.5, in the same two seconds, so only the
        // curve makes them differ.
        Tween::MoveX(ball, 0.5f, 2).SetCurve(curve).SetLoops(Tween::Forever, LoopKind::BackAndForth);
        // The name hangs on an object of its own, since a caption follows its object and would run
        // along with the ball. Starting 0.25 higher makes up for the caption's distance, which
        // brings the text to the ball's height.
        GameObject& sign = AddObject(world, {3.6f, y + 0.25f});
        PutCaption(page, sign, 0.25f, name);
        y -= 1.2f;
    }
    // Here too the caption gets a still object at the tooth's place, because the tooth itself is
    // about to move or grow.
    const auto dance = [&](float x, const char* name) -> GameObject& {
        GameObject& tooth = AddTooth(world, {x, -2.4f}).Object();
        PutCaption(page, AddObject(world, {x, -2.4f}), 1.8f, name);
        return tooth;
    };
    Tween::Scale(dance(-4.5f, "Breathing"), 1.2f, 0.8f).SetLoops(Tween::Forever, LoopKind::BackAndForth);
    GameObject& shaken = dance(-1.5f, "Shaking");
    Tween::Sequence(shaken).Append(Tween::ShakePosition(shaken, 0.4f, 1)).AppendPause(0.5f).SetLoops(Tween::Forever);
    GameObject& colored = dance(1.5f, "Changing colour");
    Tween::Tint(*colored.Get<SpriteRenderer>(), Palette::Berry, 1).SetLoops(Tween::Forever, LoopKind::BackAndForth);
    GameObject& jumping = dance(4.5f, "Jumping");
    // Up in 0.3 seconds, down in 0.3 and a rest of 0.4 make a round of one second. The way down
    // has to end at -2.4, the height at which dance placed the tooth, or the next round would
    // start with a jump.
    Tween::Sequence(jumping)
        .Append(Tween::MoveY(jumping, -1.4f, 0.3f))
        .Append(Tween::MoveY(jumping, -2.4f, 0.3f).SetCurve(Curve::InCubic))
        .AppendPause(0.4f)
        .SetLoops(Tween::Forever);
}

void BuildFigures(Box& page, GameObject& world) {
    GameObject& dancer = AddObject(world, {0, -0.6f});
    // Reaches from the body to its end, which swings to another place and back.
    const auto addLimb = [&](Vector2 from, Vector2 to, Vector2 raised) {
        // The end is a child of the dancer like the limb, so both places are measured from the
        // dancer. The tween moves the end alone, and the limb follows it through its End.
        GameObject& end = AddObject(dancer, to);
        Limb& limb = AddObject(dancer, from).Add<Limb>();
        limb.End = end;
        // A little longer than the first distance, so that the limb starts slightly bent. The
        // first arm spans 1.72 units and gets a length of 1.81.
        limb.Length = (to - from).Length() * 1.05f;
        limb.StartWidth = limb.EndWidth = 0.42f;
        // Limbs on the right bend the other way from those on the left, which keeps the figure
        // symmetrical.
        limb.BendsLeft = from.X > 0;
        limb.Tint = Palette::Paper;
        limb.Outline = 0.07f;
        limb.OutlineColor = Palette::Ink;
        Tween::Move(end, raised, 0.6f).SetLoops(Tween::Forever, LoopKind::BackAndForth);
    };
    addLimb({-1, 0.4f}, {-2.4f, -0.6f}, {-2.4f, 1.8f});
    addLimb({1, 0.4f}, {2.4f, 1.8f}, {2.4f, -0.6f});
    addLimb({-0.5f, -1}, {-0.7f, -2.8f}, {-1.2f, -2.3f});
    // Both places are the same, so this foot stands still while the other one steps.
    addLimb({0.5f, -1}, {0.7f, -2.8f}, {0.7f, -2.8f});
    AddSprite(dancer, {0, 0.4f}, Tooth(), {3, 3.3f});
    PutCaption(page, dancer, 3.6f, "Arms and legs follow hands and feet");
}

namespace {

void AddBall(GameObject& world, Vector2 position) {
    constexpr Color Colors[] = {Palette::Leaf, Palette::Sun, Palette::Berry, Palette::Plum};
    // Has to be read before the ball is added. BuildPhysics puts the ground, the car's frame and
    // two wheels into the world first, so with an empty world at the start the first ball finds 4
    // children and takes colour 0, the next one colour 1.
    const Color color = Colors[world.ChildCount() % std::size(Colors)];
    GameObject& ball = AddSprite(world, position, Shapes::Circle(), {0.8f, 0.8f}, color).Object();
    ball.Add<Collider>(CircleShape{0.4f}).Bounciness = 0.5f;
    ball.Add<Body>();
}

// A car of one body and two wheels; gives back the body.
Body& AddCar(GameObject& world, Vector2 position) {
    GameObject& frame = AddSprite(world, position, Shapes::Rounded(20), {2.4f, 0.7f}, Palette::Berry).Object();
    frame.Get<SpriteRenderer>()->IsSliced = true;
    frame.Add<Collider>(BoxShape{{2.4f, 0.7f}});
    Body& body = frame.Add<Body>();
    // The wheels are children of the world and not of the frame, as each has a body that moves on
    // its own; only the hinge holds them to the car. Their places are therefore worked out from
    // the car's: at (-3.5, -1) they are at (-4.3, -1.45) and (-2.7, -1.45).
    for (const float side : {-0.8f, 0.8f}) {
        GameObject& wheel = AddSprite(world, position + Vector2(side, -0.45f), Shapes::Of(Shapes::Icon::Star),
                                      {0.9f, 0.9f}, Palette::Ink)
                                .Object();
        wheel.Add<Collider>(CircleShape{0.42f}).Friction = 1;
        wheel.Add<Body>();
        wheel.Add<Hinge>(body);
    }
    return body;
}

}  // namespace

void BuildPhysics(Box& page, GameObject& world) {
    std::vector<Vector2> hills;
    LineRenderer& ground = AddObject(world, {0, -3.4f}).Add<LineRenderer>();
    // 63 points from x = -6.2 to 6.2. The cosine makes gentle hills, and the ninth power makes
    // walls: it adds about 0.004 at x = 3, 1 at 5.5 and almost 3 at the ends, which keeps car and
    // balls on the page.
    for (int i = -31; i <= 31; ++i) {
        const float x = static_cast<float>(i) / 5;
        hills.emplace_back(x, std::cos(x * 0.9f) * 0.35f + std::pow(std::abs(x) / 5.5f, 9.0f));
        // The line is 0.2 wide, so drawing it 0.1 lower puts its upper side on the edge that
        // things roll on.
        ground.Points.emplace_back(hills.back() - Vector2(0, 0.1f));
    }
    ground.Look.StartWidth = ground.Look.EndWidth = 0.2f;
    ground.Look.Colors = {Palette::Ink};
    // On the same object as the line, so that both share its offset of -3.4.
    ground.Object().Add<Collider>(EdgeShape{hills});

    Body& car = AddCar(world, {-3.5f, -1});
    for (int i = 0; i < 5; ++i) AddBall(world, {-1 + static_cast<float>(i), 1 + static_cast<float>(i % 2)});

    // It only notices what flies through it.
    SpriteRenderer& gate = AddSprite(world, {3.5f, 0.2f}, Shapes::Frame(40, 12), {2, 2}, Palette::Ink);
    gate.IsSliced = true;
    Collider& sensor = gate.Object().Add<Collider>(BoxShape{{2, 2}}, true);
    // The colour jumps to berry at once and takes a second to fade back. The handler does not look
    // at what came in, so the car would set it off as well.
    sensor.Entered.Add(&gate, [&gate](Collider& /*ball*/) {
        gate.Tint = Palette::Berry;
        Tween::Tint(gate, Palette::Ink, 1);
    });

    PutButton(page, At(Anchor::TopLeft, {20, 0}, {300, 110}), "Drop a ball").Clicked.Add(&world, [&world] {
        AddBall(world, {Loop::Current().GetRandom().Range(-4.0f, 4.0f), 3});
    });
    PutButton(page, At(Anchor::TopRight, {-20, 0}, {300, 110}), "Push the car", Palette::Berry)
        .Clicked.Add(&car, [&car] { car.AddImpulse({6, 2}); });
}

namespace {

// A soft note that dies away.
std::shared_ptr<const SoundClip> Note(float frequency) {
    // As many samples as the rate, thus exactly one second in one channel.
    constexpr int Rate = 22050;
    std::vector<std::int16_t> samples(Rate);
    for (std::size_t i = 0; i < samples.size(); ++i) {
        const float time = static_cast<float>(i) / Rate;
        // The tone with a weaker one an octave above it. Together they stay within 1.3, so a
        // sample is at most 11700 and fits into 16 bits.
        const float wave = std::sin(2 * Pi * frequency * time) + 0.3f * std::sin(4 * Pi * frequency * time);
        // After one second the factor is down to about 0.018, so the clip ends almost silent and
        // without a click.
        samples[i] = static_cast<std::int16_t>(9000 * wave * std::exp(-4 * time));
    }
    return std::make_shared<SoundClip>(std::move(samples), 1, Rate);
}

}  // namespace

void BuildSound(Box& page, GameObject& world) {
    SoundSource& source = world.Add<SoundSource>();
    Image& panel = PutPanel(page, At(Anchor::Center, {}, {780, 900}));
    constexpr std::pair<const char*, float> Notes[] = {{"C", 262}, {"D", 294}, {"E", 330}, {"F", 349},
                                                       {"G", 392}, {"A", 440}, {"H", 494}, {"C'", 523}};
    constexpr Color Colors[] = {Palette::Leaf, Palette::Sun, Palette::Berry, Palette::Plum};
    Box& keys = panel.Put<Box>(Along(Anchor::Top, 620, 40));
    keys.Object().Add<Stack>(Stack::Way::Rows, 14.0f);
    for (std::size_t i = 0; i < std::size(Notes); ++i) {
        const auto& [name, frequency] = Notes[i];
        // The note is computed once, while the page is built, and kept in the handler; a press
        // only plays it. All keys share one source, which is why one slider sets the volume for
        // all of them.
        PutButton(keys, At(Anchor::Center, {}, {160, 290}), name, Colors[i % 4])
            .Pressed.Add(&source, [&source, note = Note(frequency)] { source.PlayOnce(note); });
    }
    panel.Put<Label>(At(Anchor::BottomLeft, {60, 70}, {200, 100}), "Volume", Texts::Body);
    Slider& volume =
        PutSlider(panel, {.AnchorMin = {0, 0}, .AnchorMax = {1, 0}, .Position = {90, 120}, .Size = {-320, 80}}, {}, 1);
    volume.Changed.Add(&source, [&source](float value) { source.Volume = value; });
}

}  // namespace Engine
