#pragma once

#include <string>
#include <vector>

#include "app/shell/AppState.h"
#include "engine/graphics/Sprite.h"

namespace App {

// One of the pictures to be painted, by its number from 0: white shapes in the order in which they
// are drawn, each painted by brushing one side of the mouth, and over them eyes and lines.
struct PaintImage {
    struct Shape {
        Direction Side = Direction::NONE;  // the last one, with eyes and lines, has none
        Engine::Sprite Sprite;
        Rect Area;  // in units, round the picture's middle
    };

    // Also the space that it takes on a page, whatever is in it.
    static constexpr Vector2 Size{8.5f, 13};

    std::vector<Shape> Shapes;  // none when there is no such picture

    static PaintImage Find(int number);
    // To be loaded ahead.
    static std::string FolderOf(int number);
};

// Four pictures make a chapter. The catalogue is the table of pictures.
namespace PaintChapters {
inline constexpr int PicturesEach = 4;
inline constexpr int Most = 20;  // that rules and files have room for
// Whether the catalogue is there: its pack can be deleted, while the children keep their pictures.
bool AreKnown();
int Count();  // 1 without a catalogue
inline int PictureCount() {
    return Count() * PicturesEach;
}
}  // namespace PaintChapters

}  // namespace App
