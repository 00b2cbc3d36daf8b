/*
 * Turns the phone's focus, pause and quit events into app states. A lost focus with no text field
 * behind it starts a delay of 800 ms, and the state becomes Defocused only if the app has not come
 * back by its end. Events and delay share the tracker's state, so the delay judges by what it
 * finds when it wakes.
 */
#include "sdk/core/host/AppStateController.h"

#include <algorithm>
#include <utility>

#include "engine/core/Waits.h"
#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK::Core {

AppStateController::AppStateController(Engine::Phone& phone) {
    phone.FocusChanged.Add(this, &AppStateController::OnFocusChanged);
    phone.PauseChanged.Add(this, &AppStateController::OnPauseChanged);
    // An ordinary quit passes both, so that listeners hear of it twice.
    phone.QuitRequested.Add(this, &AppStateController::OnQuit);
    phone.Quitting.Add(this, &AppStateController::OnQuit);
    start.Start(Start());
}

void AppStateController::RegisterInputField(std::function<bool()> hasFocus) {
    LogDebug("Registering input field.");
    inputFields.push_back(std::move(hasFocus));
}

Engine::Task<> AppStateController::Start() {
    co_await Engine::NextFrame();
    // An event within the first frame has already set a state, which Started must not overwrite.
    if (GetAppState() == AppState::None) ChangeAppState(AppState::Started);
}

void AppStateController::OnFocusChanged(bool hasFocus) {
    if (hasFocus) {
        ChangeAppState(AppState::Focused);
    } else if (std::ranges::any_of(inputFields, [](const auto& fieldHasFocus) { return fieldHasFocus(); })) {
        ChangeAppState(AppState::InputFieldFocused);
    } else {
        defocus.Clear();  // the delay counts from the last loss
        defocus.Start(DelayDefocus());
    }
}

Engine::Task<> AppStateController::DelayDefocus() {
    // A loss of focus during a pause skips the delay and becomes Defocused at once.
    if (GetAppState() != AppState::Paused) {
        LogDebug("Delaying defocus.");
        ChangeAppState(AppState::DelayingDefocus);
        co_await Engine::GameTime(DefocusDelay);
    }
    // This relies on the enum's order: None to DelayingDefocus still count as lost, while
    // InputFieldFocused and all after it, Quitting included, cancel.
    if (GetAppState() <= AppState::DelayingDefocus) {
        ChangeAppState(AppState::Defocused);
    } else {
        LogDebug("Defocus cancelled.");
    }
}

void AppStateController::OnPauseChanged(bool isPaused) {
    // A pause after Defocused and a resume after Focused tell nothing new and leave the state
    // alone.
    if (isPaused && GetAppState() != AppState::Defocused) ChangeAppState(AppState::Paused);
    if (!isPaused && GetAppState() != AppState::Focused) ChangeAppState(AppState::Resumed);
}

}  // namespace Molarix::Mobile::SDK::Core
