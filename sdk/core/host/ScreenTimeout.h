#pragma once

#include <functional>
#include <utility>

#include "engine/core/Task.h"
#include "engine/device/Phone.h"

namespace Molarix::Mobile::SDK::Core {

// Keeps the screen awake while anybody needs it.
class ScreenTimeout {
public:
    explicit ScreenTimeout(Engine::Phone& phone) : phone(phone), defaultTimeout(phone.GetSleepTimeout()) {}

    // The condition is tested each frame.
    void DisableWhile(std::function<bool()> isNeeded) { requests.Start(KeepDisabled(std::move(isNeeded))); }

private:
    Engine::Task<> KeepDisabled(std::function<bool()> isNeeded);

    Engine::Phone& phone;
    const int defaultTimeout;
    int requestCount = 0;
    Engine::TaskScope requests;
};

}  // namespace Molarix::Mobile::SDK::Core
