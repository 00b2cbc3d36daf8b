/*
 * Turns colours into pixels, changes between straight and premultiplied alpha, and reads and
 * writes image files. Bitmaps start with their lowest row and the files with their top one, so
 * each coder turns the rows round on the way. Failure is told by the result: no bitmap from a
 * decoder, no bytes from the encoder.
 */
#include "engine/graphics/Bitmap.h"

#include <gdk-pixbuf/gdk-pixbuf.h>
#include <png.h>

#include <algorithm>
#include <cmath>

namespace Engine {

Pixel Pixel::From(Color color) {
    const auto part = [](float value) {
        // Tints may go above 1, so the value is cut before it is made a byte. Rounding takes 0.5
        // to 128.
        return static_cast<std::uint8_t>(std::lround(std::clamp(value, 0.0f, 1.0f) * 255));
    };
    return {part(color.R), part(color.G), part(color.B), part(color.A)};
}

namespace {

constexpr png_uint_32 LongestSide = 8192;

// The simplified interface of libpng; a negative row stride turns the picture the right way up.
png_image NewImage() {
    // libpng wants the structure zeroed and its version set before the first call.
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    return image;
}
png_int_32 UpsideDown(int width) {
    // sizeof makes the product unsigned, so it becomes signed before the minus: a width of 3 gives
    // -12.
    return -static_cast<png_int_32>(width * sizeof(Pixel));
}

std::uint8_t Scaled(unsigned value, unsigned alpha) {
    // Adding 127 rounds to the nearest: 201 at alpha 128 becomes 101, where plain division would
    // give 100.
    return static_cast<std::uint8_t>((value * alpha + 127) / 255);
}

}  // namespace

Bitmap WithStraightAlpha(Bitmap bitmap) {
    for (int y = 0; y < bitmap.Height(); ++y) {
        for (Pixel *pixel = bitmap.Row(y), *end = pixel + bitmap.Width(); pixel != end; ++pixel) {
            // A clear pixel has no colour to bring back, and dividing by its alpha would fail.
            if (pixel->A == 0) continue;
            const auto part = [alpha = pixel->A](std::uint8_t value) {
                // 101 at alpha 128 comes back as 201. The limit is for colours above their alpha:
                // 200 at alpha 100 would give 510.
                return static_cast<std::uint8_t>(std::min(255, (value * 255 + alpha / 2) / alpha));
            };
            *pixel = {part(pixel->R), part(pixel->G), part(pixel->B), pixel->A};
        }
    }
    return bitmap;
}

// Loses detail at low alpha: 201 at alpha 1 becomes 1, which WithStraightAlpha turns into 255.
Bitmap WithPremultipliedAlpha(Bitmap bitmap) {
    for (int y = 0; y < bitmap.Height(); ++y) {
        for (Pixel *pixel = bitmap.Row(y), *end = pixel + bitmap.Width(); pixel != end; ++pixel) {
            *pixel = {Scaled(pixel->R, pixel->A), Scaled(pixel->G, pixel->A), Scaled(pixel->B, pixel->A), pixel->A};
        }
    }
    return bitmap;
}

Bytes EncodePng(const Bitmap& bitmap) {
    png_image image = NewImage();
    image.width = bitmap.Width();
    image.height = bitmap.Height();
    image.format = PNG_FORMAT_RGBA;
    Bytes png(PNG_IMAGE_PNG_SIZE_MAX(image));
    // Goes in as the room there is and comes back as the bytes written, to which the buffer is
    // then cut.
    png_alloc_size_t size = png.size();
    if (png_image_write_to_memory(&image, png.data(), &size, 0, bitmap.Row(0), UpsideDown(bitmap.Width()), nullptr) ==
        0) {
        size = 0;
    }
    png.resize(size);
    return png;
}

std::optional<Bitmap> DecodePng(ByteView png) {
    png_image image = NewImage();
    if (png_image_begin_read_from_memory(&image, png.data(), png.size()) == 0) return std::nullopt;
    // So far only the header was read, so a huge image is turned away before memory is taken for
    // its pixels. libpng's own data must be freed here, as png_image_finish_read, which otherwise
    // does it, is not reached.
    if (image.width > LongestSide || image.height > LongestSide) {
        png_image_free(&image);
        return std::nullopt;
    }
    image.format = PNG_FORMAT_RGBA;
    Bitmap bitmap(static_cast<int>(image.width), static_cast<int>(image.height));
    if (png_image_finish_read(&image, nullptr, bitmap.Row(0), UpsideDown(bitmap.Width()), nullptr) == 0) {
        return std::nullopt;
    }
    return bitmap;
}

std::optional<Bitmap> DecodeJpeg(ByteView jpeg) {
    GdkPixbufLoader* loader = gdk_pixbuf_loader_new_with_type("jpeg", nullptr);
    if (loader == nullptr) return std::nullopt;
    // Told before any memory is taken; one that is too large is read as a single pixel.
    const auto refuseLarge = +[](GdkPixbufLoader* self, int width, int height, void* /*data*/) {
        constexpr int Longest = LongestSide;
        if (width > Longest || height > Longest) gdk_pixbuf_loader_set_size(self, 1, 1);
    };
    g_signal_connect(loader, "size-prepared", G_CALLBACK(refuseLarge), nullptr);
    const bool isRead = gdk_pixbuf_loader_write(loader, jpeg.data(), jpeg.size(), nullptr) != 0;
    // The loader has to be closed even after a failed write, before it is let go.
    const bool isWhole = gdk_pixbuf_loader_close(loader, nullptr) != 0;
    const GdkPixbuf* pixels = isRead && isWhole ? gdk_pixbuf_loader_get_pixbuf(loader) : nullptr;
    std::optional<Bitmap> bitmap;
    if (pixels != nullptr && gdk_pixbuf_get_n_channels(pixels) == 3) {
        bitmap.emplace(gdk_pixbuf_get_width(pixels), gdk_pixbuf_get_height(pixels));
        for (int y = 0; y < bitmap->Height(); ++y) {
            // Rows are found by the stride, since they may be padded beyond three bytes a pixel.
            const guint8* from =
                gdk_pixbuf_read_pixels(pixels) +
                static_cast<std::ptrdiff_t>(bitmap->Height() - 1 - y) * gdk_pixbuf_get_rowstride(pixels);
            for (int x = 0; x < bitmap->Width(); ++x, from += 3) bitmap->At(x, y) = {from[0], from[1], from[2], 255};
        }
    }
    // The pixels belong to the loader, so they are copied before this.
    g_object_unref(loader);
    return bitmap;
}

}  // namespace Engine
