/*
 * Moves a content box under a mask, with the box's position as the one record of the offset. A
 * finger, a glide after letting go and a timed scroll by the program all end in Move, which raises
 * Scrolled on a real change. Holding the view or calling SetOffset stops both kinds of motion, so
 * they don't pull against each other. While nobody holds it, OnFrame first finishes a timed
 * scroll, then glides or pulls the content back inside.
 */
#include "engine/ui/ScrollView.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Mask.h"

namespace Engine {

Box& ScrollView::Content() {
    if (content == nullptr) {
        if (Object().Get<Mask>() == nullptr) Object().Add<Mask>();
        // With the pivot at the upper left, the box's position is the offset itself, but for the
        // sign of x.
        content = &Put<Box>({.AnchorMin = {0, 0}, .AnchorMax = {1, 1}, .Pivot = Anchor::TopLeft});
    }
    return *content;
}

void ScrollView::SetContentSize(Vector2 size) {
    contentSize = size;
    FitContent();
}

// Stretched with the view along the axis that has nothing to scroll.
void ScrollView::FitContent() {
    // For a view of 600 by 800 and a content of 0 by 2400, x stays stretched with an added size of
    // 0, while y hangs from the top edge with a height of 2400.
    fittedTo = GetBox().GetSize();
    const bool isWide = contentSize.X > fittedTo.X;
    const bool isHigh = contentSize.Y > fittedTo.Y;
    Place place = Content().GetPlace();
    place.AnchorMin = {0, isHigh ? 1.0f : 0.0f};
    place.AnchorMax = {isWide ? 0.0f : 1.0f, 1};
    place.Size = {isWide ? contentSize.X : 0, isHigh ? contentSize.Y : 0};
    Content().SetPlace(place);
    // The old offset may lie beyond the new end, so it is clamped again; this also stops any
    // motion.
    SetOffset(GetOffset());
}

Vector2 ScrollView::GetOffset() {
    const Vector2 position = Content().GetPosition();
    return {-position.X, position.Y};
}

Vector2 ScrollView::LargestOffset() {
    const Vector2 spare = Content().GetSize() - GetBox().GetSize();
    return {std::max(spare.X, 0.0f), std::max(spare.Y, 0.0f)};
}

Vector2 ScrollView::Inside(Vector2 offset) {
    const Vector2 largest = LargestOffset();
    return {std::clamp(offset.X, 0.0f, largest.X), std::clamp(offset.Y, 0.0f, largest.Y)};
}

void ScrollView::SetOffset(Vector2 offset) {
    velocity = {};
    scrollSeconds = 0;
    Move(Inside(offset));
}

void ScrollView::Move(Vector2 offset) {
    if (offset == GetOffset()) return;
    Content().SetPosition({-offset.X, offset.Y});
    Scrolled.Raise();
}

void ScrollView::ScrollTo(Vector2 offset, float seconds) {
    // Starts from a resting place inside the content, even if a finger had pulled it beyond the
    // end.
    SetOffset(GetOffset());
    if (seconds <= 0) return SetOffset(offset);
    scrollTarget = Inside(offset);
    scrollSeconds = seconds;
}

void ScrollView::ScrollTo(const Box& item, float seconds, float margin) {
    const Rect area = item.AreaIn(Content());
    const Vector2 view = GetBox().GetSize();
    Vector2 offset = GetOffset();
    // The start is checked last and so wins when the item is larger than the view. In a view of
    // 800 at offset 0, an item from 900 to 1000 with a margin of 20 gives 1020 - 800 = 220.
    const auto reach = [&](float from, float to, float& start, float length) {
        if (to + margin > start + length) start = to + margin - length;
        if (from - margin < start) start = from - margin;
    };
    reach(area.Position.X, area.End().X, offset.X, view.X);
    // Areas count y upwards and offsets count it downwards, so both ends are negated and change
    // places.
    reach(-area.End().Y, -area.Position.Y, offset.Y, view.Y);
    ScrollTo(offset, seconds);
}

void ScrollView::Turn(float notchesUp) {
    constexpr float Notch = 200;
    // Counts from the target of a running scroll, so two quick notches go 400 and not less.
    const Vector2 from = scrollSeconds > 0 ? scrollTarget : GetOffset();
    const float way = -notchesUp * Notch;
    ScrollTo(from + (LargestOffset().Y > 0 ? Vector2(0, way) : Vector2(way, 0)), 0.15f);
}

void ScrollView::OnCreated() {
    Content();
    Pressed.Add(this, &ScrollView::Hold);
    DragBegan.Add(this, &ScrollView::Hold);
    Dragged.Add(this, &ScrollView::Drag);
    DragEnded.Add(this, &ScrollView::LetGo);
    Released.Add(this, &ScrollView::LetGo);
}

void ScrollView::OnDisabled() {
    isHeld = false;
    velocity = {};
}

void ScrollView::Hold() {
    isHeld = true;
    velocity = {};
    scrollSeconds = 0;
}

void ScrollView::Drag(const Finger& finger) {
    if (!isHeld) return;
    const Vector2 moved = WayOf(finger);
    const Vector2 largest = LargestOffset();
    const Vector2 offset = GetOffset();
    const Vector2 inside = Inside(offset);
    // Beyond its end the content follows reluctantly.
    const auto follow = [](float movement, float room, float beyond) {
        // An axis with nothing to scroll stays put; beyond an end, 10 of the finger become 4.
        return room <= 0 ? 0 : beyond != 0 ? movement * 0.4f : movement;
    };
    const Vector2 change{follow(-moved.X, largest.X, offset.X - inside.X),
                         follow(moved.Y, largest.Y, offset.Y - inside.Y)};
    Move(offset + change);
    const float seconds = FrameSeconds();
    // A running mean, in which the newest frame weighs 0.6, so one uneven frame doesn't decide the
    // glide.
    if (seconds > 0) velocity = velocity * 0.4f + change * (0.6f / seconds);
}

void ScrollView::OnLateFrame() {
    // Content that was given no size is stretched by its anchors and needs no new fit.
    if (contentSize != Vector2() && GetBox().GetSize() != fittedTo) FitContent();
}

void ScrollView::OnFrame() {
    const float seconds = FrameSeconds();
    if (isHeld || seconds <= 0) return;
    if (scrollSeconds > 0) {
        // A share of the way that is left, which comes to an even speed: with 0.3 seconds and
        // frames of 0.1 it takes a third, then half of the rest, then all of it.
        const float share = std::min(seconds / scrollSeconds, 1.0f);
        scrollSeconds -= seconds;
        return Move(GetOffset() + (scrollTarget - GetOffset()) * share);
    }
    const Vector2 offset = GetOffset();
    const Vector2 inside = Inside(offset);
    if (velocity == Vector2() && offset == inside) return;

    constexpr float SlowestSpeed = 10;
    const auto glide = [&](float from, float end, float& speed) {
        // An axis beyond its end loses its speed and closes in on the end, while the other may go
        // on gliding. The last half unit is skipped, as the curve alone would not arrive.
        if (from != end) {  // pulled back
            speed = 0;
            const float next = end + (from - end) * std::exp(-12 * seconds);
            return std::abs(next - end) < 0.5f ? end : next;
        }
        speed *= std::exp(-3 * seconds);
        // Without this the speed would fade for a long time and IsMoving would stay true.
        if (std::abs(speed) < SlowestSpeed) speed = 0;
        return from + speed * seconds;
    };
    Move({glide(offset.X, inside.X, velocity.X), glide(offset.Y, inside.Y, velocity.Y)});
}

}  // namespace Engine
