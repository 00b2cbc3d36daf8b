#pragma once

#include <chrono>
#include <cstdint>
#include <ratio>

namespace Engine {

using namespace std::chrono_literals;

using Duration = std::chrono::nanoseconds;

// Real time since the loop was made; never jumps, whatever happens to the wall clock.
struct SteadyClock {
    using duration = Duration;
    using rep = duration::rep;
    using period = duration::period;
    using time_point = std::chrono::time_point<SteadyClock>;
    static constexpr bool is_steady = true;
};
using SteadyTime = SteadyClock::time_point;

// Wall-clock time in steps of 100 ns, as records and the backends count it.
using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
using Instant = std::chrono::sys_time<Ticks>;

// A date and time as it is written somewhere, wherever that may be. WallTime() stands for none.
using WallTime = std::chrono::local_seconds;

// A date and time as the person at the phone reads it, with the offset valid at that moment.
struct LocalTime {
    Instant Utc;
    std::chrono::seconds Offset{};

    // The local reading as a plain calendar time.
    std::chrono::local_time<Ticks> Wall() const {
        return std::chrono::local_time<Ticks>((Utc + Offset).time_since_epoch());
    }
    bool operator==(const LocalTime&) const = default;
};

template <typename Rep, typename Period>
constexpr float Seconds(std::chrono::duration<Rep, Period> span) {
    return std::chrono::duration_cast<std::chrono::duration<float>>(span).count();
}

template <typename Rep, typename Period>
constexpr std::int64_t Milliseconds(std::chrono::duration<Rep, Period> span) {
    return std::chrono::duration_cast<std::chrono::milliseconds>(span).count();
}

}  // namespace Engine
