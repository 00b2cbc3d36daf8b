/*
 * Keeps a session's target duration within its limits and describes a session for the log.
 */
#include "sdk/session/BrushingSession.h"

#include <algorithm>

#include "engine/core/Loop.h"
#include "engine/core/TimeText.h"

namespace Molarix::Mobile::SDK {

void BrushingSession::SetTargetDuration(int seconds) {
    // 90 becomes 120 and 1000 becomes 300; even 0 becomes 120, so the value for "none set" can't
    // be brought back through here.
    TargetDuration = std::clamp(seconds, MinTargetDuration, MaxTargetDuration);
}

Core::LogContext BrushingSession::Describe() const {
    using Core::BrushingDirection;
    const Engine::Loop& loop = Engine::Loop::Current();
    // Only the log gets local times; the session's own fields stay as they are.
    return {{"StartTime", ToIsoText(loop.ToLocal(StartTime))},
            {"EndTime", ToIsoText(loop.ToLocal(EndTime))},
            {"TargetDuration", TargetDuration},
            {"UpTime", Stats.Direction.GetTime(BrushingDirection::Up)},
            {"DownTime", Stats.Direction.GetTime(BrushingDirection::Down)},
            {"LeftTime", Stats.Direction.GetTime(BrushingDirection::Left)},
            {"RightTime", Stats.Direction.GetTime(BrushingDirection::Right)},
            {"NoneTime", Stats.Direction.GetTime(BrushingDirection::None)}};
}

}  // namespace Molarix::Mobile::SDK
