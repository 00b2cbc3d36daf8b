#pragma once

#include <array>

#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/SpriteRenderer.h"
#include "games/paint/PaintImage.h"

namespace App {

// One shape of a picture. While it is painted, a straight edge crosses it from the upper left corner
// to the lower right one, colour behind it and white before it.
class Paint_PaintObjectController final : public Component {
public:
    // Where the edge is and, to both sides along it, how far the tool strokes; in the world.
    using ToolPlaces = std::array<Vector2, 3>;

    explicit Paint_PaintObjectController(PaintImage::Shape shape) : shape(std::move(shape)) {}

    Direction GetSide() const { return shape.Side; }
    void SetPaintTime(float seconds) { paintTime = seconds; }
    void SetPatternColour(Color painted) { colour = painted; }
    // White paper, or a picture that is finished.
    void SetBackgroundColour(Color plain) { look->Tint = plain; }
    ToolPlaces GetToolPosition() const;

    // One frame; true when the shape is done, by itself or because its side is.
    bool Paint(float seconds, bool isSideDone);

    void OnCreated() override;

private:
    // From the upper left corner to the lower right one.
    float EdgeLevel() const;
    void BuildMesh();

    const PaintImage::Shape shape;
    Color colour;
    float paintTime = 1;
    float paintTimer = 0;
    SpriteRenderer* look = nullptr;
    MeshRenderer* work = nullptr;
};

}  // namespace App
