#pragma once

#include <optional>

#include "engine/core/Time.h"
#include "sdk/core/device/DeviceStatus.h"
#include "sdk/session/BrushDataCollector.h"
#include "sdk/session/BrushingSession.h"

namespace Molarix::Mobile::SDK {

enum class SessionState { None, InProgress, Paused, Finished };

// A session that is recorded live.
//
// Each status packet of the brush counts the time since the packet before it, on a clock that
// nobody can set. Pauses and lost connections are no brushing.
class OnlineSession final : public BrushingSession {
public:
    explicit OnlineSession(const Core::SdkFeatureFlags& features);

    SessionState GetState() const { return state; }
    BrushDataCollector& GetDataCollector() { return collector; }

    void Start();  // or goes on after a pause
    void Pause();
    void Finish();
    // Sets the end time, for those who store the session before it is finished; it may have rested at last.
    void End(Engine::Duration rest = {});

    void Update(const Core::DeviceStatus& status);
    // After a lost connection: the next packet only starts the clock again.
    void StopClock() { lastUpdate.reset(); }

private:
    SessionState state = SessionState::None;
    Engine::SteadyTime startedAt{};
    std::optional<Engine::SteadyTime> lastUpdate;
    BrushDataCollector collector;
};

}  // namespace Molarix::Mobile::SDK
