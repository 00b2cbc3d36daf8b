/*
 * Reads a colour from six hexadecimal digits, or eight with alpha last.
 */
#include "engine/graphics/Color.h"

#include <charconv>

namespace Engine {

std::optional<Color> Color::Parse(std::string_view hexadecimal) {
    if (hexadecimal.starts_with('#')) hexadecimal.remove_prefix(1);
    if (hexadecimal.size() != 6 && hexadecimal.size() != 8) return std::nullopt;
    std::uint32_t value = 0;
    const char* end = hexadecimal.data() + hexadecimal.size();
    // Parsing stops at the first character that is no digit, so the text is good only if the end
    // was reached.
    if (std::from_chars(hexadecimal.data(), end, value, 16).ptr != end) return std::nullopt;
    if (hexadecimal.size() == 6) return Rgb(value);
    return Rgb(value >> 8, static_cast<float>(value & 0xff) / 255);
}

}  // namespace Engine
