#pragma once

#include "engine/graphics/Mesh.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/Graphic.h"

namespace Engine {

// Shows a sprite, or a plain colour, all over its box. The borders of a sprite keep their width.
class Image final : public Graphic {
public:
    enum class Fill { Whole, FromLeft, FromRight, FromBottom, FromTop, Round };  // Round: clockwise from the top

    explicit Image(Color color = Colors::White) : Image(Engine::Sprite(), color) {}
    explicit Image(Engine::Sprite sprite, Color tint = Colors::White) : Sprite(std::move(sprite)) {
        Tint = tint;
        CatchesTouches = true;
    }

    Engine::Sprite Sprite;
    bool KeepsAspect = false;
    Fill FillKind = Fill::Whole;
    float FillAmount = 1;

    void Draw(Painter& painter, const Matrix& place, Color tint, const Engine::Material& material) override;

private:
    Rect ShownArea() const;
    void BuildPart(const Rect& area);

    Mesh part;
};

}  // namespace Engine
