#pragma once

#include <exception>
#include <memory>
#include <optional>
#include <string_view>
#include <type_traits>
#include <utility>
#include <variant>

#include "engine/core/Waits.h"

namespace Engine {

// The result of work that somebody else owns.
//
// A service does its work in its own scope and hands out a Pending. Whoever waits may go
// away; the work still ends properly. Any number of tasks may await the same Pending.
template <typename T = void>
class Pending {
    using Stored = std::conditional_t<std::is_void_v<T>, std::monostate, T>;

    class Completion;
    struct State {
        std::optional<Stored> value;
        std::exception_ptr error;
        std::string_view task;  // whose error it is, until somebody has heard of it
        LinkedList<Completion> waits;

        ~State() {
            if (error != nullptr && !task.empty()) LogUnheard(error, task);
        }
        bool IsDone() const { return value.has_value() || error != nullptr; }
        void WakeAll() {
            while (Completion* waiting = waits.TakeFirst()) waiting->WakeUp();
        }
    };

    class Completion final : public Waiting {
    public:
        Completion(std::shared_ptr<State> state, CancelToken token)
            : Waiting(std::move(token)), state(std::move(state)) {}
        using Waiting::WakeUp;

        bool await_ready() const { return Waiting::await_ready() || state->IsDone(); }
        void await_suspend(std::coroutine_handle<> handle) {
            state->waits.Append(*this);
            Waiting::await_suspend(handle);
        }
        T await_resume() {
            Waiting::await_resume();
            state->task = {};
            if (state->error != nullptr) std::rethrow_exception(state->error);
            if constexpr (!std::is_void_v<T>) return *state->value;
        }

    private:
        std::shared_ptr<State> state;
    };

public:
    // The side that does the work. Without an answer, those who wait are told Cancelled.
    class Source {
    public:
        Source() = default;
        Source(Source&&) noexcept = default;
        Source& operator=(Source&&) = delete;
        ~Source() {
            if (state != nullptr && !state->IsDone()) Fail(std::make_exception_ptr(Cancelled()));
        }

        Pending GetPending() const { return Pending(state); }
        void Set(Stored value = {}) {
            state->value = std::move(value);
            state->WakeAll();
        }
        void Fail(std::exception_ptr error, std::string_view task = "Pending") {
            state->error = std::move(error);
            state->task = task;
            state->WakeAll();
        }

    private:
        std::shared_ptr<State> state = std::make_shared<State>();
    };

    bool IsDone() const { return state->IsDone(); }
    Completion Result(CancelToken token = {}) const { return Completion(state, std::move(token)); }
    auto operator co_await() const { return Result(); }

private:
    explicit Pending(std::shared_ptr<State> state) : state(std::move(state)) {}

    std::shared_ptr<State> state;
};

namespace Detail {

template <typename T>
Task<> Forward(Task<T> task, typename Pending<T>::Source source) {
    const std::string_view name = task.Name();
    try {
        if constexpr (std::is_void_v<T>) {
            co_await std::move(task);
            source.Set();
        } else {
            source.Set(co_await std::move(task));
        }
    } catch (...) {
        source.Fail(std::current_exception(), name);
    }
}

}  // namespace Detail

// Runs the task in the scope and hands out its result.
template <typename T>
Pending<T> RunIn(TaskScope& scope, Task<T> task) {
    typename Pending<T>::Source source;
    Pending<T> pending = source.GetPending();
    scope.Start(Detail::Forward<T>(std::move(task), std::move(source)));
    return pending;
}

}  // namespace Engine
