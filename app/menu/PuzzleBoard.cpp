/*
 * Lays out a jigsaw and lets the child drag its pieces between tray and board. OnCreated fits the
 * grid to the page and puts in the unlocked pieces; those not yet laid go to the tray. A grabbed
 * piece passes through TakeUp, a dropped one through LayDown, which snaps it to a cell or sends it
 * back. Positions are kept in JigsawData in pixels of the picture from the board's centre, and
 * scale turns them into units of the page. After each piece laid, CheckPuzzleCompleted decides
 * whether to raise Completed.
 */
#include "app/menu/PuzzleBoard.h"

#include <algorithm>
#include <cmath>

#include "app/menu/PuzzleBonusPiece.h"
#include "app/shell/BlinkAnimator.h"
#include "app/shell/SoundManager.h"
#include "engine/core/Loop.h"
#include "engine/ui/Look.h"
#include "engine/ui/ScrollView.h"

namespace App {

namespace {

constexpr float TrayHeight = 250;
constexpr float TrayCell = 125;  // so large is a cell there; tabs need room, too

constexpr float HintAlpha = 0.4f;

// The picture as if through frosted glass: it makes curious, and its colours tell where a piece may
// belong, but what there is to see comes with the pieces.
Sprite Hint(const Picture& picture) {
    constexpr int Dots = 24;  // on each side
    const Bitmap& sharp = picture.Pixels();
    Bitmap blurred(Dots, Dots);
    for (int y = 0; y < Dots; ++y) {
        for (int x = 0; x < Dots; ++x) {
            std::array<int, 4> sum{};
            int count = 0;
            // The integer bounds of neighbouring dots meet without gap or overlap: of 100 rows,
            // dot 0 takes 0 to 3, dot 1 takes 4 to 7, and dot 5 takes five, 20 to 24.
            for (int row = y * sharp.Height() / Dots; row < (y + 1) * sharp.Height() / Dots; ++row) {
                for (int column = x * sharp.Width() / Dots; column < (x + 1) * sharp.Width() / Dots; ++column) {
                    const auto [r, g, b, a] = sharp.At(column, row);
                    sum = {sum[0] + r, sum[1] + g, sum[2] + b, sum[3] + a};
                    ++count;
                }
            }
            // Adding half the count rounds to the nearest value: a sum of 10 over 4 pixels gives
            // (10 + 2) / 4 = 3. A picture with fewer than 24 pixels on a side leaves some dots
            // without any, hence the check before the division.
            const auto mean = [&](int part) { return static_cast<std::uint8_t>((sum[part] + count / 2) / count); };
            if (count > 0) blurred.At(x, y) = {mean(0), mean(1), mean(2), mean(3)};
        }
    }
    return Sprite(std::make_shared<PixelPicture>(std::move(blurred)));
}

}  // namespace

void PuzzleBoard::OnCreated() {
    const Vector2 size = GetBox().GetSize();
    grid = JigsawGrid(picture->Part.Size, jigsaw.numOfPieces);
    // The smaller ratio wins, so that the board fits both ways above the tray. For a page of 900
    // by 1280 and a grid of 500 by 500 it is min(1.8, 1000 / 500) = 1.8.
    scale = std::min(size.X / grid.Size.X, (size.Y - TrayHeight - 30) / grid.Size.Y);
    const Vector2 boardSize = grid.Size * scale;

    PutPanel(*this, At(Anchor::Top, {0, 10}, boardSize + Vector2(20, 20)));
    Put<Image>(At(Anchor::Top, {}, boardSize), Hint(*picture->Picture), Colors::White.WithAlpha(HintAlpha))
        .CatchesTouches = false;
    Image& sheet = PutPanel(*this, Along(Anchor::Bottom, TrayHeight), Palette::Sky);
    if (jigsaw.CountUnlocked() <= 3) {  // there is room for somebody who waits for more
        PutNubo(sheet, At(Anchor::BottomRight, {-40, 14}, {230, 212}), "thinking");
    }
    tray = &sheet.Put<ScrollView>(Fill({.Left = 20, .Right = 20}));
    puzzleArea = &Put<Box>(At(Anchor::Top, {}, boardSize));  // over the tray: pieces are dragged from there
    for (int column = 1; column < grid.Columns; ++column) {
        const float x = static_cast<float>(column) * grid.PieceResolution * scale;
        puzzleArea->Put<Image>(At(Anchor::BottomLeft, {x - 1, 0}, {2, boardSize.Y}), Palette::Stone.WithAlpha(0.4f))
            .CatchesTouches = false;
    }
    for (int row = 1; row < grid.Rows; ++row) {
        const float y = static_cast<float>(row) * grid.PieceResolution * scale;
        puzzleArea->Put<Image>(At(Anchor::BottomLeft, {0, y - 1}, {boardSize.X, 2}), Palette::Stone.WithAlpha(0.4f))
            .CatchesTouches = false;
    }
    for (int piece = 0; piece < jigsaw.numOfPieces; ++piece) PutPiece(piece);
    Loop::Current().GetRandom().Shuffle(inTray);  // else neighbours lie beside each other
    ArrangeTray();
}

void PuzzleBoard::PutPiece(int index) {
    const auto i = static_cast<std::size_t>(index);
    if (!jigsaw.piecesUnlocked[i]) return;
    const float side = grid.PieceResolution * scale;
    const auto [x, y] = jigsaw.piecesPositions[i];
    PuzzleBonusPiece& piece = puzzleArea->Put<PuzzleBonusPiece>(At(Anchor::Center, Vector2(x, y) * scale, {side, side}),
                                                                index, jigsaw.pieceHolderEMF[i], picture, grid, scale);
    piece.Grabbed.Add(this, [this, &piece] { TakeUp(piece); });
    piece.Dropped.Add(this, [this, &piece] { LayDown(piece); });
    if (!jigsaw.piecesInPuzzleArea[i]) LayInTray(piece);
}

void PuzzleBoard::LayInTray(PuzzleBonusPiece& piece) {
    piece.Object().SetParent(&tray->Content().Object());
    // Size stays that of a board cell and only the scale shrinks: a cell of 250 units gets 125 /
    // 250 = 0.5. TakeUp sets it back to 1.
    piece.SetScale(TrayCell / (grid.PieceResolution * scale));
    // At the front, so a piece that has just missed the board turns up in the first place of the
    // tray.
    inTray.insert(inTray.begin(), &piece);
}

void PuzzleBoard::ArrangeTray() {
    const float step = TrayCell * 1.7f;
    for (std::size_t i = 0; i < inTray.size(); ++i) {
        const float side = grid.PieceResolution * scale;
        // Centres lie 212.5 apart, the first at 0.55 * 212.5, about 117, and the second at about
        // 329.
        inTray[i]->GetBox().SetPlace({.AnchorMin = Anchor::Left,
                                      .AnchorMax = Anchor::Left,
                                      .Pivot = Anchor::Center,
                                      .Position = {step * (static_cast<float>(i) + 0.55f), 0},
                                      .Size = {side, side}});
    }
    tray->SetContentSize({step * static_cast<float>(inTray.size()), 0});
}

void PuzzleBoard::TakeUp(PuzzleBonusPiece& piece) {
    // Nothing erased means that the piece already lay on the board; it keeps its parent and only
    // comes to the front.
    if (std::erase(inTray, &piece) == 0) {
        piece.Object().MoveToFront();
        return;
    }
    // Measured before the parent changes, so that the piece stays where it is seen when it moves
    // from the tray's content to the board.
    const Vector2 place = piece.GetBox().AreaIn(*puzzleArea).Center() - puzzleArea->Area().Center();
    piece.Object().SetParent(&puzzleArea->Object());
    piece.GetBox().SetPlace(At(Anchor::Center, place, piece.GetBox().GetSize()));
    piece.SetScale(1);
    ArrangeTray();
}

void PuzzleBoard::LayDown(PuzzleBonusPiece& piece) {
    const auto i = static_cast<std::size_t>(piece.GetIndexID());
    // The snap knows the position but not the piece, so a cell that belongs to another piece is
    // accepted, too; CheckPuzzleCompleted tells the difference.
    const std::optional<Vector2> cell = grid.SnapPointFor(piece.GetBox().GetPosition() / scale);
    jigsaw.piecesInPuzzleArea[i] = cell.has_value();
    if (!cell) {
        LayInTray(piece);
        ArrangeTray();
        return;
    }
    jigsaw.piecesPositions[i] = {cell->X, cell->Y};
    piece.GetBox().SetPosition(*cell * scale);
    SoundManager::ContinueSound(SoundManager::SFXType::Pop);
    CheckPuzzleCompleted();
}

void PuzzleBoard::CheckPuzzleCompleted() {
    for (int piece = 0; piece < jigsaw.numOfPieces; ++piece) {
        const auto i = static_cast<std::size_t>(piece);
        // The distance from the piece's own cell to where it was laid. The small tolerance absorbs
        // rounding; the first piece that is missing or misplaced ends the check.
        const Vector2 way = grid.CentreOf(piece) - Vector2(jigsaw.piecesPositions[i].x, jigsaw.piecesPositions[i].y);
        if (!jigsaw.piecesInPuzzleArea[i] || std::hypot(way.X, way.Y) > 0.01f) return;
    }
    // The controller answers by replacing the sheet that holds this board, so this stays the last
    // step here, and this call the last one in LayDown.
    Completed.Raise();
}

}  // namespace App
