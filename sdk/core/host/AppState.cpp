#include "sdk/core/host/AppState.h"

#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK::Core {

void AppStateTracker::ChangeAppState(AppState next) {
    previous = state;
    state = next;
    LogDebug("App state changed.", {{"AppStatePrevious", previous}, {"AppState", state}});

    const AppState before = previous;
    const bool wasInFront = before == AppState::InputFieldFocused || before == AppState::Started;
    const bool wasLeaving = before == AppState::DelayingDefocus;
    if (next == AppState::Focused && (wasInFront || wasLeaving)) return;
    if ((next == AppState::Paused && (wasInFront || wasLeaving || before == AppState::Focused)) ||
        (next == AppState::Quitting && wasLeaving)) {
        AppStateChanged.Raise({AppState::Defocused, before});
    }
    AppStateChanged.Raise({next, before});
}

}  // namespace Molarix::Mobile::SDK::Core
