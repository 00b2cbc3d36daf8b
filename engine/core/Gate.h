#pragma once

#include <utility>

#include "engine/core/Ref.h"
#include "engine/core/Waits.h"

namespace Engine {

// Lets one task in at a time, or as many as it has places, first come first served.
//
//     const Gate::Pass pass = co_await gate.Enter();
class Gate final : public Tracked {
    class EnterWait;

public:
    explicit Gate(int places = 1) : freePlaces(places) {}

    // Whoever holds it is in; letting go of it lets the next one in.
    class [[nodiscard]] Pass {
    public:
        Pass() = default;
        Pass(Pass&& other) noexcept : gate(std::exchange(other.gate, {})) {}
        Pass& operator=(Pass&& other) noexcept {
            std::swap(gate, other.gate);
            return *this;
        }
        ~Pass() {
            if (gate) gate->Leave();
        }
        explicit operator bool() const { return bool(gate); }

    private:
        friend class Gate;
        explicit Pass(Gate& gate) : gate(gate) {}
        Ref<Gate> gate;
    };

    bool IsFree() const { return freePlaces > 0; }
    EnterWait Enter(CancelToken token = {}) { return EnterWait(*this, std::move(token)); }

private:
    class EnterWait final : public Waiting {
    public:
        EnterWait(Gate& gate, CancelToken token) : Waiting(std::move(token)), gate(gate) {}

        bool await_ready() {
            if (Waiting::await_ready()) return true;
            if (gate.IsFree()) Admit();
            return bool(pass);
        }
        void await_suspend(std::coroutine_handle<> handle) {
            gate.waits.Append(*this);
            Waiting::await_suspend(handle);
        }
        Pass await_resume() {
            Waiting::await_resume();
            return std::move(pass);
        }

        void Admit() {
            --gate.freePlaces;
            pass = Pass(gate);
        }
        void AdmitNext() {
            Admit();
            WakeUp();
        }

    private:
        Gate& gate;
        Pass pass;
    };

    void Leave() {
        ++freePlaces;
        if (EnterWait* next = waits.TakeFirst()) next->AdmitNext();
    }

    int freePlaces;
    LinkedList<EnterWait> waits;
};

}  // namespace Engine
