/*
 * Keeps a fixed set of stars sinking through the widget's box. OnStart spreads them over the whole
 * height, OnFrame moves and turns them, and whichever has sunk out below is given new values by
 * Begin and starts again at the top. No star is made or removed after the start.
 */
#include "games/shooter/FallingShapes.h"

#include "engine/core/Loop.h"
#include "engine/graphics/Watched.h"
#include "engine/ui/Look.h"
#include "engine/ui/Mask.h"

namespace App {

using namespace Engine;

namespace {

constexpr int Count = 33;
constexpr float Size = 26;

}  // namespace

void FallingShapes::OnStart() {
    Object().Add<Mask>();
    Random& random = Loop::Current().GetRandom();
    // From the middle, so a tenth of the height beyond each edge: in a box 1000 high the stars
    // turn back at 600, with the edge at 500.
    const float half = GetBox().GetSize().Y * 0.6f;
    for (int i = 0; i < Count; ++i) {
        Image& picture = Put<Image>(At(Anchor::Center, {}, {Size, Size}), Shapes::Of(Shapes::Icon::Star));
        // They are only decoration and must not take touches from what lies around them.
        picture.CatchesTouches = false;
        Begin(shapes.emplace_back(&picture, 0.0f, 0.0f), random.Range(-half, half));
    }
}

// Sets everything but the picture itself, so a star that is used again looks like a new one.
void FallingShapes::Begin(Shape& shape, float height) const {
    Random& random = Loop::Current().GetRandom();
    const float half = GetBox().GetSize().X / 2;
    shape.Picture->GetBox().SetPosition({random.Range(-half, half), height});
    shape.Picture->Object().Transform.SetScale(random.Range(1.0f, 2.0f));
    shape.Picture->Object().Transform.SetAngle(random.Range(0.0f, 359.0f));
    shape.Picture->Tint = {random.Range(0.6f, 0.9f), random.Range(0.6f, 0.9f), random.Range(0.9f, 1.0f), 0.7f};
    shape.Speed = random.Range(10.0f, 99.0f);
    shape.Spin = random.Range(10.0f, 29.0f) * (random.Chance(0.5f) ? -1.0f : 1.0f);
}

void FallingShapes::OnFrame() {
    // While nobody watches, the stars stand still and go on later from the same place.
    if (!IsWatched()) return;
    const float half = GetBox().GetSize().Y * 0.6f;
    for (Shape& shape : shapes) {
        Box& box = shape.Picture->GetBox();
        const Vector2 place = box.GetPosition() - Vector2(0, shape.Speed * FrameSeconds());
        shape.Picture->Object().Transform.Rotate(shape.Spin * FrameSeconds());
        if (place.Y < -half) {
            Begin(shape, half);
        } else {
            box.SetPosition(place);
        }
    }
}

}  // namespace App
