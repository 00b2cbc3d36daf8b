#pragma once

#include <functional>

#include "app/shell/Namespace.h"
#include "engine/core/Time.h"
#include "engine/scene/SingleInstance.h"
#include "engine/storage/Setting.h"

namespace App {

// After a game parents are asked now and then to recommend the app: the first time, and later
// when the child has done well and a week has gone by.
class ReferralPrompt final : public SingleInstance<ReferralPrompt> {
public:
    ReferralPrompt();

    // Opens the page over the game; whoever offers it returns to the menu when it is closed. Without
    // one nobody is asked.
    std::function<void()> OpenPage;

    // False when it is not the time.
    bool ShowIfDue(bool hasDoneWell);
    static bool IsDue(WallTime lastShown, WallTime now, bool hasDoneWell);

private:
    Setting<WallTime> lastShown;
};

}  // namespace App
