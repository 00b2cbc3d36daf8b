#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "app/menu/BonusGameData.h"
#include "engine/core/Geometry.h"
#include "engine/core/Random.h"

namespace App {

// How a picture is cut into square cells. Places are in pixels of the picture, from its middle;
// pieces count upwards in each column, the left column first.
struct JigsawGrid {
    JigsawGrid(Vector2 pictureSize, int pieces);

    Vector2 CentreOf(int piece) const;
    // The centre of the nearest cell within reach; nothing when the piece falls between them.
    std::optional<Vector2> SnapPointFor(Vector2 place) const;

    Vector2 Size;
    float PieceResolution;  // the side of a cell
    int Columns;
    int Rows;
};

// The edges of a piece, from the bottom clockwise: E is flat, M a tab, F a hole for a neighbour's tab.
std::vector<std::string> CutEdges(const JigsawGrid& grid, Random& random);

// The picture of an outline, and how it has to be laid to have these edges.
struct JigsawOutline {
    std::string Picture;      // "inner-3"
    int QuarterTurns = 0;     // counter-clockwise, after the mirroring
    bool IsMirrored = false;  // left to right
};
JigsawOutline OutlineFor(std::string_view edges);

// For who draws the pictures: all sizes from 256 to 1200 pixels that square cells cut into 25 pieces
// without a rest, one a line.
std::string CalculateAgain();

// A puzzle that nobody has begun.
JigsawData NewJigsaw(std::string name, const JigsawGrid& grid, WallTime now, Random& random);

}  // namespace App
