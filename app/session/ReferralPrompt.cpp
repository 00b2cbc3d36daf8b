#include "app/session/ReferralPrompt.h"

#include <cmath>

#include "app/account/UserAccount.h"
#include "app/shell/Services.h"
#include "engine/core/Loop.h"

namespace App {

ReferralPrompt::ReferralPrompt() : lastShown(Services::Current().Settings, "oldtime") {}

bool ReferralPrompt::ShowIfDue(bool hasDoneWell) {
    if (!OpenPage || !UserAccount::Instance()->IsReferralReady()) return false;
    const auto now = std::chrono::floor<std::chrono::seconds>(Loop::Current().LocalNow().Wall());
    const bool isFirst = lastShown.Get() == WallTime();
    const std::chrono::duration<float, std::chrono::days::period> since = now - lastShown.Get();
    if (!isFirst && (!hasDoneWell || std::abs(std::nearbyint(since.count())) <= 6)) return false;
    lastShown = now;
    OpenPage();
    return true;
}

}  // namespace App
