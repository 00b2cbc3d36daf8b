#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>

#include "engine/core/Cancel.h"
#include "engine/core/Loop.h"
#include "engine/core/Task.h"

// What a task can wait for:
//
//     co_await NextFrame();                 co_await Delay(200ms);
//     co_await EndOfFrame();                co_await GameTime(3s);
//     co_await Until([&] { return ready; });
//     const Bytes packed = co_await Outside([bytes] { return Pack(bytes); });
//
// Each takes a CancelToken as its last argument; a cancelled wait throws Cancelled.

namespace Engine {

// A task that waits; it goes on when the loop comes round to it.
class Waiting : public Loop::Ready {
public:
    explicit Waiting(CancelToken token) : token(std::move(token)) {}

    bool await_ready() const { return token.IsCancelled(); }
    void await_suspend(std::coroutine_handle<> handle) {
        waiter = handle;
        cancelWatch.Start(token, [this] {
            interrupted = true;
            OnInterrupted();
            WakeUp();
        });
    }
    void await_resume() const {
        if (interrupted || waiter == nullptr) token.ThrowIfCancelled();
    }

    void Run() final { waiter.resume(); }

protected:
    ~Waiting() = default;

    // The first reason to wake up counts; a later cancelling changes nothing.
    void WakeUp() {
        cancelWatch.Unlink();
        Loop::Current().Enqueue(*this);
    }
    virtual void OnInterrupted() {}

private:
    CancelToken token;
    CancelWatch cancelWatch;
    std::coroutine_handle<> waiter;
    bool interrupted = false;
};

// A wait that is looked at once in each frame, in the order in which the waits began.
class FrameWait : public Waiting {
public:
    virtual bool IsDue() { return true; }
    void await_suspend(std::coroutine_handle<> handle);

protected:
    enum class Place { Routines, EndOfFrame };
    explicit FrameWait(CancelToken token, Place place = Place::Routines) : Waiting(std::move(token)), place(place) {}
    ~FrameWait() = default;

private:
    Place place;
};

struct NextFrame final : FrameWait {
    explicit NextFrame(CancelToken token = {}) : FrameWait(std::move(token)) {}
};

// After everything of this frame has been drawn.
struct EndOfFrame final : FrameWait {
    explicit EndOfFrame(CancelToken token = {}) : FrameWait(std::move(token), Place::EndOfFrame) {}
};

// A span of game time, which stands still while the app is paused.
class GameTime final : public FrameWait {
public:
    explicit GameTime(Duration time, CancelToken token = {})
        : FrameWait(std::move(token)), due(Loop::Current().GameTime() + time) {}
    bool IsDue() override { return Loop::Current().GameTime() >= due; }

private:
    Duration due;
};

// Until the condition holds, tested each frame; goes on at once if it already does.
class Until final : public FrameWait {
public:
    explicit Until(std::function<bool()> condition, CancelToken token = {})
        : FrameWait(std::move(token)), condition(std::move(condition)) {}
    bool await_ready() { return FrameWait::await_ready() || condition(); }
    void await_resume() const {
        FrameWait::await_resume();
        if (error != nullptr) std::rethrow_exception(error);
    }
    bool IsDue() override {
        try {
            return condition();
        } catch (...) {
            error = std::current_exception();
            return true;
        }
    }

private:
    std::function<bool()> condition;
    std::exception_ptr error;
};

// A span of real time.
class Delay final : public Waiting {
public:
    explicit Delay(Duration time, CancelToken token = {}) : Waiting(std::move(token)), time(time) {}
    void await_suspend(std::coroutine_handle<> handle) {
        Waiting::await_suspend(handle);
        timer.Start(time, [this] { WakeUp(); });
    }

private:
    void OnInterrupted() override { timer.Stop(); }

    Duration time;
    Timer timer;
};

// The result of a function of values that runs on a worker thread. The function never sees an
// object of the main thread. A task that is destroyed meanwhile leaves the work to end by itself.
template <typename Function>
class Outside final : public Waiting {
    using Result = std::invoke_result_t<Function&>;
    using Stored = std::conditional_t<std::is_void_v<Result>, bool, Result>;

public:
    explicit Outside(Function function, CancelToken token = {}, Loop::WorkKind kind = Loop::WorkKind::Computes)
        : Waiting(std::move(token)), work(std::make_shared<Work>(std::move(function))), kind(kind) {}
    ~Outside() { work->waiting = nullptr; }

    void await_suspend(std::coroutine_handle<> handle) {
        Waiting::await_suspend(handle);
        work->waiting = this;
        Loop::Current().RunOutside([work = work] { work->Run(); },
                                   [work = work] {
                                       if (work->waiting != nullptr) work->waiting->WakeUp();
                                   },
                                   kind);
    }
    Result await_resume() {
        Waiting::await_resume();
        if (work->error != nullptr) std::rethrow_exception(work->error);
        if constexpr (!std::is_void_v<Result>) return std::move(*work->result);
    }

private:
    struct Work {
        explicit Work(Function function) : function(std::move(function)) {}
        void Run() {
            try {
                if constexpr (std::is_void_v<Result>) {
                    function();
                } else {
                    result.emplace(function());
                }
            } catch (...) {
                error = std::current_exception();
            }
        }

        Function function;
        std::optional<Stored> result;
        std::exception_ptr error;
        Outside* waiting = nullptr;  // only touched on the main thread
    };

    void OnInterrupted() override { work->waiting = nullptr; }

    std::shared_ptr<Work> work;
    Loop::WorkKind kind;
};

}  // namespace Engine
