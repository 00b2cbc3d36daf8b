#pragma once

#include <chrono>
#include <cstdint>

#include "engine/core/Since.h"

namespace Sim {

// Counts seconds since 2017 once the app has set it, and seconds since the start until then.
class Clock {
public:
    static constexpr Engine::Instant Epoch = std::chrono::sys_days(std::chrono::year(2017) / 1 / 1);

    bool IsSet() const { return isSet; }
    std::uint32_t Now() const {
        const Engine::Duration passed = Engine::Since(since);
        return base + static_cast<std::uint32_t>(std::chrono::floor<std::chrono::seconds>(passed).count());
    }

    // As the brush writes it into its memory: the highest bit marks a time that is not set.
    std::uint32_t Stamp() const { return Now() | (isSet ? 0 : 1u << 31); }

    void Set(std::uint32_t seconds) { *this = Clock(seconds, true); }
    void Restart() { *this = Clock(); }

    Clock() = default;

private:
    Clock(std::uint32_t base, bool isSet) : base(base), isSet(isSet) {}

    Engine::SteadyTime since = Engine::Loop::Current().Now();
    std::uint32_t base = 0;
    bool isSet = false;
};

}  // namespace Sim
