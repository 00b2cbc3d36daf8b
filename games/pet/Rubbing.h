#pragma once

#include "app/shell/Namespace.h"
#include "engine/core/Geometry.h"

namespace App {

// Tells a finger that strokes from one that rests: it has moved a moment ago.
class Rubbing {
public:
    explicit Rubbing(float memorySeconds) : memory(memorySeconds) {}

    void Begin(Vector2 at) {
        last = at;
        left = 0;
    }
    bool Move(Vector2 at, float seconds) {
        left = at != last ? memory : left - seconds;
        last = at;
        return left > 0;
    }

private:
    const float memory;
    float left = 0;
    Vector2 last;
};

}  // namespace App
