/*
 * Prepares an image for the graphics card and finds out what matters for drawing it: whether it is
 * opaque, whether its edge is clear and which part is seen. The constructor does all of it at
 * once, and measures the image as given, without the border.
 */
#include "engine/graphics/CardImage.h"

#include <algorithm>

namespace Engine {

namespace {

Bitmap ForCard(const Bitmap& image) {
    constexpr int Border = CardImage::Border;
    Bitmap bordered(image.Width() + 2 * Border, image.Height() + 2 * Border);
    for (int y = 0; y < bordered.Height(); ++y) {
        // Rows outside the image repeat the nearest one: with a height of 2, rows 0 to 3 come from
        // 0, 0, 1, 1.
        const Pixel* from = image.Row(std::clamp(y - Border, 0, image.Height() - 1));
        Pixel* to = bordered.Row(y);
        std::transform(from, from + image.Width(), to + Border,
                       [](Pixel pixel) { return Pixel{pixel.B, pixel.G, pixel.R, pixel.A}; });
        // Copies pixels that are already converted, so it must follow the transform. The corners
        // get filled too.
        std::fill_n(to, Border, to[Border]);
        std::fill_n(to + Border + image.Width(), Border, to[Border + image.Width() - 1]);
    }
    return bordered;
}

bool HasOnlyOpaquePixels(const Bitmap& image) {
    const Pixel* first = image.Row(0);
    return std::all_of(first, first + static_cast<std::ptrdiff_t>(image.Width()) * image.Height(),
                       [](Pixel pixel) { return pixel.A == 255; });
}

bool EndsClear(const Bitmap& image) {
    // Nearly clear is enough: an alpha of up to 31 counts.
    const auto isClear = [&](int x, int y) { return image.At(x, y).A < 32; };
    for (int x = 0; x < image.Width(); ++x) {
        if (!isClear(x, 0) || !isClear(x, image.Height() - 1)) return false;
    }
    for (int y = 0; y < image.Height(); ++y) {
        if (!isClear(0, y) || !isClear(image.Width() - 1, y)) return false;
    }
    return true;
}

Rect SeenPart(const Bitmap& image) {
    int left = image.Width();
    int right = 0;
    int low = image.Height();
    int high = 0;
    for (int y = 0; y < image.Height(); ++y) {
        const Pixel* row = image.Row(y);
        const Pixel* end = row + image.Width();
        const auto isSeen = [](Pixel pixel) { return pixel.A > 0; };
        const Pixel* first = std::find_if(row, end, isSeen);
        if (first == end) continue;
        while (!isSeen(end[-1])) --end;
        // Left and low are the first pixel included, right and high the first one left out, each
        // moved out by one. A single seen pixel at (5, 5) of a 10 by 10 image gives 4 to 7, a
        // share of 0.3 from 0.4.
        left = std::min(left, static_cast<int>(first - row) - 1);
        right = std::max(right, static_cast<int>(end - row) + 1);
        low = std::min(low, y - 1);
        high = y + 2;
    }
    // Any seen pixel makes right at least 2, so 0 means that the image is wholly clear.
    if (right == 0) return {};
    const Vector2 size(static_cast<float>(image.Width()), static_cast<float>(image.Height()));
    // The extra pixel may lie outside the image, so it is cut off here.
    const Vector2 from(static_cast<float>(std::max(left, 0)), static_cast<float>(std::max(low, 0)));
    const Vector2 to(static_cast<float>(std::min(right, image.Width())),
                     static_cast<float>(std::min(high, image.Height())));
    return {from / size, (to - from) / size};
}

}  // namespace

CardImage::CardImage(const Bitmap& image)
    : pixels(ForCard(image)),
      isOpaque(HasOnlyOpaquePixels(image)),
      hasClearEdge(EndsClear(image)),
      seen(SeenPart(image)) {}

}  // namespace Engine
