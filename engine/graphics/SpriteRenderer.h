#pragma once

#include <optional>

#include "engine/graphics/Color.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/Sprite.h"

namespace Engine {

// Shows a sprite at its object's place.
class SpriteRenderer final : public Renderer {
public:
    SpriteRenderer() = default;
    explicit SpriteRenderer(Engine::Sprite sprite) : Sprite(std::move(sprite)) {}

    Engine::Sprite Sprite;
    Color Tint;
    bool FlipX = false;
    bool FlipY = false;
    // In world units; nothing: the sprite's own size.
    std::optional<Vector2> Size;
    bool IsSliced = false;  // keeps the borders' width when the size changes

    // What it covers in its object's own space, and the upright rectangle around that in the world.
    Rect Area() const;
    Rect Bounds() const;

    void Draw(Painter& painter) override;
};

}  // namespace Engine
