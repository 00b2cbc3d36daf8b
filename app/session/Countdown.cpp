/*
 * Counts time down in steps from the caller and hands out each new number once.
 */
#include "app/session/Countdown.h"

#include <cmath>

namespace App {

void Countdown::Start(float seconds) {
    *this = {};
    secondsLeft = seconds;
    isActive = true;
}

void Countdown::Finish() {
    *this = {};
    isComplete = true;
}

std::optional<int> Countdown::Step(float seconds) {
    if (!isActive) return std::nullopt;
    if (secondsLeft <= 0) {
        Finish();
        return std::nullopt;
    }
    if (shown == 0) {
        shown = static_cast<int>(std::nearbyint(secondsLeft));
        secondsLeft -= seconds;
        return shown;
    }
    secondsLeft -= seconds;
    // From 3 s, 3 shows at once, 2 with 2 s left and 1 with 1 s left. At 0 nothing is shown, and
    // the next step finishes.
    if (secondsLeft > static_cast<float>(shown - 1)) return std::nullopt;
    --shown;
    if (shown < 1) return std::nullopt;
    return shown;
}

}  // namespace App
