/*
 * Writes values as JSON text as soon as they are handed over, so a context merely joins finished
 * pieces with commas. Quote turns text into plain ASCII with escapes, and Add appends one member
 * to the body that LogContext::JSON puts in braces.
 */
#include "sdk/core/logging/LogContext.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/core/Text.h"

namespace Molarix::Mobile::SDK::Core {

namespace {

// Keeps the type of the number: 0.1f is written as 0.1, but widened to double it would become
// 0.10000000149011612.
template <typename Number>
std::string Format(Number value) {
    // JSON has no number for infinity or NaN, so they are written as strings.
    if (!std::isfinite(value)) return fmt::format("\"{}\"", value);
    return fmt::format("{}", value);
}

// JSON escapes count UTF-16 units.
void AppendEscaped(std::string& json, char32_t letter) {
    if (letter < 0x10000) {
        json += fmt::format("\\u{:04x}", static_cast<unsigned>(letter));
    } else {
        // U+1FAA5 leaves a rest of 0xfaa5: its upper bits, 0x3e, give d83e and its lower ten,
        // 0x2a5, give dea5.
        const unsigned rest = letter - 0x10000;
        json += fmt::format("\\u{:04x}\\u{:04x}", 0xd800 + (rest >> 10), 0xdc00 + (rest & 0x3ff));
    }
}

}  // namespace

LogValue::LogValue(const Engine::Vector3& vector)
    : json(fmt::format("\"({}, {}, {})\"", vector.X, vector.Y, vector.Z)) {}

LogValue::LogValue(const Engine::Quaternion& rotation)
    : json(fmt::format("\"({}, {}, {}, {})\"", rotation.X, rotation.Y, rotation.Z, rotation.W)) {}

std::string LogValue::Quote(std::string_view text) {
    std::string json = "\"";
    while (!text.empty()) {
        const char32_t letter = Engine::TakeCharacter(text);
        constexpr std::u32string_view named = U"\"\\\b\f\n\r\t";
        if (const std::size_t found = named.find(letter); found != named.npos) {
            // Both strings have to keep the same order: a newline is at place 4 in named, and
            // place 4 here is n.
            json += {'\\', "\"\\bfnrt"[found]};
        } else if (letter >= 32 && letter <= 126) {
            json += static_cast<char>(letter);
        } else {
            AppendEscaped(json, letter);
        }
    }
    return json + '"';
}

std::string LogValue::FormatNumber(float value) {
    return Format(value);
}

std::string LogValue::FormatNumber(double value) {
    return Format(value);
}

LogContext& LogContext::Add(std::string_view name, const LogValue& value) {
    if (std::ranges::find(names, name) != names.end()) return *this;
    names.emplace_back(name);
    if (!entries.empty()) entries += ',';
    // The name is not escaped, so it must not hold quotes or backslashes.
    entries.append(1, '"').append(name).append("\":").append(value.JSON());
    return *this;
}

}  // namespace Molarix::Mobile::SDK::Core
