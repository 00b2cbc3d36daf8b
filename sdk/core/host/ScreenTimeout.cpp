#include "sdk/core/host/ScreenTimeout.h"

#include "engine/core/Waits.h"
#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK::Core {

void ScreenTimeout::Disable() {
    if (requestCount++ > 0) return;
    LogDebug("Disabling screen timeout.", {{"sleepTimeout", phone.GetSleepTimeout()}});
    phone.SetSleepTimeout(Engine::Phone::NeverSleep);
}

void ScreenTimeout::Restore() {
    if (requestCount == 0 || --requestCount > 0) return;
    LogDebug("Re-enabling screen timeout.",
             {{"sleepTimeout", phone.GetSleepTimeout()}, {"defaultScreenTimeout", defaultTimeout}});
    phone.SetSleepTimeout(defaultTimeout);
}

Engine::Task<> ScreenTimeout::HoldRequest(std::function<bool()> isNeeded) {
    Disable();
    co_await Engine::Until(std::not_fn(std::move(isNeeded)));
    Restore();
}

}  // namespace Molarix::Mobile::SDK::Core
