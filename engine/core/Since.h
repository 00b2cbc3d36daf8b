#pragma once

#include "engine/core/Loop.h"

namespace Engine {

// How much real time has passed since then.
inline Duration Since(SteadyTime start) {
    return Loop::Current().Now() - start;
}

}  // namespace Engine
