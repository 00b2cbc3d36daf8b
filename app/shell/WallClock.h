#pragma once

#include "app/shell/Namespace.h"
#include "engine/core/Loop.h"

namespace App {

// What the clock on the wall shows where the phone is, in whole seconds.
inline WallTime Now() {
    return std::chrono::floor<std::chrono::seconds>(Loop::Current().LocalNow().Wall());
}

inline std::chrono::local_days Today() {
    return std::chrono::floor<std::chrono::days>(Now());
}

// Another phone's clock may be ahead: what is to come counts as now. But tomorrow may be a day that the
// phone has already seen, before a flight to the west.
inline WallTime TodayAtLatest(WallTime time) {
    const LocalTime whereItBegins{Loop::Current().UtcNow(), std::chrono::hours(14)};
    return time >= std::chrono::floor<std::chrono::days>(whereItBegins.Wall()) + std::chrono::days(1) ? Now() : time;
}

}  // namespace App
