#include "games/racing/RaceBooster.h"

#include <algorithm>

namespace App {

// Each second moves the meter by a step; the first one of charging leaves it empty, and the first
// one of a boost full.
void RaceBooster::Step(bool isAtFullSpeed, float seconds) {
    if (!isCounting && !isActive && !isAtFullSpeed) return;
    isCounting = true;
    second += seconds;
    const float goal = isActive ? static_cast<float>(ActiveSeconds - count) / ActiveSeconds
                                : static_cast<float>(count) / ChargeSeconds;
    meter = start + (goal - start) * std::min(1.0f, second);
    if (second >= 1) FinishSecond();
}

void RaceBooster::FinishSecond() {
    isCounting = false;
    second = 0;
    start = meter;
    if (++count <= (isActive ? ActiveSeconds : ChargeSeconds)) return;
    count = 0;
    isActive = !isActive;
    (isActive ? Began : Ended).Raise();
}

}  // namespace App
