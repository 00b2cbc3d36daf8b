#include "engine/graphics/SpriteRenderer.h"

#include "engine/graphics/Painter.h"
#include "engine/scene/GameObject.h"

namespace Engine {

Rect SpriteRenderer::Area() const {
    if (!Sprite) return {};
    const Vector2 size = Size.value_or(Sprite.Size());
    const Vector2 pivot{FlipX ? 1 - Sprite->Pivot.X : Sprite->Pivot.X, FlipY ? 1 - Sprite->Pivot.Y : Sprite->Pivot.Y};
    return {-(size * pivot), size};
}

void SpriteRenderer::Draw(Painter& painter) {
    if (!Sprite) return;
    painter.Draw(
        Object().ToWorld(), Sprite,
        {.Area = Area(), .IsSliced = IsSliced, .PixelSize = 1 / Sprite->PixelsPerUnit, .FlipX = FlipX, .FlipY = FlipY},
        Tint, Material);
}

}  // namespace Engine
