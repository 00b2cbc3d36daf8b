#pragma once

#include <array>
#include <chrono>
#include <coroutine>
#include <cstdint>
#include <functional>
#include <memory>
#include <thread>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Linked.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"

namespace Engine {

class FrameWait;
class Timer;

// What happens within one frame, in this order. Posted events and due timers come between
// Input and Start.
enum class Phase {
    Input,
    Start,
    FixedStep,  // these three run once for every 0.02 s of game time
    Physics,
    Contacts,
    Frame,
    Motion,  // after the routines that are due
    Late,
    Draw,
    Removal,  // after the end-of-frame waits
    Count,
};

struct LoopOptions {
    // Time jumps to the next due frame or timer instead of passing.
    bool VirtualTime = false;
    std::uint64_t Seed = 0;  // 0 draws one
    int FrameRate = 60;
    // Only for virtual time: where the wall clock starts and the offset of local time.
    Instant Start = std::chrono::sys_days(std::chrono::year(2026) / 6 / 1) + std::chrono::hours(8);
    std::function<std::chrono::seconds(Instant)> LocalOffset = {};
};

// The main loop: the one thread that owns all state, its clocks, and everything that waits.
//
// Between two frames it sleeps until the next frame or timer is due and wakes at once for a
// posted event, so that a conversation with a brush runs at the speed of the radio. There is
// one loop at a time; whoever needs it asks for Loop::Current().
class Loop {
public:
    static constexpr Duration FixedStep = std::chrono::milliseconds(20);
    static constexpr Duration LongestFrame = std::chrono::milliseconds(100);

    explicit Loop(LoopOptions options = {});
    ~Loop();
    Loop(const Loop&) = delete;
    Loop& operator=(const Loop&) = delete;

    static Loop& Current();

    // Runs until Quit.
    void Run();
    void RunFor(Duration time);
    // Runs until the condition holds, tested after every step; false when the limit comes first.
    bool RunUntil(const std::function<bool()>& condition, Duration limit = std::chrono::minutes(10));
    void Quit() { quitting = true; }

    // Calls the function on the main thread, in order of posting. Safe from any thread.
    void Post(std::function<void()> function);

    // Frees the owner once none of its tasks is on the stack.
    template <typename T>
    void Retire(std::unique_ptr<T> owner) {
        if (owner != nullptr) retired.push_back(std::shared_ptr<void>(std::move(owner)));
    }

    Event<>& On(Phase phase) { return phases[static_cast<std::size_t>(phase)]; }

    SteadyTime Now() const;
    Instant UtcNow() const;
    LocalTime LocalNow() const { return ToLocal(UtcNow()); }
    LocalTime ToLocal(Instant utc) const;
    // Goes on while the computer sleeps, unlike Now, and never jumps, unlike UtcNow. In virtual time it follows the
    // wall clock, by which a simulated phone sleeps.
    Duration SinceBoot() const;
    // Moves the wall clock of virtual time; steady time does not notice.
    void SetUtc(Instant utc);

    // Game time: stands still while paused and runs at the time scale.
    Duration GameTime() const { return gameTime; }
    Duration FrameTime() const { return frameTime; }  // length of this frame in game time
    Duration UnscaledFrameTime() const { return unscaledFrameTime; }
    std::int64_t FrameCount() const { return frameCount; }
    void SetTimeScale(float scale) { timeScale = scale; }
    float GetTimeScale() const { return timeScale; }
    void SetFrameRate(int framesPerSecond);
    int GetFrameRate() const { return frameRate; }
    void SetPaused(bool paused);
    bool IsPaused() const { return paused; }

    Random& GetRandom() { return random; }
    std::uint64_t Seed() const { return seed; }

    // Something that runs on the main thread as soon as the loop comes round.
    class Ready : public Linked {
    public:
        virtual void Run() = 0;

    protected:
        ~Ready() = default;
    };
    void Enqueue(Ready& item) { ready.Append(item); }

    enum class WorkKind {
        Computes,  // on half of the processors at most, so that the screen stays smooth
        Waits,     // for a server or another program
    };
    // Runs a function of values on a worker thread and then hands back on the main thread.
    // With virtual time, time stands still meanwhile and results come in the order of starting.
    void RunOutside(std::function<void()> work, std::function<void()> done, WorkKind kind = WorkKind::Computes);

private:
    friend class FrameWait;
    friend class Timer;
    class Outside;

    // One round: what is posted and due, then a frame if it is time. Sleeps first, but not
    // beyond the limit.
    void Step(SteadyTime limit);
    void RunReady();
    void RunTimers();
    void RunFrame();
    void RunFixedSteps();
    void RunWaits(LinkedList<FrameWait>& waits);
    void RunPhase(Phase phase) { On(phase).Raise(); }
    SteadyTime NextDue() const;
    void FreeRetired();

    void AddTimer(Timer& timer);
    void RemoveTimer(Timer& timer);
    void PlaceTimer(std::size_t index, Timer* timer);
    void SiftTimer(std::size_t index);

    LoopOptions options;
    std::thread::id owner = std::this_thread::get_id();
    std::uint64_t seed;
    Random random;
    std::unique_ptr<Outside> outside;
    std::array<Event<>, static_cast<std::size_t>(Phase::Count)> phases;

    LinkedList<Ready> ready;
    std::vector<Timer*> timers;  // a heap, the next one due in front
    std::uint64_t timersStarted = 0;
    LinkedList<FrameWait> frameWaits;
    LinkedList<FrameWait> endOfFrameWaits;
    std::vector<std::shared_ptr<void>> retired;

    SteadyTime virtualNow{};
    Instant utcStart;
    SteadyTime nextFrame{};
    SteadyTime lastFrame{};
    int frameRate;
    float timeScale = 1;
    bool paused = false;
    bool quitting = false;
    Duration gameTime{};
    Duration frameTime{};
    Duration unscaledFrameTime{};
    Duration fixedTime{};
    std::int64_t frameCount = 0;
};

// Calls a function once after a span of real time; stops with its owner.
class Timer {
public:
    Timer() = default;
    Timer(const Timer&) = delete;
    Timer& operator=(const Timer&) = delete;
    ~Timer() { Stop(); }

    // Replaces an earlier start.
    void Start(Duration delay, std::function<void()> function);
    void Stop();
    bool IsRunning() const { return position != Idle; }

private:
    friend class Loop;
    static constexpr std::size_t Idle = static_cast<std::size_t>(-1);

    bool IsBefore(const Timer& other) const { return due != other.due ? due < other.due : order < other.order; }

    SteadyTime due{};
    std::uint64_t order = 0;
    std::size_t position = Idle;
    std::function<void()> action;
};

}  // namespace Engine
