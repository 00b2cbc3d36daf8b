/*
 * Builds a jigsaw piece as a window onto the whole picture and lets a finger move it. The
 * constructor derives the sizes from the grid, and OnCreated stacks the masked picture, the bevel
 * and the touch area from them. Dragging moves the piece itself, while Grabbed and Dropped leave
 * the rest to their listeners.
 */
#include "app/menu/PuzzleBonusPiece.h"

#include "app/menu/JigsawCutter.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/Image.h"
#include "engine/ui/Mask.h"
#include "engine/ui/TouchArea.h"

namespace App {

// The picture is shifted by the opposite of the cell's centre, which brings that cell under the
// middle of the window. A centre of (200, -100) at scale 0.5 gives an offset of (-100, 50).
PuzzleBonusPiece::PuzzleBonusPiece(int indexID, std::string edges, Sprite picture, const JigsawGrid& grid, float scale)
    : indexID(indexID),
      edges(std::move(edges)),
      picture(std::move(picture)),
      cellSize(grid.PieceResolution * scale),
      pictureSize(grid.Size * scale),
      pictureOffset(grid.CentreOf(indexID) * -scale) {}

void PuzzleBonusPiece::OnCreated() {
    const float side = cellSize * additionalPieceResolutionMultiplier;
    const JigsawOutline outline = OutlineFor(edges);
    const auto lay = [&outline](GameObject& object) {
        object.Transform.SetAngle(90.0f * static_cast<float>(outline.QuarterTurns));
        if (outline.IsMirrored) object.Transform.Scale.X = -1;
    };

    const Place middle = At(Anchor::Center, {}, {side, side});
    Image& shape = Put<Image>(middle, GetPicture("rewards/" + outline.Picture));
    shape.CatchesTouches = false;
    shape.Object().Add<Mask>();
    lay(shape.Object());
    // The picture stays upright under a shape that is turned.
    Box& upright = shape.Put<Box>(middle);
    // A mirror reverses the sense of a turn, so what undoes 90 degrees is -90 under a plain shape
    // but +90 under a mirrored one.
    upright.Object().Transform.SetAngle((outline.IsMirrored ? 90.0f : -90.0f) *
                                        static_cast<float>(outline.QuarterTurns));
    if (outline.IsMirrored) upright.Object().Transform.Scale.X = -1;
    upright.Put<Image>(At(Anchor::Center, pictureOffset, pictureSize), picture).CatchesTouches = false;

    Image& bevel = Put<Image>(middle, GetPicture("rewards/" + outline.Picture + "-bevel"));
    bevel.CatchesTouches = false;
    lay(bevel.Object());

    area = &Put<TouchArea>(At(Anchor::Center, {}, {cellSize, cellSize}));
    area->Object().Name = "Piece " + std::to_string(indexID);
    area->DragBegan.Add(this, [this](const Finger& finger) {
        Grabbed.Raise();
        grip = area->ToBox(finger);
    });
    area->Dragged.Add(this, &PuzzleBonusPiece::Drag);
    area->DragEnded.Add(this, [this](const Finger&) { Dropped.Raise(); });
}

void PuzzleBonusPiece::Drag(const Finger& finger) {
    // The grip is in units of the area, which shrinks with the piece: at scale 0.5 a finger 10
    // units off the grip moves the piece by 5.
    GetBox().SetPosition(GetBox().GetPosition() + (area->ToBox(finger) - grip) * Object().Transform.Scale.X);
}

}  // namespace App
