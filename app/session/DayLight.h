#pragma once

#include <algorithm>

#include "app/shell/Namespace.h"
#include "engine/graphics/Color.h"

namespace App {

// What evening does to a picture's colours while a child brushes: day at first, then rose, and dusk
// at the end. Progress goes from 0 to 1.
constexpr Color DayLight(float progress) {
    constexpr Color rose = Color::Rgb(0xffd9de);
    constexpr Color dusk = Color::Rgb(0xb3a2e0);
    constexpr float noon = 0.3f;
    constexpr float sunset = 0.65f;
    if (progress < sunset) return Mix(Colors::White, rose, std::max(0.0f, progress - noon) / (sunset - noon));
    return Mix(rose, dusk, (progress - sunset) / (1 - sunset));
}

}  // namespace App
