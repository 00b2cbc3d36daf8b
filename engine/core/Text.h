#pragma once

#include <charconv>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// The parts between the separators; empty ones count.
std::vector<std::string_view> Split(std::string_view text, std::string_view separator);
inline std::vector<std::string_view> Split(std::string_view text, char separator) {
    return Split(text, std::string_view(&separator, 1));
}

// The number that the whole text is; nothing for any other text, and for one that is too large.
template <typename Number>
std::optional<Number> ToNumber(std::string_view text) {
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return number;
}

// Without the white space at both ends.
inline std::string_view Trim(std::string_view text) {
    constexpr std::string_view space = " \t\r\n\f\v";
    const std::size_t start = text.find_first_not_of(space);
    if (start == text.npos) return {};
    return text.substr(start, text.find_last_not_of(space) - start + 1);
}

// Lower-cases the letters A to Z and leaves every other byte as it is.
inline std::string ToLower(std::string_view text) {
    std::string lower(text);
    for (char& letter : lower) {
        if (letter >= 'A' && letter <= 'Z') letter = static_cast<char>(letter + ('a' - 'A'));
    }
    return lower;
}
inline std::string ToUpper(std::string_view text) {
    std::string upper(text);
    for (char& letter : upper) {
        if (letter >= 'a' && letter <= 'z') letter = static_cast<char>(letter - ('a' - 'A'));
    }
    return upper;
}

// Puts the second text wherever the first one stands.
void Replace(std::string& text, std::string_view what, std::string_view with);

// Takes one character off the front of a text that is not empty; a damaged byte of UTF-8 gives the
// replacement character.
char32_t TakeCharacter(std::string_view& text);

}  // namespace Engine
