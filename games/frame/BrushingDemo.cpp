#include "games/frame/BrushingDemo.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/core/Loop.h"
#include "engine/graphics/Pictures.h"
#include "engine/graphics/Watched.h"
#include "engine/ui/Image.h"

namespace App {

namespace {

constexpr float Side = 300;   // of the face round the mouth, in whose units the brush moves
constexpr float Brow = 70;    // above that
constexpr float Whole = 440;  // with the hand, which may reach below it
constexpr float Stroke = 50;

// How the brush is held: it lies with its bristles up, and its hand on the right.
struct Hold {
    Vector2 Start;
    float Angle;
    Vector3 Scale{1, 1, 1};
    bool IsMouthOpen;
    Vector2 Way;
};
constexpr std::array<Hold, SideCount> Holds{{
    {{-40, 85}, 0, {1, -1, 1}, true, {1, 0}},
    {{-40, -100}, 0, {1, 1, 1}, true, {1, 0}},
    {{85, -90}, 90, {-1, 1, 1}, false, {0, 1}},
    {{-85, -90}, -90, {1, 1, 1}, false, {0, 1}},
}};

}  // namespace

void BrushingDemo::OnCreated() {
    const Vector2 size = GetBox().GetSize();
    const float scale = std::min(size.X, size.Y) / Whole;
    Box& face = Put<Box>(At(Anchor::Center, {}, {Side, Side}));
    // Seen as in a mirror: whoever is to brush the left side sees a brush on the left.
    face.Object().Transform.Scale = {-scale, scale, scale};
    mouth = &face.Put<Image>(Fill({.Top = -Brow}));
    brush = &face.Put<Image>(At(Anchor::Center, {}, {250, 100}), GetPicture("brushing/brush"));
    mouth->CatchesTouches = brush->CatchesTouches = false;
    PlayAnimation(side == Direction::NONE ? Direction::UP : side);
}

void BrushingDemo::PlayAnimation(Direction wanted) {
    side = wanted;
    if (brush == nullptr) return;
    const Hold& hold = ForSide(Holds, side);
    mouth->Sprite = GetPicture(hold.IsMouthOpen ? "brushing/mouth-open" : "brushing/mouth-closed");
    brush->Object().Transform.SetAngle(hold.Angle);
    brush->Object().Transform.Scale = hold.Scale;
    MoveBrush();
}

void BrushingDemo::OnFrame() {
    if (IsWatched()) MoveBrush();
}

// Once to and fro in a second; several of them move in step.
void BrushingDemo::MoveBrush() {
    const float percent = std::fmod(Seconds(Loop::Current().GameTime()) * 100, 100.0f);
    const Hold& hold = ForSide(Holds, side);
    brush->GetBox().SetPosition(hold.Start + hold.Way * (Stroke - std::abs(percent - Stroke)));
}

}  // namespace App
