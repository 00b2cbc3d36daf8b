#pragma once

#include <utility>

#include "engine/core/Loop.h"

namespace App {

// Notices that a phone was put away in the middle of a brushing, once it is taken up again.
//
//     if (absence.WasLongerThan(30min)) EndForgottenRound();  // in each frame
class Absence {
public:
    bool WasLongerThan(Engine::Duration limit) {
        const Engine::Duration now = Engine::Loop::Current().SinceBoot();
        return now - std::exchange(lastLook, now) > limit;
    }

private:
    Engine::Duration lastLook = Engine::Loop::Current().SinceBoot();
};

}  // namespace App
