#pragma once

#include <functional>
#include <utility>

#include "engine/core/Task.h"
#include "engine/device/Phone.h"

namespace Molarix::Mobile::SDK::Core {

// Keeps the screen awake while anybody needs it: every Disable is paired with a Restore.
class ScreenTimeout {
public:
    explicit ScreenTimeout(Engine::Phone& phone) : phone(phone), defaultTimeout(phone.GetSleepTimeout()) {}

    void Disable();
    void Restore();
    // Restores it by itself, at most a frame after the condition has ended.
    void DisableWhile(std::function<bool()> isNeeded) { requests.Start(HoldRequest(std::move(isNeeded))); }

private:
    Engine::Task<> HoldRequest(std::function<bool()> isNeeded);

    Engine::Phone& phone;
    const int defaultTimeout;
    int requestCount = 0;
    Engine::TaskScope requests;
};

}  // namespace Molarix::Mobile::SDK::Core
