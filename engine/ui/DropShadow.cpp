/*
 * Draws a sliced shadow sprite larger than the box and shifted down a little.
 */
#include "engine/ui/DropShadow.h"

#include "engine/graphics/Painter.h"
#include "engine/ui/Palette.h"
#include "engine/ui/Shapes.h"

namespace Engine {

DropShadow::DropShadow(float radius, float reach) : sprite(Shapes::Shadow(radius, reach)), reach(reach) {
    Tint = Palette::Ink.WithAlpha(0.3f);
}

void DropShadow::Draw(Painter& painter, const Matrix& place, Color tint, const Engine::Material& material) {
    const Rect area = GetBox().Area();
    const Vector2 around{reach, reach};
    const Vector2 fall{0, -reach / 3};
    // With a reach of 30 the shadow falls by 10, so it shows 20 above the box, 40 below and 30 at
    // each side.
    painter.Draw(place, sprite, {.Area = {area.Position - around + fall, area.Size + around * 2}, .IsSliced = true},
                 tint, material);
}

}  // namespace Engine
