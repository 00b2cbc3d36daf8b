/*
 * Records a change of state first and then decides what listeners hear of it: the return from a
 * short loss of focus stays quiet, while a pause or quit during one is preceded by Defocused.
 */
#include "sdk/core/host/AppState.h"

#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK::Core {

void AppStateTracker::ChangeAppState(AppState next) {
    const AppState before = state;
    previous = before;
    state = next;
    LogDebug("App state changed.", {{"AppStatePrevious", before}, {"AppState", next}});

    const bool wasLeaving = before == AppState::DelayingDefocus;
    const bool wasInFront = wasLeaving || before == AppState::InputFieldFocused || before == AppState::Started;
    if (next == AppState::Focused && wasInFront) return;
    // Paused after DelayingDefocus raises Defocused, then Paused, while GetAppState already says
    // Paused.
    const bool losesFocus = (next == AppState::Paused && (wasInFront || before == AppState::Focused)) ||
                            (next == AppState::Quitting && wasLeaving);
    if (losesFocus) AppStateChanged.Raise({AppState::Defocused, before});
    AppStateChanged.Raise({next, before});
}

}  // namespace Molarix::Mobile::SDK::Core
