/*
 * Lays the active child boxes one after another, in a line or in rows, and can then take on the
 * length they need. Inner stacks go first, because their sizes are read here. The sizes of the
 * children are kept; only their anchors and positions along the axis change.
 */
#include "engine/ui/Stack.h"

#include <algorithm>
#include <vector>

namespace Engine {

namespace {

std::vector<Box*> ShownChildren(const GameObject& object) {
    std::vector<Box*> shown;
    for (std::size_t i = 0; i < object.ChildCount(); ++i) {
        const GameObject& child = object.Child(i);
        Box* box = child.IsActiveItself() ? child.Get<Box>() : nullptr;
        if (box != nullptr) shown.push_back(box);
    }
    return shown;
}

// Puts the upper or left end of a box that far from the parent's.
void PutAlong(Box& box, float offset, float Vector2::* axis) {
    const bool isDown = axis == &Vector2::Y;
    // Read before the anchors are joined, since a stretched box would lose its length with them.
    const float length = box.GetSize().*axis;
    Place place = box.GetPlace();
    place.AnchorMin.*axis = place.AnchorMax.*axis = isDown ? 1 : 0;
    place.Size.*axis = length;
    // With offset 30, length 100 and a pivot in the middle, x becomes 80 and y becomes -80.
    place.Position.*axis = isDown ? -offset - length * (1 - place.Pivot.Y) : offset + length * place.Pivot.X;
    if (place != box.GetPlace()) box.SetPlace(place);
}

}  // namespace

// From the inside out, as one may be as long as others that lie in it.
void Stack::Arrange() {
    for (std::size_t i = 0; i < Object().ChildCount(); ++i) {
        if (Stack* inner = Object().Child(i).Get<Stack>()) inner->Arrange();
    }
    const float length = way == Way::Rows ? ArrangeRows() : ArrangeLine(way == Way::Down);
    if (!FitsContent) return;
    const Vector2 size = GetBox().GetSize();
    const Vector2 wanted = way == Way::Right ? Vector2(length, size.Y) : Vector2(size.X, length);
    if (wanted != size) GetBox().SetSize(wanted);
}

float Stack::ArrangeLine(bool isDown) {
    float Vector2::* const axis = isDown ? &Vector2::Y : &Vector2::X;
    float offset = Margin;
    for (Box* box : ShownChildren(Object())) {
        PutAlong(*box, offset, axis);
        offset += box->GetSize().*axis + Spacing;
    }
    // Takes back the spacing after the last box: two of 50 with spacing 10 and margin 20 need 150.
    // Without boxes the two margins remain.
    return std::max(offset - Spacing, Margin) + Margin;
}

float Stack::ArrangeRows() {
    const std::vector<Box*> boxes = ShownChildren(Object());
    const float room = GetBox().GetSize().X - 2 * Margin;
    float top = Margin;
    for (std::size_t first = 0; first < boxes.size();) {
        // The first box is taken even if it is too wide, so each row moves on by at least one.
        float width = boxes[first]->GetSize().X;
        std::size_t end = first + 1;
        // The 0.01 keeps rounding from breaking a row that fits exactly.
        while (end < boxes.size() && width + Spacing + boxes[end]->GetSize().X <= room + 0.01f) {
            width += Spacing + boxes[end++]->GetSize().X;
        }
        // Centres the row: 200 in a room of 300 starts 50 after the margin, and a row that is too
        // wide starts at the margin.
        float left = Margin + std::max(0.0f, room - width) / 2;
        float height = 0;
        for (; first < end; ++first) {
            PutAlong(*boxes[first], left, &Vector2::X);
            PutAlong(*boxes[first], top, &Vector2::Y);
            left += boxes[first]->GetSize().X + Spacing;
            height = std::max(height, boxes[first]->GetSize().Y);
        }
        top += height + Spacing;
    }
    return std::max(top - Spacing, Margin) + Margin;
}

}  // namespace Engine
