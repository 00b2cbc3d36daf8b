#pragma once

#include <cstddef>
#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/graphics/Color.h"
#include "engine/graphics/Fonts.h"

namespace Engine {

enum class TextAlignment { Left, Center, Right };

struct TextStyle {
    float Size = 36;
    bool IsBold = false;
    bool IsItalic = false;
    bool IsUnderlined = false;
    TextAlignment Alignment = TextAlignment::Left;
    float LineSpacing = 1;
    // Understands <b>, <i>, <u>, <color=#RRGGBB>, <size=40> or <size=80%>, <br>, <nobr>
    // and, for a plain "<", <lt>.
    bool IsRich = true;

    bool operator==(const TextStyle&) const = default;
};

// A text set in lines, ready to be measured and drawn.
//
// The origin is the upper left corner; y points up, so that everything lies below zero.
class TextLayout {
public:
    static constexpr float NoLimit = std::numeric_limits<float>::infinity();

    struct Letter {
        const FontFace* Face;
        std::uint32_t Glyph;
        Vector2 Position;  // of the pen, on the base line
        float Size;
        bool IsSlanted;
        std::optional<Engine::Color> Color;  // where the text itself names one
    };
    struct Line {
        Rect Area;
        std::optional<Engine::Color> Color;
    };

    TextLayout() = default;
    // Lines that would be longer than the width are broken.
    TextLayout(std::string_view text, const TextStyle& style, float width = NoLimit);

    // The largest size between the two at which the text fits into the box without breaking a
    // word; the smaller one if none does.
    static float FittingSize(std::string_view text, TextStyle style, Vector2 box, float smallest, float largest);

    Vector2 Size() const { return size; }
    const std::vector<Letter>& Letters() const { return letters; }
    const std::vector<Line>& Underlines() const { return underlines; }
    std::size_t LineCount() const { return lineCount; }

    // For input fields: where a caret stands before the byte at that offset of a plain text
    // (the upper end of it), and the offset of the place nearest to a point.
    Vector2 CaretAt(std::size_t offset) const;
    std::size_t OffsetAt(Vector2 point) const;

private:
    class Setter;

    struct Caret {
        std::size_t Offset;
        Vector2 Top;
    };

    std::vector<Letter> letters;
    std::vector<Line> underlines;
    std::vector<Caret> carets;  // one for each character and one for the end
    Vector2 size;
    std::size_t lineCount = 0;
    float lineHeight = 0;
    bool breaksWords = false;  // where a word alone is longer than a line
};

}  // namespace Engine
