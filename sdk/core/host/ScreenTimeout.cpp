/*
 * Counts overlapping requests to stay awake: the first turns the sleep timeout off, each then
 * waits until its own condition turns false, and the last to end restores the value that was read
 * at construction.
 */
#include "sdk/core/host/ScreenTimeout.h"

#include "engine/core/Waits.h"
#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK::Core {

Engine::Task<> ScreenTimeout::KeepDisabled(std::function<bool()> isNeeded) {
    if (requestCount++ == 0) {
        LogDebug("Disabling screen timeout.", {{"sleepTimeout", phone.GetSleepTimeout()}});
        phone.SetSleepTimeout(Engine::Phone::NeverSleep);
    }
    co_await Engine::Until(std::not_fn(std::move(isNeeded)));
    if (--requestCount > 0) co_return;
    LogDebug("Re-enabling screen timeout.",
             {{"sleepTimeout", phone.GetSleepTimeout()}, {"defaultScreenTimeout", defaultTimeout}});
    phone.SetSleepTimeout(defaultTimeout);
}

}  // namespace Molarix::Mobile::SDK::Core
