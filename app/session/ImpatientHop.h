#pragma once

#include <cmath>

#include "app/shell/Namespace.h"
#include "engine/core/Geometry.h"

namespace App {

// How high somebody hops, from 0 to 1, who has waited this long for the brush: twice in a row, now and then.
inline float ImpatientHop(float waitedSeconds) {
    const float beat = std::fmod(waitedSeconds, 3.0f);
    return waitedSeconds > 2 && beat < 1 ? std::abs(std::sin(2 * Pi * beat)) : 0;
}

}  // namespace App
