#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

namespace Engine {

// A colour with straight alpha. As a tint it may go above 1: the picture is made brighter
// before the result is cut off at white.
struct Color {
    float R = 1;
    float G = 1;
    float B = 1;
    float A = 1;

    // Color::Rgb(0x153c7b)
    static constexpr Color Rgb(std::uint32_t rgb, float alpha = 1) {
        return {static_cast<float>(rgb >> 16 & 0xff) / 255, static_cast<float>(rgb >> 8 & 0xff) / 255,
                static_cast<float>(rgb & 0xff) / 255, alpha};
    }
    // "RRGGBB" or "RRGGBBAA", with or without "#"; nothing for any other text.
    static std::optional<Color> Parse(std::string_view hexadecimal);

    constexpr Color WithAlpha(float alpha) const { return {R, G, B, alpha}; }
    constexpr Color operator+(Color b) const { return {R + b.R, G + b.G, B + b.B, A + b.A}; }
    constexpr Color operator-(Color b) const { return {R - b.R, G - b.G, B - b.B, A - b.A}; }
    constexpr Color operator*(Color b) const { return {R * b.R, G * b.G, B * b.B, A * b.A}; }
    constexpr Color operator*(float factor) const { return {R * factor, G * factor, B * factor, A * factor}; }
    constexpr bool operator==(const Color&) const = default;
};

constexpr Color Mix(Color from, Color to, float amount) {
    return from + (to - from) * amount;
}

namespace Colors {
inline constexpr Color White{1, 1, 1, 1};
inline constexpr Color Black{0, 0, 0, 1};
inline constexpr Color Clear{1, 1, 1, 0};
}  // namespace Colors

}  // namespace Engine
