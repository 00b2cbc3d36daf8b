/*
 * Finds font files, shapes characters into glyphs with HarfBuzz and draws single glyphs with
 * FreeType. FaceFor walks the families in order and opens their faces through Open, either from a
 * bundled file or from the one that Fontconfig names. A FontFace holds two handles on the same
 * file: the shaper works in font units and knows no pixel size, while Draw sets a size on the
 * FreeType face for each glyph. So shaping serves every size, and only the images depend on it.
 */
#include "engine/graphics/Fonts.h"

#include <fontconfig/fontconfig.h>
#include <ft2build.h>
#include <hb-ot.h>
#include <hb.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H

namespace Engine {

namespace {

FT_Library FreeType() {
    struct Library {
        Library() { FT_Init_FreeType(&Handle); }
        ~Library() { FT_Done_FreeType(Handle); }
        FT_Library Handle = nullptr;
    };
    static const Library library;
    return library.Handle;
}

// FreeType counts in 64ths of a pixel.
FT_Pos ToFixed(float pixels) {
    // Rounds to the nearest 64th: 0.25 becomes 16, 1.5 becomes 96.
    return std::lround(pixels * 64);
}

struct FontFile {
    std::string Path;
    int Index = 0;
};

// Fontconfig answers with the closest font it has, even when the family is not installed, so a
// result does not prove that the file belongs to that family.
FontFile FindFont(const char* family, bool isBold) {
    FcConfig* config = FcInitLoadConfigAndFonts();
    FcPattern* wanted = FcPatternBuild(nullptr, FC_FAMILY, FcTypeString, family, FC_WEIGHT, FcTypeInteger,
                                       isBold ? FC_WEIGHT_BOLD : FC_WEIGHT_REGULAR, nullptr);
    // Both substitutions must come before the match: the first applies the configured rules, the
    // second fills in what the pattern leaves open.
    FcConfigSubstitute(config, wanted, FcMatchPattern);
    FcDefaultSubstitute(wanted);
    FcResult result{};
    FcPattern* match = FcFontMatch(config, wanted, &result);
    FontFile file;
    FcChar8* path = nullptr;
    if (match != nullptr && FcPatternGetString(match, FC_FILE, 0, &path) == FcResultMatch) {
        // The path belongs to the matched pattern and has to be copied before that is destroyed.
        file.Path = reinterpret_cast<const char*>(path);
        FcPatternGetInteger(match, FC_INDEX, 0, &file.Index);
    }
    if (match != nullptr) FcPatternDestroy(match);
    FcPatternDestroy(wanted);
    FcConfigDestroy(config);
    if (file.Path.empty()) throw std::runtime_error(std::string("No font for ") + family);
    return file;
}

}  // namespace

FontFace::FontFace(const std::string& file, int index) {
    if (FT_New_Face(FreeType(), file.c_str(), index, &face) != 0) throw std::runtime_error("No font in " + file);
    hb_blob_t* blob = hb_blob_create_from_file(file.c_str());
    hb_face_t* hbFace = hb_face_create(blob, static_cast<unsigned>(index));
    shaper = hb_font_create(hbFace);
    // The font keeps a reference to the face, and the face one to the blob, so both live on until
    // the destructor releases the font.
    hb_face_destroy(hbFace);
    hb_blob_destroy(blob);
}

FontFace::~FontFace() {
    hb_font_destroy(shaper);
    FT_Done_Face(face);
}

bool FontFace::Has(char32_t character) const {
    // Glyph 0 is what a font shows for a character that it lacks.
    return FT_Get_Char_Index(face, character) != 0;
}

// The whole text goes into the buffer, so that letters which join see their neighbours. Clusters
// therefore count from the start of the text and not from begin.
void FontFace::Shape(std::u32string_view text, std::size_t begin, std::size_t end,
                     std::vector<ShapedLetter>& letters) const {
    hb_buffer_t* buffer = hb_buffer_create();
    hb_buffer_add_utf32(buffer, reinterpret_cast<const std::uint32_t*>(text.data()), static_cast<int>(text.size()),
                        static_cast<unsigned>(begin), static_cast<int>(end - begin));
    hb_buffer_guess_segment_properties(buffer);
    // A name may be typed in any script; ours all run this way, and lines are set for that.
    hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
    // Without ligatures a caret can stand between any two characters.
    constexpr hb_feature_t NoLigatures{HB_TAG('l', 'i', 'g', 'a'), 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END};
    hb_shape(shaper, buffer, &NoLigatures, 1);

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, nullptr);
    // The shaper keeps its default scale, which is font units: an advance of 600 at 1000 units per
    // em becomes 0.6.
    const float unit = 1.0f / static_cast<float>(face->units_per_EM);
    for (unsigned i = 0; i < count; ++i) {
        const hb_glyph_position_t& position = positions[i];
        letters.push_back(
            {infos[i].codepoint, infos[i].cluster, static_cast<float>(position.x_advance) * unit,
             Vector2(static_cast<float>(position.x_offset), static_cast<float>(position.y_offset)) * unit});
    }
    hb_buffer_destroy(buffer);
}

