#pragma once

#include <optional>
#include <utility>
#include <variant>

#include "engine/core/Waits.h"

namespace Engine {

// Hands an answer from where it arrives to the task that asked for it.
//
//     answer.Reset();
//     Send(request);
//     const std::optional<Answer> received = co_await answer.Take(3s);
//
// It is latched: an answer that comes before anybody waits is kept, the latest one if there
// are several. Each answer goes to one taker, the first that waits.
template <typename T = std::monostate>
class Signal {
    class TakeWait;

public:
    void Reset() { value.reset(); }

    void Set(T answer = {}) {
        if (TakeWait* waiting = waits.TakeFirst()) {
            waiting->Deliver(std::move(answer));
        } else {
            value = std::move(answer);
        }
    }

    bool IsSet() const { return value.has_value(); }

    // Nothing when no answer came within the time.
    TakeWait Take(Duration within, CancelToken token = {}) { return TakeWait(*this, within, std::move(token)); }

private:
    class TakeWait final : public Waiting {
    public:
        TakeWait(Signal& signal, Duration within, CancelToken token)
            : Waiting(std::move(token)), signal(signal), within(within) {}

        bool await_ready() {
            if (Waiting::await_ready()) return true;
            received = std::exchange(signal.value, std::nullopt);
            return received.has_value();
        }
        void await_suspend(std::coroutine_handle<> handle) {
            signal.waits.Append(*this);
            Waiting::await_suspend(handle);
            timeout.Start(within, [this] { WakeUp(); });
        }
        std::optional<T> await_resume() {
            Waiting::await_resume();
            return std::move(received);
        }

        void Deliver(T answer) {
            received = std::move(answer);
            timeout.Stop();
            WakeUp();
        }

    private:
        void OnInterrupted() override { timeout.Stop(); }

        Signal& signal;
        Duration within;
        Timer timeout;
        std::optional<T> received;
    };

    std::optional<T> value;
    LinkedList<TakeWait> waits;
};

}  // namespace Engine
