#pragma once

#include <functional>
#include <vector>

#include "engine/core/Task.h"
#include "engine/core/Time.h"
#include "engine/device/Phone.h"
#include "sdk/core/host/AppState.h"

namespace Molarix::Mobile::SDK::Core {

// Follows the phone's focus, pause and quit.
//
// Brushes stay connected through a short loss of focus (a system dialog, the notification
// shade) and while a text field has the keyboard.
class AppStateController final : public AppStateTracker {
public:
    static constexpr Engine::Duration DefocusDelay = std::chrono::milliseconds(800);

    explicit AppStateController(Engine::Phone& phone);

    // Tells of a text field whether it has the input focus; one that is gone says no.
    void RegisterInputField(std::function<bool()> hasFocus);

private:
    Engine::Task<> Start();
    Engine::Task<> DelayDefocus();
    void OnFocusChanged(bool hasFocus);
    void OnPauseChanged(bool isPaused);
    void OnQuit() { ChangeAppState(AppState::Quitting); }

    std::vector<std::function<bool()>> inputFields;
    Engine::TaskScope start;
    Engine::TaskScope defocus;
};

}  // namespace Molarix::Mobile::SDK::Core
