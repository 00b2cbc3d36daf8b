/*
 * Turns PNG, JPEG or SVG bytes into pictures and renders these at a wanted scale as images for the
 * graphics card. Drawings keep their librsvg handle and are drawn anew for a scale, while pictures
 * made of pixels are shrunk by halving. Rendering takes two steps: ScaleFor turns the wanted scale
 * into one that makes sense, and Render expects that result. A drawing can hold one rendering made
 * ahead, which both steps prefer when it fits.
 */
#include "engine/graphics/Picture.h"

#include <librsvg/rsvg.h>

#include <algorithm>
#include <cmath>

namespace Engine {

namespace {

constexpr float LongestSide = 4096;  // of what goes to the graphics card

// Cairo writes blue first, from the top down.
Bitmap FromCairo(cairo_surface_t* surface) {
    // Cairo may still hold back drawing, which has to reach the memory before its bytes are read
    // directly.
    cairo_surface_flush(surface);
    const int width = cairo_image_surface_get_width(surface);
    const int height = cairo_image_surface_get_height(surface);
    const int stride = cairo_image_surface_get_stride(surface);
    const unsigned char* data = cairo_image_surface_get_data(surface);
    Bitmap bitmap(width, height);
    for (int y = 0; y < height; ++y) {
        // Row 0 of a bitmap is the lowest: with a height of 4, y = 0 reads Cairo's row 3.
        const unsigned char* from = data + static_cast<std::size_t>(height - 1 - y) * stride;
        for (Pixel *to = bitmap.Row(y), *end = to + width; to != end; ++to, from += 4) {
            *to = {from[2], from[1], from[0], from[3]};
        }
    }
    return bitmap;
}

Bitmap Halved(const Bitmap& bitmap) {
    // Rounded up, so that an odd side keeps its last row or column: 5 becomes 3, and 1 stays 1.
    Bitmap half((bitmap.Width() + 1) / 2, (bitmap.Height() + 1) / 2);
    for (int y = 0; y < half.Height(); ++y) {
        const Pixel* low = bitmap.Row(2 * y);
        // The last row of an odd height has no partner and counts twice: of 5 rows, y = 2 takes
        // row 4 and row 4 again.
        const Pixel* high = bitmap.Row(std::min(2 * y + 1, bitmap.Height() - 1));
        for (int x = 0; x < half.Width(); ++x) {
            const int left = 2 * x;
            const int right = std::min(left + 1, bitmap.Width() - 1);
            // Adding 2 rounds to the nearest: 255, 255, 0 and 0 give 512 / 4 = 128. Colours have
            // to be premultiplied here, or clear pixels would tint their neighbours.
            const auto mean = [&](std::uint8_t Pixel::* part) {
                return static_cast<std::uint8_t>(
                    (low[left].*part + low[right].*part + high[left].*part + high[right].*part + 2) / 4);
            };
            half.At(x, y) = {mean(&Pixel::R), mean(&Pixel::G), mean(&Pixel::B), mean(&Pixel::A)};
        }
    }
    return half;
}

}  // namespace

struct Drawing::Handle {
    explicit Handle(RsvgHandle* svg) : Svg(svg) {}
    ~Handle() { g_object_unref(Svg); }

    Vector2 Size() const {
        double width = 0;
        double height = 0;
        // Fails when the file gives no fixed width and height. The view box serves then; without
        // one the size stays 0, which Parse refuses.
        if (rsvg_handle_get_intrinsic_size_in_pixels(Svg, &width, &height) == 0) {
            gboolean hasBox = 0;
            RsvgRectangle box{};
            rsvg_handle_get_intrinsic_dimensions(Svg, nullptr, nullptr, nullptr, nullptr, &hasBox, &box);
            if (hasBox != 0) {
                width = box.width;
                height = box.height;
            }
        }
        return {static_cast<float>(width), static_cast<float>(height)};
    }

