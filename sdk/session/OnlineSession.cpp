/*
 * Counts the seconds of live brushing, packet by packet. Start(), Pause() and Finish() move the
 * state; a call that doesn't fit the present state is logged and changes nothing. Update() adds
 * the time since lastUpdate to the stats, but only while the session is in progress.
 */
#include "sdk/session/OnlineSession.h"

#include <algorithm>
#include <chrono>
#include <utility>

#include "engine/core/Guid.h"
#include "engine/core/Loop.h"
#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK {

using Core::LogDebug;

OnlineSession::OnlineSession(const Core::SdkFeatureFlags& features) : collector(features) {
    Id = Engine::Guid::New().ToString();
}

void OnlineSession::Start() {
    switch (state) {
        case SessionState::None:
            StartTime = EndTime = Engine::Loop::Current().UtcNow();
            startedAt = Engine::Loop::Current().Now();
            // So the first packet counts from the start. Resuming leaves lastUpdate alone: the
            // next packet counts from the last one that came during the pause, if there was one.
            lastUpdate = startedAt;
            state = SessionState::InProgress;
            return LogDebug("Online session started.");
        case SessionState::InProgress:
            return LogDebug("Online session already started.");
        case SessionState::Paused:
            state = SessionState::InProgress;
            return LogDebug("Online session resumed.");
        case SessionState::Finished:
            return LogDebug("Cannot restart a finished session.");
    }
}

void OnlineSession::Pause() {
    if (state == SessionState::Paused) return LogDebug("Online session already paused.");
    if (state != SessionState::InProgress) return LogDebug("Can't pause, online session not started.");
    state = SessionState::Paused;
    // Otherwise the first packet after a pause without packets would count the whole pause as
    // brushing.
    StopClock();
    LogDebug("Online session paused.");
}

void OnlineSession::Finish() {
    if (state != SessionState::InProgress && state != SessionState::Paused) {
        return LogDebug("Can't finish, online session not started.");
    }
    state = SessionState::Finished;
    LogDebug("Online session finished.", Describe());
}

void OnlineSession::Update(const Core::DeviceStatus& status) {
    const Engine::SteadyTime now = Engine::Loop::Current().Now();
    // Moved in any state, so packets during a pause keep the clock going without adding seconds.
    // Empty after StopClock(): then there is no earlier packet to count from.
    const auto last = std::exchange(lastUpdate, now);
    // The phone's clock may have been set back meanwhile.
    EndTime = std::max(Engine::Loop::Current().UtcNow(),
                       StartTime + std::chrono::duration_cast<Engine::Ticks>(now - startedAt));
    if (state != SessionState::InProgress || !last) return;

    const double seconds = std::chrono::duration<double>(now - *last).count();
    Stats.Direction.UpdateTime(status.BrushingDirection, seconds);
    Stats.Speed.UpdateTime(status.BrushingDirection, status.BrushingSpeed, seconds);
    Stats.Pressure.UpdateTime(status.BrushingDirection, status.BrushingPressure, seconds);
    Stats.Region.UpdateTime(status.BrushingRegion, seconds);
    Stats.Region.UpdateTechnicalScore(status.BrushingRegion, status.TechnicalScore, seconds);
}

}  // namespace Molarix::Mobile::SDK
