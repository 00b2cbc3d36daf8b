#pragma once

#include <string>

#include "app/shell/Namespace.h"
#include "engine/core/Event.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/Widget.h"

namespace Engine {
class TouchArea;
struct Finger;
}  // namespace Engine

namespace App {

struct JigsawGrid;

// A piece of the jigsaw: a window onto the picture in the shape of its edges.
class PuzzleBonusPiece final : public Widget {
public:
    // How much larger than its cell a piece is, with its tabs.
    static constexpr float additionalPieceResolutionMultiplier = 1.74f;

    // The scale is that of the board: units for each pixel of the picture.
    PuzzleBonusPiece(int indexID, std::string edges, Sprite picture, const JigsawGrid& grid, float scale);

    int GetIndexID() const { return indexID; }
    // In the tray pieces are smaller.
    void SetScale(float share) { Object().Transform.SetScale(share); }

    Event<> Grabbed;
    Event<> Dropped;

    void OnCreated() override;

private:
    void Drag(const Finger& finger);

    const int indexID;
    const std::string edges;
    const Sprite picture;
    const float cellSize;
    const Vector2 pictureSize;
    const Vector2 pictureOffset;  // of its middle, from that of the cell
    TouchArea* area = nullptr;
    Vector2 grip;
};

}  // namespace App
