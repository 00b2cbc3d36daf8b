#pragma once

#include <memory>

#include "engine/core/Event.h"
#include "sdk/session/OnlineSession.h"

namespace Molarix::Mobile::SDK {

struct OnlineSessionStateChange {
    OnlineSession& Session;
    SessionState State;
    SessionState PreviousState;
};

// The online sessions of one brush: one at a time, the last one kept until the next begins.
class OnlineSessionsProvider {
public:
    explicit OnlineSessionsProvider(const Core::SdkFeatureFlags& features) : features(features) {}

    // Also raised when a finished session is finished again.
    Engine::Event<OnlineSessionStateChange> OnlineSessionStateChanged;

    OnlineSession* GetLastOnlineSession() const { return last.get(); }

    void StartOnlineSession();
    void PauseOnlineSession();
    void ResumeOnlineSession();
    void FinishOnlineSession();

private:
    SessionState GetState() const { return last != nullptr ? last->GetState() : SessionState::None; }
    void Change(void (OnlineSession::*step)());

    const Core::SdkFeatureFlags& features;
    std::unique_ptr<OnlineSession> last;
};

}  // namespace Molarix::Mobile::SDK
