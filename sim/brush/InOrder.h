#pragma once

#include <deque>
#include <functional>

#include "engine/core/Loop.h"

namespace Sim {

// Calls functions one after the other, each not before its time.
class InOrder {
public:
    void Add(Engine::Duration delay, std::function<void()> function);
    void Clear();

private:
    struct Call {
        Engine::SteadyTime Due;
        std::function<void()> Function;
    };
    void WaitForFirst();

    std::deque<Call> calls;
    Engine::Timer timer;
};

}  // namespace Sim
