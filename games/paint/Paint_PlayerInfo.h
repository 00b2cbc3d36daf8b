#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/graphics/Color.h"
#include "games/frame/GameChild.h"
#include "games/frame/LevelRules.h"
#include "games/paint/PaintImage.h"

namespace App {

// The four colours of a picture as menus and saves keep them: for left, up, down and right.
using PaintColours = std::array<Color, SideCount>;
// The same by side, as a level needs them.
constexpr PaintColours BySide(const PaintColours& colours) {
    return {colours[1], colours[2], colours[0], colours[3]};
}
constexpr std::size_t SlotOf(Direction side) {
    return ForSide(std::array{1u, 2u, 0u, 3u}, side);
}

// A child that paints, with its pictures.
struct Paint_PlayerInfo final : GameChild {
    // Of every picture.
    struct Image {
        bool IsUnlocked = false;
        bool IsFinished = false;
        bool IsSaved = false;  // in the gallery, in these colours
        PaintColours Colours{Color(0, 0, 0, 0), Color(0, 0, 0, 0), Color(0, 0, 0, 0), Color(0, 0, 0, 0)};
        std::string Name = "default";  // or what the child has called it
    };

    Paint_PlayerInfo();

    int currentImage = 0;  // that is painted next
    std::vector<Image> Images;
    std::array<int, SideCount> TotalSeconds{};  // by side
    float totalTimePlayed = 0;
    LevelProgress Progress;

    // Of the chapter that belongs to the child's level.
    int FinishedInChapter() const;
    bool HasGallery() const;
    // The next picture in the gallery after that one, or before it; -1 when there is none.
    int NextSaved(int from, int direction) const;

    // To the next chapter, with all pictures up to its first; for testers.
    void LevelUp();

    // For as many pictures as somebody tells of; Limit cuts those that the catalogue doesn't have.
    void MakeRoom(std::size_t pictures);
    // Lists get their length and numbers their bounds.
    void Limit();
};

}  // namespace App
