#pragma once

#include <coroutine>
#include <exception>
#include <optional>
#include <source_location>
#include <string_view>
#include <type_traits>
#include <utility>
#include <variant>

#include "engine/core/Linked.h"

namespace Engine {

class TaskScope;

// Logs the error of a task that nobody awaits, unless it was cancelled.
void LogUnheard(const std::exception_ptr& error, std::string_view task);

// What every running coroutine knows about itself, whatever it returns.
//
// A task may be given up while it is on the stack (it ended its own owner). It then runs on
// to its next wait and is destroyed there, also if there is nothing to wait for, together with
// the tasks that wait for it.
class TaskFrame : public Linked {
public:
    TaskFrame(const TaskFrame&) = delete;
    TaskFrame& operator=(const TaskFrame&) = delete;

    // Destroys the coroutine, at once or at its next wait.
    void GiveUp();

protected:
    TaskFrame(std::coroutine_handle<> self, const char* name) : self(self), name(name) {}
    ~TaskFrame() = default;

    // At a wait. True when the task was given up, and is now gone.
    bool LeaveStack() {
        onStack = false;
        if (givenUp == nullptr) return false;
        givenUp->Destroy();
        return true;
    }

    std::coroutine_handle<> Finish();

    void ContinueWith(TaskFrame& waiting) {
        awaitedBy = &waiting;
        waiting.waitsFor = this;
    }

    std::exception_ptr error;

private:
    template <typename T>
    friend class Task;
    template <typename Awaiter>
    friend class Wait;
    friend class TaskScope;

    // Also says what went wrong if nobody has asked.
    void Destroy();

    std::coroutine_handle<> self;
    const char* name;
    TaskFrame* waitsFor = nullptr;
    TaskFrame* awaitedBy = nullptr;
    TaskFrame* givenUp = nullptr;  // the outermost task to destroy at the next wait
    TaskScope* scope = nullptr;
    bool onStack = true;
};

// Wraps whatever a task awaits, to keep track of which tasks are on the stack.
template <typename Awaiter>
class Wait {
public:
    template <typename Make>
    Wait(Make make, TaskFrame& frame) : awaiter(make()), frame(frame) {}

    bool await_ready() { return frame.givenUp == nullptr && awaiter.await_ready(); }
    void await_suspend(std::coroutine_handle<> handle) {
        if (frame.LeaveStack()) return;
        if constexpr (requires { awaiter.FinishFor(frame); }) {
            awaiter.FinishFor(frame);
        } else {
            awaiter.await_suspend(handle);
        }
    }
    decltype(auto) await_resume() {
        frame.onStack = true;
        return awaiter.await_resume();
    }

private:
    Awaiter awaiter;
    TaskFrame& frame;
};

// A piece of work that can wait without blocking: a coroutine.
//
// It starts at once, runs up to its first wait, and belongs to whoever holds it: awaited by
// another task, or started in a TaskScope. Dropping it destroys it where it waits. What it throws
// reaches the one who awaits it; without one it is logged with the name of the task.
template <typename T = void>
class [[nodiscard]] Task {
    struct Promise;

public:
    using promise_type = Promise;
    using Result = T;

    Task(Task&& other) noexcept : promise(std::exchange(other.promise, nullptr)) {}
    Task& operator=(Task&& other) noexcept {
        std::swap(promise, other.promise);
        return *this;
    }
    ~Task() {
        if (promise != nullptr) promise->GiveUp();
    }

    bool IsDone() const { return Handle().done(); }

    // The result of a finished task; throws what it threw.
    T TakeResult() { return promise->TakeResult(); }

    std::string_view Name() const { return promise->name; }

private:
    template <typename Other>
    friend class Task;
    friend class TaskScope;

    explicit Task(Promise& promise) : promise(&promise) {}
    std::coroutine_handle<Promise> Handle() const { return std::coroutine_handle<Promise>::from_promise(*promise); }

    struct Completion {
        Task task;

        bool await_ready() const { return task.IsDone(); }
        void FinishFor(TaskFrame& waiting) const { task.promise->ContinueWith(waiting); }
        T await_resume() { return task.TakeResult(); }
    };

    Promise* promise;
};

namespace Detail {

template <typename T>
class ResultHolder : public TaskFrame {
public:
    template <typename Value>
    void return_value(Value&& result) {
        value.emplace(std::forward<Value>(result));
    }

protected:
    using TaskFrame::TaskFrame;
    T TakeValue() { return std::move(*value); }

private:
    std::optional<T> value;
};

template <>
class ResultHolder<void> : public TaskFrame {
public:
    void return_void() {}

protected:
    using TaskFrame::TaskFrame;
    void TakeValue() {}
};

template <typename Type>
consteval bool IsLambda() {
    return std::string_view(__PRETTY_FUNCTION__).find("(lambda at") != std::string_view::npos;
}

}  // namespace Detail

template <typename T>
struct Task<T>::Promise final : Detail::ResultHolder<T> {
    explicit Promise(std::source_location place = std::source_location::current())
        : Detail::ResultHolder<T>(std::coroutine_handle<Promise>::from_promise(*this), place.function_name()) {}

    Task get_return_object() { return Task(*this); }
    std::suspend_never initial_suspend() const noexcept { return {}; }
    auto final_suspend() const noexcept {
        struct Final {
            bool await_ready() const noexcept { return false; }
            std::coroutine_handle<> await_suspend(std::coroutine_handle<Promise> handle) const noexcept {
                return handle.promise().Finish();
            }
            void await_resume() const noexcept {}
        };
        return Final{};
    }
    void unhandled_exception() { this->error = std::current_exception(); }

    template <typename Other>
    auto await_transform(Task<Other>&& task) {
        return Wait<typename Task<Other>::Completion>([&] { return typename Task<Other>::Completion{std::move(task)}; },
                                                      *this);
    }
    template <typename Other>
    void await_transform(Task<Other>& task) = delete;  // co_await std::move(task)
    template <typename Awaitable>
    auto await_transform(Awaitable&& awaitable) {
        if constexpr (requires { awaitable.operator co_await(); }) {
            return Wait<decltype(awaitable.operator co_await())>([&] { return awaitable.operator co_await(); }, *this);
        } else {
            return Wait<Awaitable&&>([&]() -> Awaitable&& { return std::forward<Awaitable>(awaitable); }, *this);
        }
    }

    T TakeResult() {
        if (this->error != nullptr) std::rethrow_exception(std::exchange(this->error, nullptr));
        return this->TakeValue();
    }
};

// The tasks that an object has started; the last member of their owner.
//
// When the owner goes, its tasks are destroyed where they wait. An error that ends one touches no
// other.
class TaskScope {
public:
    TaskScope() = default;
    TaskScope(const TaskScope&) = delete;
    TaskScope& operator=(const TaskScope&) = delete;
    ~TaskScope() { Clear(); }

    void Start(Task<> task);
    void Clear();
    bool IsEmpty() const { return tasks.IsEmpty(); }

private:
    friend class TaskFrame;

    LinkedList<TaskFrame> tasks;
};

}  // namespace Engine

// A lambda's captures die with the lambda, long before a coroutine made of it ends.
template <typename T, typename First, typename... Rest>
    requires(Engine::Detail::IsLambda<std::remove_cvref_t<First>>())
struct std::coroutine_traits<Engine::Task<T>, First, Rest...> {
    static_assert(!Engine::Detail::IsLambda<std::remove_cvref_t<First>>(),
                  "a task is a function or a member, not a lambda");
    using promise_type = typename Engine::Task<T>::promise_type;
};
