#pragma once

#include "engine/core/Loop.h"

namespace Sim {

// The backends go by the clock of those who ask.
inline Engine::WallTime Now() {
    return std::chrono::floor<std::chrono::seconds>(Engine::Loop::Current().LocalNow().Wall());
}
inline Engine::WallTime Today() {
    return std::chrono::floor<std::chrono::days>(Now());
}

}  // namespace Sim
