/*
 * Decodes UTF-8 one character at a time, and splits and replaces by plain byte search; the decoder
 * and Split work on views and copy no text.
 */
#include "engine/core/Text.h"

#include <cstddef>

namespace Engine {

char32_t TakeCharacter(std::string_view& text) {
    constexpr char32_t unreadable = 0xfffd;
    const auto first = static_cast<unsigned char>(text.front());
    // The lead byte tells the length; 0 marks a byte that cannot begin a character.
    const std::size_t length = first < 0x80   ? 1
                               : first < 0xc2 ? 0
                               : first < 0xe0 ? 2
                               : first < 0xf0 ? 3
                               : first < 0xf5 ? 4
                                              : 0;
    // Keeps the payload bits of the lead byte: C3 A9 gives 3, then 3 << 6 | 0x29 = 0xE9.
    char32_t value = length <= 1 ? first : first & (0xffu >> (length + 1));
    bool isSound = length > 0 && length <= text.size();
    for (std::size_t i = 1; isSound && i < length; ++i) {
        const auto next = static_cast<unsigned char>(text[i]);
        isSound = (next & 0xc0) == 0x80;
        value = value << 6 | (next & 0x3f);
    }
    const bool isSurrogate = value >= 0xd800 && value < 0xe000;
    isSound = isSound && !isSurrogate && value <= 0x10ffff;
    // After damage one byte goes, so that reading starts anew at the next.
    text.remove_prefix(isSound ? length : 1);
    return isSound ? value : unreadable;
}

std::vector<std::string_view> Split(std::string_view text, std::string_view separator) {
    std::vector<std::string_view> parts;
    for (std::size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + separator.size())) {
        parts.push_back(text.substr(0, end));
    }
    parts.push_back(text);
    return parts;
}

void Replace(std::string& text, std::string_view what, std::string_view with) {
    // Goes on behind the inserted text, so that putting "aa" for "a" comes to an end.
    for (std::size_t place = 0; (place = text.find(what, place)) != std::string::npos; place += with.size()) {
        text.replace(place, what.size(), with);
    }
}

}  // namespace Engine
