#pragma once

#include <algorithm>

#include "app/shell/Namespace.h"
#include "engine/graphics/Color.h"

namespace App {

// What evening does to a picture's colours while a child brushes: nothing at first, then it is more
// and more dusk. Progress goes from 0 to 1.
constexpr Color DayLight(float progress) {
    constexpr Color dusk = Color::Rgb(0xb3a2e0);
    constexpr float noon = 0.3f;
    return Mix(Colors::White, dusk, std::max(0.0f, progress - noon) / (1 - noon));
}

}  // namespace App
