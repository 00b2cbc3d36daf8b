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
// nobody can set. Pauses and lost connections are no brushing. It ends with the last packet: whoever
// leaves the app in the evening may finish it next morning.
class OnlineSession final : public BrushingSession {
public:
    explicit OnlineSession(const Core::SdkFeatureFlags& features);

    SessionState GetState() const { return state; }
    BrushDataCollector& GetDataCollector() { return collector; }

    void Start();  // or goes on after a pause
    void Pause();
    void Finish();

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
