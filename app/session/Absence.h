#pragma once

#include <utility>

#include "engine/core/Loop.h"

namespace App {

// Notices that a phone was put away in the middle of a brushing, once it is taken up again. By the calendar, as
// other clocks stand still while a phone sleeps.
//
//     if (absence.WasLongerThan(30min)) EndForgottenRound();  // in each frame
class Absence {
public:
    bool WasLongerThan(Engine::Duration limit) {
        const Engine::Instant now = Engine::Loop::Current().UtcNow();
        return now - std::exchange(lastLook, now) > limit;
    }

private:
    Engine::Instant lastLook = Engine::Loop::Current().UtcNow();
};

}  // namespace App
