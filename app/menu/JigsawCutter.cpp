/*
 * Cuts a picture into square cells and gives each piece its edges, its outline and its place.
 * JigsawGrid settles the number of cells, which CutEdges and NewJigsaw go by, not by the number
 * asked for. OutlineFor then finds which of the drawn outlines fits a piece's edges, and how to
 * turn or mirror it.
 */
#include "app/menu/JigsawCutter.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace App {

namespace {

float Round(float value) {
    return std::nearbyint(value);
}

// Meant for M and F only; a flat edge has no counterpart.
char Opposite(char edge) {
    return edge == 'M' ? 'F' : 'M';
}

// As the pictures are drawn.
constexpr std::pair<const char*, const char*> Outlines[] = {
    {"corner-0", "EEFF"}, {"corner-1", "EEMF"}, {"corner-2", "EEMM"}, {"border-0", "EFFF"}, {"border-1", "EFMF"},
    {"border-2", "EMFF"}, {"border-3", "EMFM"}, {"border-4", "EMMF"}, {"border-5", "EMMM"}, {"inner-0", "FFFF"},
    {"inner-1", "FFFM"},  {"inner-2", "FMMF"},  {"inner-3", "MFMF"},  {"inner-4", "MFMM"},  {"inner-5", "MMMM"},
};

}  // namespace

// Each member is worked out from those declared before it, so their order matters. A picture of
// 1200 by 800 with 25 pieces gives a side of 196, hence 6 columns and 4 rows: 24 pieces. The lower
// bounds of 1 prevent a division by zero and an empty grid.
JigsawGrid::JigsawGrid(Vector2 pictureSize, int pieces)
    : Size(pictureSize),
      PieceResolution(std::max(Round(std::sqrt(Size.X * Size.Y / static_cast<float>(std::max(pieces, 1)))), 1.0f)),
      Columns(std::max(static_cast<int>(Round(Size.X / PieceResolution)), 1)),
      Rows(std::max(static_cast<int>(Round(Size.Y / PieceResolution)), 1)) {}

// With 5 rows and a side of 200, piece 7 is in column 1, row 2; in a picture of 1000 by 1000 its
// centre is (-200, 0).
Vector2 JigsawGrid::CentreOf(int piece) const {
    const Vector2 cell{static_cast<float>(piece / Rows), static_cast<float>(piece % Rows)};
    return (cell + Vector2(0.5f, 0.5f)) * PieceResolution - Size / 2;
}

std::optional<Vector2> JigsawGrid::SnapPointFor(Vector2 place) const {
    std::optional<Vector2> nearest;
    // Just under half the diagonal of a cell, about 0.707, so that a place where four cells meet
    // is out of reach. It shrinks with each hit, which leaves the nearest.
    float distance = 0.7f * PieceResolution;
    for (int piece = 0; piece < Columns * Rows; ++piece) {
        const Vector2 way = CentreOf(piece) - place;
        if (std::hypot(way.X, way.Y) > distance) continue;
        distance = std::hypot(way.X, way.Y);
        nearest = CentreOf(piece);
    }
    return nearest;
}

std::vector<std::string> CutEdges(const JigsawGrid& grid, Random& random) {
    std::vector<std::string> edges;
    const auto any = [&random] { return random.Chance(0.5f) ? 'M' : 'F'; };
    for (int column = 0; column < grid.Columns; ++column) {
        for (int row = 0; row < grid.Rows; ++row) {
            // The piece below came just before, and the one on the left a whole column earlier:
            // with 5 rows, piece 7 looks at pieces 6 and 2. Neither shared edge can be E, as only
            // the rim gets that.
            const char bottom = row == 0 ? 'E' : Opposite(edges.back()[2]);
            const char left =
                column == 0 ? 'E' : Opposite(edges[edges.size() - static_cast<std::size_t>(grid.Rows)][3]);
            const char top = row == grid.Rows - 1 ? 'E' : any();
            const char right = column == grid.Columns - 1 ? 'E' : any();
            edges.push_back({bottom, left, top, right});
        }
    }
    return edges;
}

// Tries the outlines as drawn first, then mirrored, each with up to three turns. "EEFM" is found
// only mirrored: "EEMF" becomes "EFME", and three turns make that "EEFM".
JigsawOutline OutlineFor(std::string_view edges) {
    for (const bool isMirrored : {false, true}) {
        for (int turns = 0; turns < 4; ++turns) {
            for (const auto& [picture, drawn] : Outlines) {
                std::string laid = drawn;
                if (isMirrored) std::swap(laid[1], laid[3]);
                // What was on the left comes to the bottom.
                std::ranges::rotate(laid, laid.begin() + turns);
                if (laid == edges) return {picture, turns, isMirrored};
            }
        }
    }
    return {"inner-0"};
}

// A row of 25 cells would be too long, so that there are five by five.
std::string CalculateAgain() {
    constexpr int columns = 5;
    constexpr int smallest = 256;
    constexpr int largest = 1200;
    std::string sizes;
    // Rounds 256 up to the next multiple of 5, which is 260.
    for (int side = (smallest + columns - 1) / columns * columns; side <= largest; side += columns) {
        sizes += fmt::format("x: {0} y: {0} gives {1} pieces\n", side, columns * columns);
    }
    return sizes;
}

JigsawData NewJigsaw(std::string name, const JigsawGrid& grid, WallTime now, Random& random) {
    JigsawData jigsaw{.name = std::move(name), .numOfPieces = grid.Columns * grid.Rows};
    const auto count = static_cast<std::size_t>(jigsaw.numOfPieces);
    jigsaw.pieceHolderEMF = CutEdges(grid, random);
    jigsaw.piecesUnlocked.resize(count);
    jigsaw.piecesInPuzzleArea.resize(count);
    for (int piece = 0; piece < jigsaw.numOfPieces; ++piece) {
        jigsaw.piecesPositions.push_back({grid.CentreOf(piece).X, grid.CentreOf(piece).Y});
    }
    // Dated yesterday, so that UnlockAdditionalPieces can give out a first piece today.
    jigsaw.dateUpdated = now - std::chrono::days(1);
    return jigsaw;
}

}  // namespace App
