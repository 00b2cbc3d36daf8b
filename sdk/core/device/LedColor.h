#pragma once

#include <cmath>

namespace Molarix::Mobile::SDK::Core {

// The colour of a brush's light, each channel from 0 to 1.
struct LedColor {
    float R = 0;
    float G = 0;
    float B = 0;

    // A difference that no eye sees makes no other colour.
    bool operator==(const LedColor& other) const {
        constexpr float tolerance = 0.0001f;
        return std::abs(R - other.R) <= tolerance && std::abs(G - other.G) <= tolerance &&
               std::abs(B - other.B) <= tolerance;
    }
};

}  // namespace Molarix::Mobile::SDK::Core
