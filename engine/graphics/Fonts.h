#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/graphics/Bitmap.h"

struct FT_FaceRec_;
struct hb_font_t;

namespace Engine {

// A letter as it comes out of shaping; lengths are for a font size of 1.
struct ShapedLetter {
    std::uint32_t Glyph = 0;
    std::uint32_t Cluster = 0;  // index of the first character that it stands for
    float Advance = 0;
    Vector2 Offset;
};

// How a letter is drawn into pixels.
struct LetterLook {
    float PixelSize = 0;
    float Outline = 0;  // pixels that are added all round
    float Shift = 0;    // to the right, less than a pixel
    bool IsSlanted = false;
};

// White pixels with premultiplied alpha, and where their lower left corner lies from the pen.
struct LetterImage {
    Bitmap Pixels;
    Vector2 Corner;
};

// One font file.
class FontFace {
public:
    FontFace(const std::string& file, int index);
    ~FontFace();
    FontFace(const FontFace&) = delete;
    FontFace& operator=(const FontFace&) = delete;

    bool Has(char32_t character) const;
    // Adds the letters for the characters from begin to end; those around are only neighbours.
    void Shape(std::u32string_view text, std::size_t begin, std::size_t end, std::vector<ShapedLetter>& letters) const;
    LetterImage Draw(std::uint32_t glyph, const LetterLook& look) const;

private:
    FT_FaceRec_* face = nullptr;
    hb_font_t* shaper = nullptr;
};

// The letters for Latin and Cyrillic; all other scripts look the same everywhere.
enum class Lettering {
    Round,  // for children
    Plain,  // for adults
};

// The app's fonts, one set for all languages: a letter that the first family does not have
// comes from the next one.
class Fonts {
public:
    struct Choice {
        const FontFace* Face = nullptr;
        bool IsSlanted = false;  // no family has italics: its upright letters are leant over

        bool operator==(const Choice&) const = default;
    };

    // Measures of a line for a font size of 1, the same for every script.
    static constexpr float Ascent = 1.07f;
    static constexpr float Descent = 0.29f;

    // Opened at the first text, for the whole program.
    static Fonts& Installed();

    // For texts that are set from now on: to be said before the first page.
    void Use(Lettering lettering);

    Choice FaceFor(char32_t character, bool isBold, bool isItalic);

private:
    // Either a file of our own for each weight, or what the system has under one name.
    struct Family {
        const char* Text;
        const char* Title;
        std::array<std::unique_ptr<FontFace>, 2> Faces = {};  // 1: bold
    };

    static FontFace& Open(Family& family, bool isBold);

    Family round{"nunito-0.4.2/Nunito_600SemiBold.ttf", "nunito-0.4.2/Nunito_800ExtraBold.ttf"};
    Family plain{"montserrat-0.4.2/Montserrat_600SemiBold.ttf", "montserrat-0.4.2/Montserrat_800ExtraBold.ttf"};
    Family japanese{"m-plus-rounded-1c-0.4.4/MPLUSRounded1c_500Medium.ttf",
                    "m-plus-rounded-1c-0.4.4/MPLUSRounded1c_800ExtraBold.ttf"};
    Family korean{"Noto Sans CJK KR", nullptr};  // and most others
    Family rest{"Noto Sans", nullptr};
    std::array<Family*, 5> families{&round, &plain, &japanese, &korean, &rest};
};

}  // namespace Engine
