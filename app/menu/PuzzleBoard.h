#pragma once

#include <vector>

#include "app/menu/BonusGameData.h"
#include "app/menu/JigsawCutter.h"
#include "engine/core/Event.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/Widget.h"

namespace Engine {
class ScrollView;
}

namespace App {

class PuzzleBonusPiece;

// The jigsaw on the table: a board, and below it a tray with the pieces that the child has and has
// not laid yet. It writes into the child's data where each piece lies.
class PuzzleBoard final : public Widget {
public:
    PuzzleBoard(JigsawData& jigsaw, Sprite picture) : jigsaw(jigsaw), picture(std::move(picture)) {}

    Event<> Completed;

    void OnCreated() override;

private:
    void PutPiece(int piece);
    void LayInTray(PuzzleBonusPiece& piece);
    void TakeUp(PuzzleBonusPiece& piece);
    void LayDown(PuzzleBonusPiece& piece);
    void ArrangeTray();
    void CheckPuzzleCompleted();

    JigsawData& jigsaw;
    const Sprite picture;
    JigsawGrid grid{{1, 1}, 1};
    float scale = 1;  // units of the page for each pixel of the picture
    Box* puzzleArea = nullptr;
    ScrollView* tray = nullptr;
    std::vector<PuzzleBonusPiece*> inTray;
};

}  // namespace App
