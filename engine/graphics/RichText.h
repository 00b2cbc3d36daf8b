#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/graphics/Color.h"

namespace Engine {

struct TextStyle;

// How a stretch of text looks.
struct LetterStyle {
    float Size = 0;
    bool IsBold = false;
    bool IsItalic = false;
    bool IsUnderlined = false;
    bool IsUnbroken = false;  // no line ends in it
    std::optional<Engine::Color> Color;

    bool operator==(const LetterStyle&) const = default;
};

// A text taken apart: its characters without the tags, and the style of each.
struct RichText {
    RichText(std::string_view text, const TextStyle& base);

    const LetterStyle& StyleOf(std::size_t character) const { return Styles[StyleIndex[character]]; }

    std::u32string Characters;
    std::vector<std::size_t> Offsets;  // of each character in the text, and the text's length at the end
    std::vector<std::uint16_t> StyleIndex;
    std::vector<LetterStyle> Styles;
};

}  // namespace Engine
