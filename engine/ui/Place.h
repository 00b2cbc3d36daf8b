#pragma once

#include "engine/core/Geometry.h"

namespace Engine {

// Points of a rectangle, as shares of its size.
namespace Anchor {
inline constexpr Vector2 TopLeft{0, 1};
inline constexpr Vector2 Top{0.5f, 1};
inline constexpr Vector2 TopRight{1, 1};
inline constexpr Vector2 Left{0, 0.5f};
inline constexpr Vector2 Center{0.5f, 0.5f};
inline constexpr Vector2 Right{1, 0.5f};
inline constexpr Vector2 BottomLeft{0, 0};
inline constexpr Vector2 Bottom{0.5f, 0};
inline constexpr Vector2 BottomRight{1, 0};
}  // namespace Anchor

// Where a box lies in its parent, and how it follows when the parent changes its size.
//
// The lower left corner holds on to one anchor and the upper right one to the other: with both
// in one point the box keeps its size, else it is stretched. The functions below say the usual
// cases in a word.
struct Place {
    Vector2 AnchorMin = Anchor::Center;
    Vector2 AnchorMax = Anchor::Center;
    Vector2 Pivot = Anchor::Center;  // the point of the box that is moved, and around which it turns
    Vector2 Position;                // of the pivot, from the same point between the anchors
    Vector2 Size;                    // added to the distance between the anchors

    constexpr bool operator==(const Place&) const = default;
};

// A box of that size, at a distance from the same point of its parent.
constexpr Place At(Vector2 anchor, Vector2 position, Vector2 size) {
    return {anchor, anchor, anchor, position, size};
}

// A share of the parent, less a margin at each side.
constexpr Place Part(Rect share, const Borders& margins) {
    return {.AnchorMin = share.Position,
            .AnchorMax = share.End(),
            .Position = Vector2(margins.Left - margins.Right, margins.Bottom - margins.Top) / 2,
            .Size = {-margins.Left - margins.Right, -margins.Bottom - margins.Top}};
}
constexpr Place Part(Rect share, float margin = 0) {
    return Part(share, Borders{margin, margin, margin, margin});
}

// The whole parent, less a margin at each side: Fill(20), or Fill({.Top = 120}).
constexpr Place Fill(const Borders& margins) {
    return Part({{0, 0}, {1, 1}}, margins);
}
constexpr Place Fill(float margin = 0) {
    return Part({{0, 0}, {1, 1}}, margin);
}

// A stripe along one edge: Along(Anchor::Top, 120). The margin is kept on its three sides.
constexpr Place Along(Vector2 edge, float thickness, float margin = 0) {
    const bool isLevel = edge.X == 0.5f;
    const Vector2 inwards{edge.X == 0   ? 1.0f
                          : edge.X == 1 ? -1.0f
                                        : 0.0f,
                          edge.Y == 0   ? 1.0f
                          : edge.Y == 1 ? -1.0f
                                        : 0.0f};
    return {.AnchorMin = isLevel ? Vector2(0, edge.Y) : Vector2(edge.X, 0),
            .AnchorMax = isLevel ? Vector2(1, edge.Y) : Vector2(edge.X, 1),
            .Pivot = edge,
            .Position = inwards * margin,
            .Size = isLevel ? Vector2(-2 * margin, thickness) : Vector2(thickness, -2 * margin)};
}

}  // namespace Engine
