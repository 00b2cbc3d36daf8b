#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>

#include "engine/core/Bytes.h"
#include "engine/graphics/Color.h"

namespace Engine {

// One dot of a bitmap, with straight alpha.
struct Pixel {
    std::uint8_t R = 0;
    std::uint8_t G = 0;
    std::uint8_t B = 0;
    std::uint8_t A = 0;

    static Pixel From(Color color);
    constexpr bool operator==(const Pixel&) const = default;
};

// Pixels in memory. (0, 0) is the lower left one, as everywhere in the engine.
class Bitmap {
public:
    Bitmap() = default;
    Bitmap(int width, int height, Pixel fill = {})
        : width(width), height(height), pixels(static_cast<std::size_t>(width) * height, fill) {}

    int Width() const { return width; }
    int Height() const { return height; }
    bool Contains(int x, int y) const { return x >= 0 && x < width && y >= 0 && y < height; }
    Pixel At(int x, int y) const { return pixels[static_cast<std::size_t>(y) * width + x]; }
    Pixel& At(int x, int y) { return pixels[static_cast<std::size_t>(y) * width + x]; }
    Pixel* Row(int y) { return pixels.data() + static_cast<std::size_t>(y) * width; }
    const Pixel* Row(int y) const { return pixels.data() + static_cast<std::size_t>(y) * width; }

    bool operator==(const Bitmap&) const = default;

private:
    int width = 0;
    int height = 0;
    std::vector<Pixel> pixels;
};

// The graphics card works with colours that are already multiplied by their alpha.
Bitmap WithPremultipliedAlpha(Bitmap bitmap);
Bitmap WithStraightAlpha(Bitmap bitmap);

Bytes EncodePng(const Bitmap& bitmap);
// Nothing for damaged data or an image of more than 8192 pixels a side.
std::optional<Bitmap> DecodePng(ByteView png);
std::optional<Bitmap> DecodeJpeg(ByteView jpeg);

}  // namespace Engine
