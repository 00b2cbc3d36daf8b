/*
 * Checks the decoders with files that the tests make themselves. A PNG has to come back unchanged,
 * photos and drawings have to have their lowest row at y = 0, and damaged, foreign or oversized
 * input has to give nothing.
 */
#include "engine/graphics/Picture.h"

#include <gdk-pixbuf/gdk-pixbuf.h>
#include <gtest/gtest.h>

namespace Engine {
namespace {

TEST(Picture, PngKeepsEveryPixelAndDamageIsRefused) {
    Bitmap bitmap(3, 2, {10, 20, 30, 255});
    bitmap.At(0, 0) = {200, 0, 0, 128};
    const Bytes png = EncodePng(bitmap);
    EXPECT_EQ(DecodePng(png), bitmap);
    EXPECT_EQ(DecodePng(ByteView(png).first(png.size() / 2)), std::nullopt);
    EXPECT_EQ(DecodePng({}), std::nullopt);
}

TEST(Picture, PhotosAreReadTheRightWayUp) {
    const std::vector<guint8> rows(16 * 16 * 3, 200);
    // The 48 is the length of a row in bytes, 16 times 3. The pixels are borrowed, so rows has to
    // outlive the photo.
    GdkPixbuf* photo = gdk_pixbuf_new_from_data(rows.data(), GDK_COLORSPACE_RGB, 0, 8, 16, 16, 48, nullptr, nullptr);
    // Shares its pixels with the photo, so that filling it blackens the photo's upper half.
    GdkPixbuf* upper = gdk_pixbuf_new_subpixbuf(photo, 0, 0, 16, 8);
    gdk_pixbuf_fill(upper, 0x000000ff);
    gchar* buffer = nullptr;
    gsize size = 0;
    ASSERT_TRUE(gdk_pixbuf_save_to_buffer(photo, &buffer, &size, "jpeg", nullptr, nullptr));
    const ByteView file(reinterpret_cast<const std::uint8_t*>(buffer), size);
    const auto picture = DecodePicture(file);
    ASSERT_NE(picture, nullptr);
    EXPECT_EQ(picture->Size(), Vector2(16, 16));
    // Counted from below, y = 2 lies in the grey half and y = 13 in the black one. JPEG loses
    // detail, hence the tolerance.
    EXPECT_NEAR(picture->Pixels().At(8, 2).G, 200, 8);
    EXPECT_NEAR(picture->Pixels().At(8, 13).G, 0, 8);
    EXPECT_EQ(DecodePicture(file.first(size / 4)), nullptr);
    g_free(buffer);
    g_object_unref(upper);
    g_object_unref(photo);
}

TEST(Picture, DrawingsAreReadUprightWithTheirOwnColors) {
    const auto drawing = DecodePicture(ToBytes(
        R"(<svg xmlns="http://www.w3.org/2000/svg" width="10" height="4">
             <rect width="10" height="2" fill="#102030"/>
             <rect y="2" width="10" height="2" fill="#c80000" fill-opacity="0.5"/>
           </svg>)"));
    ASSERT_NE(drawing, nullptr);
    EXPECT_EQ(drawing->Size(), Vector2(10, 4));
    EXPECT_EQ(drawing->Pixels().At(5, 3), (Pixel{0x10, 0x20, 0x30, 255})) << "the upper half";
    // Half covered, the red still reads as 0xc8: Pixels gives straight alpha, where a
    // premultiplied red would be about 100.
    EXPECT_NEAR(drawing->Pixels().At(5, 0).R, 0xc8, 1);
    EXPECT_NEAR(drawing->Pixels().At(5, 0).A, 128, 1);
}

TEST(Picture, WhatIsNoPictureGivesNone) {
    for (const std::string_view file : {"", "hello", "<svg", "<html></html>"}) {
        EXPECT_EQ(DecodePicture(ToBytes(file)), nullptr) << file;
    }
    // Well formed, but far beyond the longest side that Drawing::Parse accepts.
    EXPECT_EQ(DecodePicture(ToBytes(R"(<svg xmlns="http://www.w3.org/2000/svg" width="1e9" height="1e9"/>)")), nullptr);
}

}  // namespace
}  // namespace Engine
