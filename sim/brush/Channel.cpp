/*
 * Leads each request through the same steps: it is checked for sense, refused if the brush is
 * busy, executed, and answered after a delay. Receive returns false only for nonsense.
 */
#include "sim/brush/Channel.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/Encoding.h"
#include "sim/brush/SimBrush.h"

namespace Sim {

bool Channel::Receive(ByteView request) {
    // Kept for Refuse to print. It is only a view, so the bytes must outlive that call.
    current = request;
    if (!MakesSense(request)) {
        Refuse("nonsense");
        return false;
    }
    const Engine::SteadyTime now = Engine::Loop::Current().Now();
    if (now < busyUntil) {
        Refuse("busy");
        return true;
    }
    constexpr Duration ThinkingTime = 8ms;
    Engine::ByteWriter answer;
    Execute(request, answer);
    if (answer.Written().empty()) return true;
    if (brush.Options().AnswersAtOnce && busyUntil <= now) {
        Say(answer.Take());
        return true;
    }
    // WorkFor may have moved busyUntil during Execute: after 500 ms of work the answer waits 500
    // ms, otherwise 8 ms.
    answers.Add(std::max(ThinkingTime, busyUntil - now), [this, answer = answer.Take()] { Say(answer); });
    return true;
}

void Channel::Say(Bytes message) {
    brush.Notify(uuid, std::move(message));
}

void Channel::WorkFor(Duration time) {
    busyUntil = Engine::Loop::Current().Now() + time;
}

void Channel::Refuse(std::string_view why) {
    brush.Complain(fmt::format("{}: {}", why, Engine::ToHex(current)));
}

void Channel::ChangeInterval(Engine::ByteReader& request) {
    const int shortest = request.Little<std::uint16_t>().value();
    const int longest = request.Little<std::uint16_t>().value();
    const Duration timeout = request.Little<std::uint16_t>().value() * 10ms;
    const Duration interval = longest * 1250us;
    // A longest interval of 12 is 15 ms, so the timeout must be over 30 ms, which takes at least 4
    // units.
    if (shortest > longest || interval < 7500us || interval > 4s || timeout <= 2 * interval) {
        return Refuse("impossible interval");
    }
    brush.RequestInterval(interval);
}

}  // namespace Sim
