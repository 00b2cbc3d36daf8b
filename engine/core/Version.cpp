/*
 * Reads and writes dotted versions; a component that is not there stays Missing in both
 * directions.
 */
#include "engine/core/Version.h"

#include <charconv>

namespace Engine {

std::optional<Version> Version::Parse(std::string_view text) {
    Version version(0, 0);
    std::size_t count = 0;
    const char* position = text.data();
    const char* const end = position + text.size();
    while (count < version.components.size()) {
        // Tested by hand because from_chars would take a minus sign.
        if (position == end || *position < '0' || *position > '9') return std::nullopt;
        const auto [next, error] = std::from_chars(position, end, version.components[count++]);
        if (error != std::errc()) return std::nullopt;
        // The text may end after the second component or later: 1.2 is a version, 1 is not.
        if (next == end) return count >= 2 ? std::optional(version) : std::nullopt;
        if (*next != '.') return std::nullopt;
        position = next + 1;
    }
    // Reached when a point follows the fourth component.
    return std::nullopt;
}

std::string Version::ToString() const {
    std::string text = std::to_string(components[0]);
    for (std::size_t i = 1; i < components.size() && components[i] != Missing; ++i) {
        text += '.' + std::to_string(components[i]);
    }
    return text;
}

}  // namespace Engine
