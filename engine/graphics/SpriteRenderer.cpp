/*
 * Works out the rectangle that a sprite covers around its pivot, used for its bounds as well as
 * for drawing.
 */
#include "engine/graphics/SpriteRenderer.h"

#include <cmath>

#include "engine/graphics/Painter.h"
#include "engine/scene/GameObject.h"

namespace Engine {

Rect SpriteRenderer::Area() const {
    if (!Sprite) return {};
    const Vector2 size = Size.value_or(Sprite.Size());
    // A flip mirrors the pivot too, 0.2 to 0.8, so that the same point of the picture stays on the
    // object's position.
    const Vector2 pivot{FlipX ? 1 - Sprite->Pivot.X : Sprite->Pivot.X, FlipY ? 1 - Sprite->Pivot.Y : Sprite->Pivot.Y};
    return {-(size * pivot), size};
}

Rect SpriteRenderer::Bounds() const {
    const Matrix toWorld = Object().ToWorld();
    const Rect area = Area();
    const Vector2 center = (toWorld * area.Center()).Flat();
    const Vector2 half = area.Size / 2;
    // Absolute values add up the reach of both axes in any rotation: half sizes 2 and 1, turned by
    // 90 degrees, reach 1 and 2.
    const Vector2 reach{std::abs(toWorld.At(0, 0)) * half.X + std::abs(toWorld.At(0, 1)) * half.Y,
                        std::abs(toWorld.At(1, 0)) * half.X + std::abs(toWorld.At(1, 1)) * half.Y};
    return {center - reach, reach * 2};
}

void SpriteRenderer::Draw(Painter& painter) {
    if (!Sprite) return;
    painter.Draw(
        Object().ToWorld(), Sprite,
        {.Area = Area(), .IsSliced = IsSliced, .PixelSize = 1 / Sprite->PixelsPerUnit, .FlipX = FlipX, .FlipY = FlipY},
        Tint, Material);
}

}  // namespace Engine
