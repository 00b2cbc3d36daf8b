/*
 * Decides after a game whether to open the referral page, and stores the time when it does, from
 * which the next wait is counted.
 */
#include "app/session/ReferralPrompt.h"

#include <cmath>

#include "app/account/UserAccount.h"
#include "app/shell/Services.h"
#include "app/shell/WallClock.h"

namespace App {

ReferralPrompt::ReferralPrompt() : lastShown(Services::Current().Settings, "oldtime") {}

bool ReferralPrompt::ShowIfDue(bool hasDoneWell) {
    if (!OpenPage || !UserAccount::Instance()->IsReferralReady()) return false;
    const auto now = Now();
    if (!IsDue(lastShown, now, hasDoneWell)) return false;
    lastShown = now;
    OpenPage();
    return true;
}

bool ReferralPrompt::IsDue(WallTime lastShown, WallTime now, bool hasDoneWell) {
    if (lastShown == WallTime()) return true;
    const std::chrono::duration<float, std::chrono::days::period> since = now - lastShown;
    // Rounded to whole days: 6.6 become 7 and are enough, 6.4 are not. Because of abs, a clock set
    // back that far counts as well.
    return hasDoneWell && std::abs(std::nearbyint(since.count())) > 6;
}

}  // namespace App
