#pragma once

#include <algorithm>
#include <cmath>

#include "app/shell/Namespace.h"
#include "engine/core/Loop.h"

namespace App {

// Softly from one value to the other and back, again and again; a cycle is 2 long.
inline float Swing(float from, float to, float x) {
    const float p = std::clamp(1 - std::abs(std::fmod(x, 2.0f) - 1), 0.0f, 1.0f);
    return from + (to - from) * p * p * (3 - 2 * p);
}

// The same by the clock: all that has one speed moves in step.
inline float PingPong(float from, float to, float speed) {
    return Swing(from, to, Seconds(Loop::Current().GameTime()) * speed);
}

}  // namespace App
