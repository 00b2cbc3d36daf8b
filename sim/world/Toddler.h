#pragma once

#include <cstdint>

#include "engine/core/Geometry.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"

namespace Sim {

class World;

// Has got hold of the phone: taps what is bright and what isn't, drags, holds, presses Back and
// comes with several fingers. The same seed does the same.
class Toddler {
public:
    Toddler(World& world, std::uint64_t seed) : world(world), random(seed) {}

    // Until the time is over or the app has been ended.
    void Play(Engine::Duration time);

private:
    void Act();
    Engine::Vector2 PointAnywhere();
    Engine::Vector2 PointOfSomething();

    World& world;
    Engine::Random random;
};

}  // namespace Sim
