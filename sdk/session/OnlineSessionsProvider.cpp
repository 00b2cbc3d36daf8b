/*
 * Moves the online session of a brush from state to state and tells the listeners. A new session
 * is made only when none is in progress or paused; the other calls need one that exists. Each step
 * goes through Change(), which raises the event even if the state stayed the same, so a call that
 * is to be silent has to return before it.
 */
#include "sdk/session/OnlineSessionsProvider.h"

#include <utility>

#include "engine/core/Loop.h"
#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK {

using Core::LogDebug;

void OnlineSessionsProvider::StartOnlineSession() {
    if (GetState() == SessionState::InProgress || GetState() == SessionState::Paused) {
        return LogDebug("Online session already in progress.");
    }
    // Somebody may just be hearing of the old session's end.
    Engine::Loop::Current().Retire(std::exchange(last, std::make_unique<OnlineSession>(features)));
    Change(&OnlineSession::Start);
}

void OnlineSessionsProvider::PauseOnlineSession() {
    if (last == nullptr) return LogDebug("Online session not started.");
    if (GetState() != SessionState::InProgress) return LogDebug("Online session is not in progress.");
    Change(&OnlineSession::Pause);
}

void OnlineSessionsProvider::ResumeOnlineSession() {
    if (last == nullptr) return LogDebug("Online session not started.");
    if (GetState() != SessionState::Paused) return LogDebug("Online session is not paused.");
    // From Paused, Start() goes on with the same session and keeps its id, start time and seconds.
    Change(&OnlineSession::Start);
}

void OnlineSessionsProvider::FinishOnlineSession() {
    if (last == nullptr) return LogDebug("Online session not started.");
    Change(&OnlineSession::Finish);
}

void OnlineSessionsProvider::Change(void (OnlineSession::*step)()) {
    OnlineSession& session = *last;
    // Has to be read before the step, which overwrites it.
    const SessionState previous = session.GetState();
    (session.*step)();
    const SessionState state = session.GetState();
    LogDebug("Online session state changed.",
             {{"SessionId", session.Id}, {"previousState", previous}, {"State", state}});
    OnlineSessionStateChanged.Raise({session, state, previous});
}

}  // namespace Molarix::Mobile::SDK
