/*
 * Computes a box's size and position from its Place and its parent's area, and writes the position
 * into the object's Transform. This happens on demand: getters and conversions call Follow first,
 * which asks the parent's box for its area and so works its way up to the canvas. Setters follow
 * twice, before the change to take in what others have moved, and after it to lay the box out
 * anew.
 */
#include "engine/ui/Box.h"

#include <algorithm>

#include "engine/motion/Tween.h"

namespace Engine {

namespace {

// The smallest upright rectangle around an area that was moved, turned and scaled.
Rect Around(const Rect& area, const Matrix& toOther) {
    // Starting from a real corner needs no artificial limits. The other three must be looked at
    // too, since after a turn any of them may be the outermost.
    const Vector2 first = (toOther * area.Position).Flat();
    Vector2 low = first;
    Vector2 high = first;
    for (const Vector2 corner :
         {area.End(), Vector2(area.Position.X, area.End().Y), Vector2(area.End().X, area.Position.Y)}) {
        const Vector2 point = (toOther * corner).Flat();
        low = {std::min(low.X, point.X), std::min(low.Y, point.Y)};
        high = {std::max(high.X, point.X), std::max(high.Y, point.Y)};
    }
    return {low, high - low};
}

}  // namespace

Vector2 Box::GetPosition() const {
    Follow();
    return place.Position;
}

void Box::SetPosition(Vector2 position) {
    // Without this, a move of the object made since the last call would be added on top of the new
    // position.
    Follow();
    place.Position = position;
    Follow();
}

Vector2 Box::GetSize() const {
    Follow();
    return size;
}

void Box::SetSize(Vector2 wanted) {
    Follow();
    // Only the part beyond the anchors' stretch is stored, so the difference is added. In a parent
    // 200 wide, a box stretched to 180 has -20 here; asking for 100 makes it -100.
    place.Size += wanted - size;
    Follow();
}

Tween& Box::MoveTo(Vector2 position, float seconds) {
    return Tween::Value(
        *this, [this] { return GetPosition(); }, [this](Vector2 now) { SetPosition(now); }, position, seconds);
}

void Box::SetAnchors(Vector2 lowerLeft, Vector2 upperRight) {
    Follow();
    place.AnchorMin = lowerLeft;
    place.AnchorMax = upperRight;
    Follow();
}

void Box::SetPivot(Vector2 pivot) {
    Follow();
    place.Pivot = pivot;
    Follow();
}

void Box::SetPlace(const Place& at) {
    Follow();
    place = at;
    Follow();
}

const Place& Box::GetPlace() const {
    Follow();
    return place;
}

Rect Box::Area() const {
    Follow();
    // With the pivot in the middle, a box of 20 x 30 starts at (-10, -15).
    return {-(size * place.Pivot), size};
}

Rect Box::AreaIn(const Box& other) const {
    const Rect area = Area();
    // Goes through world coordinates, which for boxes are pixels of the screen, and back by the
    // inverse of the other box.
    return Around(area, other.Object().ToWorld().AffineInverse() * Object().ToWorld());
}

Vector2 Box::ToScreen(Vector2 point) const {
    Follow();
    return (Object().ToWorld() * point).Flat();
}

Rect Box::ToScreen(const Rect& area) const {
    Follow();
    return Around(area, Object().ToWorld());
}

Vector2 Box::FromScreen(Vector2 pixel) const {
    Follow();
    return (Object().ToWorld().AffineInverse() * pixel).Flat();
}

void Box::Follow() const {
    if (isCanvas) return;
    const GameObject* parent = Object().Parent();
    const Box* above = parent != nullptr ? parent->Get<Box>() : nullptr;
    Follow(above != nullptr ? above->Area() : Rect());
}

void Box::Follow(const Rect& parentArea) const {
    if (isCanvas) return;
    const Vector2 span = place.AnchorMax - place.AnchorMin;
    size = parentArea.Size * span + place.Size;

    Vector3& now = Object().Transform.Position;
    // A difference from where the box was last laid is somebody else's move. It goes into the
    // place, or the next lines would undo it.
    if (now.Flat() != laid) place.Position += now.Flat() - laid;
    // In a parent area from (0, 0) to (200, 100), with both anchors at (1, 1) and position (-10,
    // -5), the pivot comes to (190, 95).
    laid = parentArea.Position + parentArea.Size * (place.AnchorMin + span * place.Pivot) + place.Position;
    // The depth is not the layout's to decide and stays.
    now = {laid, now.Z};
}

}  // namespace Engine
