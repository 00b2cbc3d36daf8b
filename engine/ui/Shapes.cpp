/*
 * Writes each shape as a small SVG text, which Draw parses into a sprite and keeps under that very
 * text. The stretchable shapes choose their side and border together, so that the corners lie in
 * the border and a strip of 4 is left in the middle to stretch. Circles and icons have no border
 * and scale as a whole.
 */
#include "engine/ui/Shapes.h"

#include <fmt/format.h>

#include <map>
#include <string>

namespace Engine::Shapes {

namespace {

// One sprite for each drawing, however often it is asked for.
Sprite Draw(float side, float border, const std::string& inner) {
    static std::map<std::string, Sprite> drawn;
    const std::string svg = fmt::format(
        R"(<svg xmlns="http://www.w3.org/2000/svg" width="{0}" height="{0}" fill="#fff">{1}</svg>)", side, inner);
    // The border is not part of the key, so the text must settle it: the same text with another
    // border would get the sprite made first.
    Sprite& sprite = drawn[svg];
    if (!sprite) sprite = Sprite({.Picture = Drawing::Parse(ToBytes(svg)), .Border = {border, border, border, border}});
    return sprite;
}

}  // namespace

Sprite Rounded(float radius) {
    // A radius of 20 gives a side of 44: two corners of 20 and the 4 between them.
    const float side = 2 * radius + 4;
    return Draw(side, radius, fmt::format(R"(<rect width="{0}" height="{0}" rx="{1}"/>)", side, radius));
}

Sprite Frame(float radius, float width) {
    const float side = 2 * radius + 4;
    // A stroke lies half on each side of its path, so the path moves in by half the width. For
    // radius 20 and width 4 it starts at 2 with a radius of 18, and the outer edge keeps 20.
    return Draw(side, radius,
                fmt::format(R"(<rect x="{0}" y="{0}" width="{1}" height="{1}" rx="{2}" fill="none" )"
                            R"(stroke="#fff" stroke-width="{3}"/>)",
                            width / 2, side - width, radius - width / 2, width));
}

Sprite Shadow(float radius, float reach) {
    // For radius 20 and reach 10 the square is 64 and the side 84. The border of 40 holds the
    // outer blur, the corner and the blur that reaches inwards.
    const float inner = 2 * radius + 2 * reach + 4;
    const float side = inner + 2 * reach;
    // The filter's area is three times the square, as the default of a tenth beyond each side
    // could cut the blur off. The deviation of reach / 2.5 lets it fade out at about the reach.
    return Draw(
        side, radius + 2 * reach,
        fmt::format(R"(<filter id="s" x="-1" y="-1" width="3" height="3"><feGaussianBlur stdDeviation="{0}"/></filter>)"
                    R"##(<rect x="{1}" y="{1}" width="{2}" height="{2}" rx="{3}" filter="url(#s)"/>)##",
                    reach / 2.5f, reach, inner, radius));
}

Sprite Circle() {
    return Draw(128, 0, R"(<circle cx="64" cy="64" r="64"/>)");
}

Sprite Of(Icon icon) {
    const auto line = [](const char* path) {
        return Draw(100, 0,
                    fmt::format(R"(<path d="{}" fill="none" stroke="#fff" stroke-width="16" )"
                                R"(stroke-linecap="round" stroke-linejoin="round"/>)",
                                path));
    };
    switch (icon) {
        case Icon::Check:
            return line("M20 54l21 22 39-50");
        case Icon::Cross:
            return line("M24 24l52 52M76 24l-52 52");
        case Icon::Left:
            return line("M62 18L30 50l32 32");
        case Icon::Right:
            return line("M38 18l32 32-32 32");
        case Icon::Down:
            return line("M18 38l32 32 32-32");
        case Icon::Star:
            return Draw(100, 0,
                        R"(<path d="M50 8l13 27 29 4-21 21 5 30-26-14-26 14 5-30L8 39l29-4z" stroke="#fff" )"
                        R"(stroke-width="8" stroke-linejoin="round"/>)");
        case Icon::Heart:
            return Draw(100, 0,
                        R"(<path d="M50 88C8 58 8 36 12 28c8-17 29-16 38 0 9-16 30-17 38 0 4 8 4 30-38 60z"/>)");
    }
    return {};
}

}  // namespace Engine::Shapes
