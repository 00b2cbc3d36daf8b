/*
 * Keeps the chosen length in the settings and derives the time for each side and the stretch
 * factor from it at each call, so a change takes effect at once.
 */
#include "app/shell/Chronos.h"

#include <algorithm>

#include "app/shell/Services.h"
#include "engine/storage/Settings.h"

namespace App::Chronos {

namespace {

constexpr std::string_view Key = "target_duration";

}  // namespace

int GetPlayTime() {
    // Also lifts a stored value that is too short.
    return std::max(Services::Current().Settings.Get(Key, DEFAULT_PLAY_TIME), DEFAULT_PLAY_TIME);
}

float GetSidesTime() {
    return static_cast<float>(GetPlayTime()) / TOTAL_SIDES;
}

float GetRelativityMultiplier() {
    return static_cast<float>(GetPlayTime()) / DEFAULT_PLAY_TIME;
}

void Relativify(int seconds) {
    if (seconds >= DEFAULT_PLAY_TIME) Services::Current().Settings.Set(Key, seconds);
}

}  // namespace App::Chronos
