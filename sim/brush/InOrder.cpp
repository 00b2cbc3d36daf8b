/*
 * Keeps timed functions in a queue behind a single timer: adding to an empty queue starts it, and
 * it is set again while calls remain.
 */
#include "sim/brush/InOrder.h"

#include <algorithm>

namespace Sim {

void InOrder::Add(Engine::Duration delay, std::function<void()> function) {
    Engine::SteadyTime due = Engine::Loop::Current().Now() + delay;
    if (!calls.empty()) due = std::max(due, calls.back().Due);
    calls.push_back({due, std::move(function)});
    if (calls.size() == 1) WaitForFirst();
}

void InOrder::Clear() {
    calls.clear();
    timer.Stop();
}

void InOrder::WaitForFirst() {
    timer.Start(calls.front().Due - Engine::Loop::Current().Now(), [this] {
        // The function is taken out and the timer set before the call, as the function may itself
        // use Add or Clear.
        const std::function<void()> function = std::move(calls.front().Function);
        calls.pop_front();
        if (!calls.empty()) WaitForFirst();
        function();
    });
}

}  // namespace Sim