// Leans the outline first and strokes it afterwards, so that the border has the same width all
// round a slanted letter. A glyph that fails to load gives an image without pixels, as a blank one
// does.
LetterImage FontFace::Draw(std::uint32_t glyph, const LetterLook& look) const {
    FT_Set_Char_Size(face, 0, ToFixed(look.PixelSize), 72, 72);
    if (FT_Load_Glyph(face, glyph, FT_LOAD_NO_BITMAP | FT_LOAD_NO_HINTING) != 0) return {};
    FT_Glyph shape = nullptr;
    if (FT_Get_Glyph(face->glyph, &shape) != 0) return {};
    if (look.IsSlanted) {
        // In 16.16 fixed point: x gains about 0.2 of y, so a point 10 pixels above the baseline
        // moves 2 to the right and the baseline stays.
        FT_Matrix lean{0x10000, 0x3400, 0, 0x10000};  // about twelve degrees
        FT_Glyph_Transform(shape, &lean, nullptr);
    }
    if (look.Outline > 0) {
        FT_Stroker stroker = nullptr;
        FT_Stroker_New(FreeType(), &stroker);
        FT_Stroker_Set(stroker, ToFixed(look.Outline), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        // Takes only the outer border, which leaves the body of the letter filled, and frees the
        // glyph that it replaces.
        FT_Glyph_StrokeBorder(&shape, stroker, 0, 1);
        FT_Stroker_Done(stroker);
    }
    FT_Vector shift{ToFixed(look.Shift), 0};
    LetterImage image;
    if (FT_Glyph_To_Bitmap(&shape, FT_RENDER_MODE_NORMAL, &shift, 1) == 0) {
        const auto* drawn = reinterpret_cast<const FT_BitmapGlyphRec_*>(shape);
        const FT_Bitmap& pixels = drawn->bitmap;
        const int width = static_cast<int>(pixels.width);
        const int height = static_cast<int>(pixels.rows);
        // One clear pixel all round, for letters that are turned or enlarged.
        image.Pixels = Bitmap(width + 2, height + 2);
        // FreeType's top is the height of the uppermost row above the baseline. With a top of 10
        // and a height of 12 the letter ends at -2, and the clear border at -3.
        image.Corner = {static_cast<float>(drawn->left - 1), static_cast<float>(drawn->top - height - 1)};
        for (int y = 0; y < height; ++y) {
            const unsigned char* from = pixels.buffer + static_cast<std::ptrdiff_t>(height - 1 - y) * pixels.pitch;
            Pixel* to = image.Pixels.Row(y + 1) + 1;
            for (int x = 0; x < width; ++x) to[x] = {from[x], from[x], from[x], from[x]};
        }
        // Otherwise a blank glyph would keep its clear border as an image.
        if (width == 0 || height == 0) image.Pixels = {};
    }
    FT_Done_Glyph(shape);
    return image;
}

Fonts& Fonts::Installed() {
    FreeType();  // made before the fonts, so that it outlives them
    static Fonts fonts;
    return fonts;
}

// The other family moves to second place and still serves as a fallback. Only pointers change, so
// faces that are already open stay valid.
void Fonts::Use(Lettering lettering) {
    families[0] = lettering == Lettering::Plain ? &plain : &round;
    families[1] = lettering == Lettering::Plain ? &round : &plain;
}

// Where no family has the character, the face of the first one is returned, so Face is never null.
Fonts::Choice Fonts::FaceFor(char32_t character, bool isBold, bool isItalic) {
    for (Family* family : families) {
        const FontFace& face = Open(*family, isBold);
        if (face.Has(character)) return {&face, isItalic};
    }
    return {&Open(*families.front(), isBold), isItalic};
}

// Loads a face at its first use and keeps it. Its address then stays the same, which the
// comparison of choices relies on. If loading throws, the next call tries again.
FontFace& Fonts::Open(Family& family, bool isBold) {
    std::unique_ptr<FontFace>& face = family.Faces[isBold ? 1 : 0];
    if (face == nullptr) {
        const bool isOurs = family.Title != nullptr;
        const FontFile file = isOurs ? FontFile{std::string(FONTS "/") + (isBold ? family.Title : family.Text)}
                                     : FindFont(family.Text, isBold);
        face = std::make_unique<FontFace>(file.Path, file.Index);
    }
    return *face;
}

}  // namespace Engine
