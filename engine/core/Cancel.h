#pragma once

#include <exception>
#include <functional>
#include <memory>
#include <utility>

#include "engine/core/Linked.h"

namespace Engine {

// What the waits of a cancelled task throw, so that it can clean up and say so.
struct Cancelled final : std::exception {
    const char* what() const noexcept override { return "cancelled"; }
};

class CancelWatch;

// Tells work that it is no longer wanted; a default token never does.
class CancelToken {
public:
    CancelToken() = default;

    bool IsCancelled() const { return state != nullptr && state->cancelled; }
    void ThrowIfCancelled() const {
        if (IsCancelled()) throw Cancelled();
    }

private:
    friend class CancelSource;
    friend class CancelWatch;

    struct State {
        bool cancelled = false;
        LinkedList<CancelWatch> watches;
    };
    explicit CancelToken(std::shared_ptr<State> state) : state(std::move(state)) {}

    std::shared_ptr<State> state;
};

// Calls a function when the token is cancelled; ends with its owner.
class CancelWatch final : public Linked {
public:
    CancelWatch() = default;
    void Start(const CancelToken& token, std::function<void()> function) {
        if (token.state == nullptr) return;
        action = std::move(function);
        token.state->watches.Append(*this);
    }

private:
    friend class CancelSource;
    std::function<void()> action;
};

class CancelSource {
public:
    CancelToken Token() const { return CancelToken(state); }
    bool IsCancelled() const { return state->cancelled; }

    void Cancel() {
        const std::shared_ptr<CancelToken::State> current = state;
        if (std::exchange(current->cancelled, true)) return;
        while (CancelWatch* watch = current->watches.TakeFirst()) watch->action();
    }

private:
    std::shared_ptr<CancelToken::State> state = std::make_shared<CancelToken::State>();
};

}  // namespace Engine
