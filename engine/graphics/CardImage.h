#pragma once

#include "engine/core/Geometry.h"
#include "engine/graphics/Bitmap.h"

namespace Engine {

// An image as the graphics card takes it, with what drawing it will ask. Making one takes time, and is therefore done
// on a worker where possible; bringing it to the card is quick.
class CardImage {
public:
    static constexpr int Border = 1;  // repeats the edge, for points that are read between two pixels

    // With premultiplied alpha.
    explicit CardImage(const Bitmap& image);

    // Without the border.
    int Width() const { return pixels.Width() - 2 * Border; }
    int Height() const { return pixels.Height() - 2 * Border; }

    // With the border, and in the order of colours that Mesa's software renderer is made for.
    const Bitmap& Pixels() const { return pixels; }

    bool IsOpaque() const { return isOpaque; }
    // It ends inside its area, and looks smooth however it is turned.
    bool HasClearEdge() const { return hasClearEdge; }
    // The share of it that isn't clear, with a pixel around it, so that a smooth edge stays one.
    Rect Seen() const { return seen; }

private:
    Bitmap pixels;
    bool isOpaque;
    bool hasClearEdge;
    Rect seen;
};

}  // namespace Engine
