/*
 * Draws a sprite or a plain colour into a widget's box, whole or in part. Draw asks ShownArea for
 * the area and picks one of three ways: a mesh for a partial fill, the sprite itself, or a plain
 * fill. BuildPart clears and refills that mesh at each partial draw.
 */
#include "engine/ui/Image.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/graphics/Painter.h"

namespace Engine {

void Image::Draw(Painter& painter, const Matrix& place, Color tint, const Engine::Material& material) {
    const Rect area = ShownArea();
    // From an amount of 1 on, a partial kind is drawn like a whole one. Below that the picture is
    // stretched evenly, borders too.
    if (FillKind != Fill::Whole && FillAmount < 1) {
        if (FillAmount <= 0) return;
        BuildPart(area);
        painter.Draw(place, part, Sprite ? Sprite->Picture.get() : nullptr, tint, material);
    } else if (Sprite) {
        painter.Draw(place, Sprite, {.Area = area, .IsSliced = Sprite->Border != Borders()}, tint, material);
    } else {
        painter.Fill(place, area, tint, material);
    }
}

Rect Image::ShownArea() const {
    Rect area = GetBox().Area();
    if (!KeepsAspect || !Sprite) return area;
    const Vector2 picture = Sprite->Part.Size;
    // A picture of 200 by 100 in a box of 100 by 100 gets min(0.5, 1) and is shown as 100 by 50.
    const float scale = std::min(area.Size.X / picture.X, area.Size.Y / picture.Y);
    return {area.Center() - picture * (scale / 2), picture * scale};
}

// A fan of triangles around its first point.
void Image::BuildPart(const Rect& area) {
    part.Clear();
    const auto add = [&](Vector2 share) {
        part.Vertices.emplace_back(area.Position + area.Size * share);
        if (!Sprite) return;
        part.Uv.push_back((Sprite->Part.Position + Sprite->Part.Size * share) / Sprite->Picture->Size());
    };
    if (FillKind == Fill::Round) {
        constexpr std::array Corners = {Vector2(1, 1), Vector2(1, 0), Vector2(0, 0), Vector2(0, 1)};
        add(Anchor::Center);
        add(Anchor::Top);
        // Corners join past 1/8, 3/8, 5/8 and 7/8 of the turn. At one half there are two, and the
        // fan ends at the middle of the bottom.
        for (std::size_t i = 0; i < Corners.size() && FillAmount > 0.125f + 0.25f * static_cast<float>(i); ++i) {
            add(Corners[i]);
        }
        const float angle = 2 * Pi * FillAmount;
        const Vector2 direction{std::sin(angle), std::cos(angle)};
        // Stretches the direction to the edge of the square. Sine and cosine are not zero
        // together, so the divisor isn't either.
        add(Anchor::Center + direction * (0.5f / std::max(std::abs(direction.X), std::abs(direction.Y))));
    } else {
        Vector2 low{0, 0};
        Vector2 high{1, 1};
        if (FillKind == Fill::FromLeft) high.X = FillAmount;
        if (FillKind == Fill::FromRight) low.X = 1 - FillAmount;
        if (FillKind == Fill::FromBottom) high.Y = FillAmount;
        if (FillKind == Fill::FromTop) low.Y = 1 - FillAmount;
        for (const Vector2 corner : {low, Vector2(high.X, low.Y), high, Vector2(low.X, high.Y)}) add(corner);
    }
    for (std::uint32_t i = 2; i < part.Vertices.size(); ++i) part.Triangles.insert(part.Triangles.end(), {0, i - 1, i});
}

}  // namespace Engine
