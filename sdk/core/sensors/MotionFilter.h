#pragma once

#include <cmath>
#include <utility>

#include "engine/core/Geometry.h"

namespace Molarix::Mobile::SDK::Core {

// Takes the vectors of a sensor apart: into the pull that stays the same while a hand brushes,
// and the movement on top of it. All filters are first-order low-passes.
class MotionFilter {
public:
    Engine::Vector3 RawFiltered;      // slow
    Engine::Vector3 Gravity;          // fast
    Engine::Vector3 GravityFiltered;  // the fast one, smoothed once more
    Engine::Vector3 LinearFiltered;   // how far the vector swings around the fast one, for each axis

    void Feed(Engine::Vector3 sample) {
        RawFiltered = RawFiltered * 0.9177f + sample * 0.0823f;
        Gravity = Gravity * 0.3552f + sample * 0.6448f;
        GravityFiltered = GravityFiltered * 0.8957f + Gravity * 0.1043f;
        const Engine::Vector3 linear = sample - Gravity;
        const Engine::Vector3 swing(std::abs(linear.X), std::abs(linear.Y), std::abs(linear.Z));
        LinearFiltered = LinearFiltered * 0.8957f + swing * 0.1043f;
    }

    // Only where the vector points, and as if the first one had always been there. One without a
    // direction is left out: it would spoil the filters for ever.
    void FeedDirection(Engine::Vector3 vector) {
        const Engine::Vector3 direction = vector.Normalised();
        if (direction == Engine::Vector3()) return;
        if (!std::exchange(isSeeded, true)) RawFiltered = Gravity = GravityFiltered = direction;
        Feed(direction);
    }

private:
    bool isSeeded = false;
};

}  // namespace Molarix::Mobile::SDK::Core
