#pragma once

#include <cstdint>
#include <string>

#include "engine/core/Time.h"
#include "sdk/core/logging/LogContext.h"
#include "sdk/session/SessionStats.h"

namespace Molarix::Mobile::SDK {

// Recorded live while a game runs, or by the brush alone and read back later.
enum class SessionType { Online, Offline };

// One stretch of brushing on one brush.
struct BrushingSession {
    static constexpr int MinTargetDuration = 120;
    static constexpr int MaxTargetDuration = 300;

    std::string Id;  // 32 hexadecimal digits
    SessionType Type = SessionType::Online;
    Engine::Instant StartTime{};
    Engine::Instant EndTime{};
    bool TimestampValid = true;       // false when the brush did not know what time it was
    std::uint32_t TimeSinceBoot = 0;  // what the brush's clock showed when the session was read back
    int TargetDuration = 0;           // seconds; 0 until one is set
    SessionStats Stats;

    float GetDuration() const { return Stats.GetDuration(); }

    // Keeps to what a brushing can reasonably last.
    void SetTargetDuration(int seconds);

    Core::LogContext Describe() const;
};

}  // namespace Molarix::Mobile::SDK
