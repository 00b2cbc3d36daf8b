#pragma once

#include "engine/graphics/Sprite.h"
#include "engine/ui/Graphic.h"

namespace Engine {

// A soft shadow around the box, under what is added to its object later.
class DropShadow final : public Graphic {
public:
    // Of a square with such round corners, which reaches that far beyond it.
    DropShadow(float radius, float reach);

    void Draw(Painter& painter, const Matrix& place, Color tint, const Engine::Material& material) override;

private:
    Sprite sprite;
    float reach;
};

}  // namespace Engine
