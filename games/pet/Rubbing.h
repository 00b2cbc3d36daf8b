#pragma once

#include "app/shell/Namespace.h"
#include "engine/core/Geometry.h"

namespace App {

// Tells a finger that strokes from one that rests: it has to have left the place where it was a while ago.
class Rubbing {
public:
    explicit Rubbing(float memorySeconds) : memory(memorySeconds) {}

    void Begin(Vector2 at) { start = last = at; }
    bool Move(Vector2 at, float seconds) {
        left -= seconds;
        if (left <= 0) {
            start = last;
            left = memory;
        }
        last = at;
        return at != start;
    }

private:
    const float memory;
    float left = 0;
    Vector2 start;
    Vector2 last;
};

}  // namespace App
