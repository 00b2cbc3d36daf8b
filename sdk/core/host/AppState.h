#pragma once

#include "engine/core/Event.h"
#include "engine/core/Ref.h"

namespace Molarix::Mobile::SDK::Core {

enum class AppState {
    None,
    Paused,
    Defocused,
    DelayingDefocus,
    InputFieldFocused,
    Started,
    Focused,
    Resumed,
    Quitting,
};

struct AppStateChange {
    Core::AppState AppState;
    Core::AppState Previous;
};

// Where the app is in its life, as the SDK's components see it.
//
// A short loss of focus is not announced as a loss; a pause that follows one is announced as
// Defocused first, so that listeners need to know that state alone.
class AppStateTracker : public Engine::Tracked {
public:
    Engine::Event<AppStateChange> AppStateChanged;

    AppState GetAppState() const { return state; }
    AppState GetAppStatePrevious() const { return previous; }

    // In the foreground: brushes may be created, sought and connected.
    bool IsActive() const { return state >= AppState::Started && state <= AppState::Resumed; }

    void ChangeAppState(AppState next);

private:
    AppState state = AppState::None;
    AppState previous = AppState::None;
};

}  // namespace Molarix::Mobile::SDK::Core