    RsvgHandle* Svg;
};

std::shared_ptr<Drawing> Drawing::Parse(ByteView svg) {
    RsvgHandle* parsed = rsvg_handle_new_from_data(svg.data(), svg.size(), nullptr);
    if (parsed == nullptr) return nullptr;
    // Owns the parsed drawing from here on, so that the return below releases it too.
    auto handle = std::make_unique<Handle>(parsed);
    const Vector2 size = handle->Size();
    // Asked the other way round, so that a size that is not a number is refused as well.
    if (!(size.X >= 1 && size.Y >= 1 && size.X <= LongestSide && size.Y <= LongestSide)) return nullptr;
    return std::shared_ptr<Drawing>(new Drawing(std::move(handle)));
}

// The parameter is already moved from when the size is asked for, hence this->handle. The member
// has to stay declared before size.
Drawing::Drawing(std::unique_ptr<Handle> handle) : handle(std::move(handle)), size(this->handle->Size()) {}
Drawing::~Drawing() = default;

const Bitmap& Drawing::Pixels() const {
    // A width of 0 means not rendered yet. The result is kept, with straight alpha, unlike what
    // RenderPixels returns.
    if (pixels.Width() == 0) pixels = WithStraightAlpha(RenderPixels(1));
    return pixels;
}

void Drawing::RenderAhead(float scale) {
    // Has to go first: ScaleFor would otherwise settle for the old scale if that fits, and Render
    // would return the old image.
    ready = nullptr;
    readyScale = ScaleFor(scale);
    ready = Render(readyScale);
}

void Drawing::TakeRendering(const Picture& same) const {
    const auto* drawing = dynamic_cast<const Drawing*>(&same);
    if (drawing == nullptr) return;
    ready = drawing->ready;
    readyScale = drawing->readyScale;
}

float Drawing::ScaleFor(float wanted) const {
    // A rendering at scale 1 serves wanted scales from about 0.59 to 1.01.
    if (IsReadyFor(wanted)) return readyScale;
    const float longest = std::max(size.X, size.Y);
    // Keeps the longer side between 1 and 4096 pixels: a page of 200 by 100 allows scales from
    // 0.005 to 20.48.
    return std::clamp(wanted, 1 / longest, LongestSide / longest);
}

std::shared_ptr<const CardImage> Drawing::Render(float scale) const {
    // Comparing exactly is enough, since ScaleFor hands out readyScale itself when the rendering
    // fits.
    if (ready != nullptr && scale == readyScale) return ready;
    return std::make_shared<const CardImage>(RenderPixels(scale));
}

Bitmap Drawing::RenderPixels(float scale) const {
    // A thin page could round to nothing: 10 by 4 at 0.1 gives 1 by 0, which becomes 1 by 1.
    const int width = std::max(1, static_cast<int>(std::lround(size.X * scale)));
    const int height = std::max(1, static_cast<int>(std::lround(size.Y * scale)));
    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height);
    cairo_t* cairo = cairo_create(surface);
    // The drawing would keep its shape otherwise, and leave a margin where a side is rounded.
    cairo_scale(cairo, width / static_cast<double>(size.X), height / static_cast<double>(size.Y));
    const RsvgRectangle page{0, 0, size.X, size.Y};
    rsvg_handle_render_document(handle->Svg, cairo, &page, nullptr);
    Bitmap bitmap = FromCairo(surface);
    cairo_destroy(cairo);
    cairo_surface_destroy(surface);
    return bitmap;
}

// Pixels are only ever halved, so that a small copy of a large photo does not sparkle.
float PixelPicture::ScaleFor(float wanted) const {
    // For a large picture wanted at 0.3, this goes from 1 to 0.5 to 0.25 and stops, as 0.175 is
    // not above 0.3. The result is 1 or 1 halved some times, which Render relies on.
    float scale = 1;
    while (scale * 0.7f > wanted && std::max(Size().X, Size().Y) * scale > 2) scale /= 2;
    while (std::max(Size().X, Size().Y) * scale > LongestSide) scale /= 2;
    return scale;
}

std::shared_ptr<const CardImage> PixelPicture::Render(float scale) const {
    Bitmap bitmap = WithPremultipliedAlpha(pixels);
    // Each doubling back towards 1 stands for one halving: 0.25 takes two.
    for (; scale < 1; scale *= 2) bitmap = Halved(bitmap);
    return std::make_shared<const CardImage>(bitmap);
}

std::shared_ptr<Picture> DecodePicture(ByteView file) {
    if (std::optional<Bitmap> bitmap = DecodePng(file)) return std::make_shared<PixelPicture>(std::move(*bitmap));
    // The size is checked before the two bytes that begin a JPEG are read. What is neither PNG nor
    // JPEG goes to the SVG parser, which refuses the rest.
    const bool isJpeg = file.size() > 2 && file[0] == 0xff && file[1] == 0xd8;
    if (!isJpeg) return Drawing::Parse(file);
    std::optional<Bitmap> photo = DecodeJpeg(file);
    return photo ? std::make_shared<PixelPicture>(std::move(*photo)) : nullptr;
}

}  // namespace Engine
