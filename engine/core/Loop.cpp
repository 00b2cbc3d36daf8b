/*
 * Runs posted calls, timers and frames on one thread, in rounds. A round (Step) fetches from
 * Outside what was posted or finished there, sleeps or moves virtual time if nothing is ready,
 * then runs the ready items, the due timers and a frame if it is time, and last frees what was
 * retired. Outside guards what threads share with its mutex; the ready list, the timer heap and
 * the clocks have no lock and belong to the thread that made the Loop. A Loop must exist before a
 * Timer is started.
 */
#include "engine/core/Loop.h"

#include <sys/syscall.h>
#include <unistd.h>

#include <algorithm>
#include <condition_variable>
#include <ctime>
#include <deque>
#include <list>
#include <mutex>
#include <random>
#include <stdexcept>
#include <thread>
#include <utility>

#include "engine/core/Log.h"
#include "engine/core/Waits.h"

namespace Engine {

namespace {

Loop* current = nullptr;

Duration FrameInterval(int frameRate) {
    return Duration(std::chrono::seconds(1)) / std::max(frameRate, 1);
}

// Whatever a game reads and decodes as it opens, the screen comes first: Linux lets a thread that asks for longer turns
// than others wait as soon as one of them wakes up.
void GiveWay() {
    struct {
        std::uint32_t Size = 48;
        std::uint32_t Policy = 0;  // the usual one
        std::uint64_t Flags = 0;
        std::int32_t Nice = 10;
        std::uint32_t Priority = 0;
        std::uint64_t Turn = 10'000'000;  // nanoseconds
        std::uint64_t Deadline = 0;
        std::uint64_t Period = 0;
    } wish;
    static_assert(sizeof(wish) == 48);
    syscall(SYS_sched_setattr, 0, &wish, 0);
}

class PostedCall final : public Loop::Ready {
public:
    explicit PostedCall(std::function<void()> function) : function(std::move(function)) {}
    void Run() override {
        const std::unique_ptr<PostedCall> self(this);
        try {
            function();
        } catch (...) {
            LogCaught("Posted call");
        }
    }

private:
    std::function<void()> function;
};

}  // namespace

// The only place where threads meet: what they post, and the work that they do.
class Loop::Outside {
public:
    explicit Outside(bool inOrder) : inOrder(inOrder) {}

    // The flag is set under the lock so that no worker can miss it between its test and its wait.
    // Workers leave once Open is empty, so joining waits for all work already started, but done
    // functions not yet taken are dropped.
    ~Outside() {
        {
            const std::lock_guard lock(mutex);
            stopping = true;
        }
        for (Crew* crew : {&computing, &waiting}) {
            crew->WorkArrived.notify_all();
            for (std::thread& worker : crew->Workers) worker.join();
        }
    }

    void Post(std::function<void()> function) {
        {
            const std::lock_guard lock(mutex);
            inbox.push_back(std::move(function));
        }
        somethingPosted.notify_one();
    }

    void Start(std::function<void()> work, std::function<void()> done, WorkKind kind) {
        Crew& crew = kind == WorkKind::Computes ? computing : waiting;
        const std::lock_guard lock(mutex);
        jobs.push_back({std::move(work), std::move(done)});
        crew.Open.push_back(&jobs.back());
        // Compares with the number of open jobs, not with zero, because a notified worker still
        // counts as idle until it wakes: with one idle and two open, a second thread starts.
        if (crew.Idle < crew.Open.size() && crew.Workers.size() < crew.MostWorkers) {
            crew.Workers.emplace_back([this, &crew] { Work(crew); });
        }
        crew.WorkArrived.notify_one();
    }

    bool IsBusy() {
        const std::lock_guard lock(mutex);
        return !jobs.empty();
    }

    // Everything that has been posted or finished since the last call.
    std::vector<std::function<void()>> Take() {
        std::vector<std::function<void()>> taken;
        const std::lock_guard lock(mutex);
        taken.swap(inbox);
        // In order, a finished job is held back behind an unfinished one: if A still runs and B is
        // done, neither is taken, while without order B is taken at once.
        for (auto job = jobs.begin(); job != jobs.end();) {
            if (job->finished) {
                taken.push_back(std::move(job->done));
                job = jobs.erase(job);
            } else if (inOrder) {
                break;
            } else {
                ++job;
            }
        }
        return taken;
    }

    void WaitForResult() {
        std::unique_lock lock(mutex);
        somethingPosted.wait(lock, [this] { return HasResult(); });
    }

    void WaitFor(Duration time) {
        std::unique_lock lock(mutex);
        somethingPosted.wait_for(lock, time, [this] { return HasResult(); });
    }

private:
    struct Job {
        std::function<void()> work;
        std::function<void()> done;
        bool finished = false;
    };
    struct Crew {
        const std::size_t MostWorkers;
        std::deque<Job*> Open = {};
        std::condition_variable WorkArrived = {};
        std::vector<std::thread> Workers = {};
        std::size_t Idle = 0;
    };

    // Must follow the same rule as Take, or a wait would end with nothing to fetch.
    bool HasResult() const {
        if (!inbox.empty()) return true;
        if (inOrder) return !jobs.empty() && jobs.front().finished;
        return std::ranges::any_of(jobs, &Job::finished);
    }

    void Work(Crew& crew) {
        GiveWay();
        std::unique_lock lock(mutex);
        while (true) {
            ++crew.Idle;
            crew.WorkArrived.wait(lock, [&] { return stopping || !crew.Open.empty(); });
            --crew.Idle;
            if (crew.Open.empty()) return;
            Job* job = crew.Open.front();
            crew.Open.pop_front();
            lock.unlock();
            // Runs without the lock, so that posts and other jobs go on meanwhile. The pointer
            // stays valid because jobs is a list and Take erases finished entries only. An
            // exception that left the work would end the program, as nothing on this thread
            // catches it.
            job->work();
            lock.lock();
            job->finished = true;
            somethingPosted.notify_one();
        }
    }

    const bool inOrder;
    std::mutex mutex;
    std::condition_variable somethingPosted;
    std::vector<std::function<void()>> inbox;
    std::list<Job> jobs;
    Crew computing{.MostWorkers = std::max<std::size_t>(std::thread::hardware_concurrency() / 2, 1)};
    Crew waiting{.MostWorkers = 32};  // for several hosts at once
    bool stopping = false;
};

Loop::Loop(LoopOptions given)
    : options(std::move(given)),
      seed(options.Seed != 0 ? options.Seed : std::random_device()() + (std::uint64_t(std::random_device()()) << 32)),
      random(seed),
      outside(std::make_unique<Outside>(options.VirtualTime)),
      utcStart(options.Start),
      frameRate(options.FrameRate) {
    if (current != nullptr) throw std::logic_error("There is a main loop already");
    current = this;
    lastFrame = Now();
    nextFrame = lastFrame + FrameInterval(frameRate);
}

// Destructors of retired owners may still post, so they run while Outside exists. Posted calls own
// themselves and are deleted here; other ready items belong to someone else and are just unlinked.
Loop::~Loop() {
    FreeRetired();
    outside.reset();
    while (Ready* left = ready.TakeFirst()) {
        if (auto* posted = dynamic_cast<PostedCall*>(left)) delete posted;
    }
    current = nullptr;
}

Loop& Loop::Current() {
    if (current == nullptr) throw std::logic_error("There is no main loop");
    return *current;
}

void Loop::Run() {
    quitting = false;
    while (!quitting) Step(SteadyTime::max());
}

void Loop::RunFor(Duration time) {
    const SteadyTime end = Now() + time;
    quitting = false;
    while (!quitting && (Now() < end || !ready.IsEmpty())) Step(end);
}

bool Loop::RunUntil(const std::function<bool()>& condition, Duration limit) {
    const SteadyTime end = Now() + limit;
    quitting = false;
    while (!condition()) {
        if (quitting || Now() >= end) return false;
        Step(end);
    }
    return true;
}

void Loop::Post(std::function<void()> function) {
    if (std::this_thread::get_id() == owner) {
        ready.Append(*new PostedCall(std::move(function)));
    } else {
        outside->Post(std::move(function));
    }
}

void Loop::RunOutside(std::function<void()> work, std::function<void()> done, WorkKind kind) {
    outside->Start(std::move(work), std::move(done), kind);
}

SteadyTime Loop::Now() const {
    if (options.VirtualTime) return virtualNow;
    return SteadyTime(std::chrono::steady_clock::now().time_since_epoch());
}

Instant Loop::UtcNow() const {
    if (options.VirtualTime) return utcStart + std::chrono::duration_cast<Ticks>(virtualNow.time_since_epoch());
    return std::chrono::time_point_cast<Ticks>(std::chrono::system_clock::now());
}

void Loop::SetUtc(Instant utc) {
    // Takes off the virtual time already spent: with 5 minutes gone, setting 12:00 makes the start
    // 11:55, and UtcNow gives 12:00.
    utcStart = utc - std::chrono::duration_cast<Ticks>(virtualNow.time_since_epoch());
}

LocalTime Loop::ToLocal(Instant utc) const {
    if (options.LocalOffset) return {utc, options.LocalOffset(utc)};
    if (options.VirtualTime) return {utc, {}};
    const std::time_t seconds = std::chrono::floor<std::chrono::seconds>(utc).time_since_epoch().count();
    std::tm local{};
    tzset();  // who travels may have changed the time zone
    localtime_r(&seconds, &local);
    return {utc, std::chrono::seconds(local.tm_gmtoff)};
}

Duration Loop::SinceBoot() const {
    if (options.VirtualTime) return UtcNow().time_since_epoch();
    std::timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return std::chrono::seconds(now.tv_sec) + std::chrono::nanoseconds(now.tv_nsec);
}

void Loop::SetFrameRate(int framesPerSecond) {
    frameRate = framesPerSecond;
    nextFrame = lastFrame + FrameInterval(frameRate);
}

void Loop::SetPaused(bool pause) {
    // Paused frames leave lastFrame alone, so without this the first frame afterwards would count
    // the pause, up to LongestFrame, as game time.
    if (paused && !pause) lastFrame = Now();
    paused = pause;
}

void Loop::Step(SteadyTime limit) {
    for (std::function<void()>& posted : outside->Take()) Post(std::move(posted));
    if (ready.IsEmpty()) {
        const SteadyTime due = std::min(NextDue(), limit);
        // Virtual time stands still while jobs are open, however long they take; without any it
        // jumps to the due moment, and max keeps it from running backwards.
        if (!options.VirtualTime) {
            if (due > Now()) outside->WaitFor(due - Now());
        } else if (outside->IsBusy()) {
            outside->WaitForResult();
        } else {
            virtualNow = std::max(virtualNow, due);
        }
        for (std::function<void()>& posted : outside->Take()) Post(std::move(posted));
    }
    RunReady();
    RunTimers();
    if (Now() >= nextFrame) RunFrame();
    FreeRetired();
}

// What goes may hand over more.
void Loop::FreeRetired() {
    while (!retired.empty()) {
        const auto gone = std::exchange(retired, {});
    }
}

SteadyTime Loop::NextDue() const {
    return timers.empty() ? nextFrame : std::min(nextFrame, timers.front()->due);
}

// Only what is ready now: what that makes ready waits for the next round, so that a task
// that never rests cannot keep the frames from coming.
void Loop::RunReady() {
    LinkedList<Ready> batch;
    batch.Splice(ready);
    while (Ready* item = batch.TakeFirst()) item->Run();
}

void Loop::RunTimers() {
    const SteadyTime now = Now();
    // Timers started during this pass have a higher order and wait for the next one; otherwise one
    // that restarts itself without delay would hold up the loop for good. They are not due before
    // now, so they cannot hide an older due timer behind them.
    const std::uint64_t startedBefore = timersStarted;
    while (!timers.empty() && timers.front()->due <= now && timers.front()->order < startedBefore) {
        Timer& timer = *timers.front();
        // Taken off the heap and emptied before the call, because the action may restart the timer
        // or destroy it; the timer is not touched afterwards.
        RemoveTimer(timer);
        const std::function<void()> action = std::exchange(timer.action, nullptr);
        try {
            action();
        } catch (...) {
            LogCaught("Timer");
        }
    }
}

void Loop::RunFrame() {
    const Duration interval = FrameInterval(frameRate);
    // Keeps the rhythm after a small delay but skips missed frames: with 20 ms between frames and
    // one due at 100, running at 105 sets the next to 120, running at 130 sets it to 150.
    nextFrame = nextFrame + interval > Now() ? nextFrame + interval : Now() + interval;
    RunPhase(Phase::Input);
    if (paused) return;

    const SteadyTime now = Now();
    unscaledFrameTime = std::min(now - std::exchange(lastFrame, now), LongestFrame);
    frameTime = timeScale == 1 ? unscaledFrameTime
                               : std::chrono::duration_cast<Duration>(unscaledFrameTime * double(timeScale));
    gameTime += frameTime;
    ++frameCount;

    RunReady();
    RunTimers();
    RunPhase(Phase::Start);
    RunFixedSteps();
    RunPhase(Phase::Frame);
    RunWaits(frameWaits);
    RunPhase(Phase::Motion);
    RunPhase(Phase::Late);
    RunPhase(Phase::Draw);
    RunWaits(endOfFrameWaits);
    RunPhase(Phase::Removal);
}

void Loop::RunFixedSteps() {
    // The remainder stays for later frames: 50 ms of game time runs two steps and leaves 10 ms,
    // and another 50 ms then runs three and leaves none.
    for (fixedTime += frameTime; fixedTime >= FixedStep; fixedTime -= FixedStep) {
        RunPhase(Phase::FixedStep);
        RunPhase(Phase::Physics);
        RunPhase(Phase::Contacts);
    }
}

void Loop::RunWaits(LinkedList<FrameWait>& waits) {
    LinkedList<FrameWait> batch;
    // Waits added while the batch runs stay out of it until the next call. One that is destroyed
    // meanwhile unlinks itself from the batch, so it is not reached.
    batch.Splice(waits);
    while (FrameWait* wait = batch.TakeFirst()) {
        if (wait->IsDue()) {
            wait->Run();
        } else {
            waits.Append(*wait);
        }
    }
}

void Loop::AddTimer(Timer& timer) {
    timer.order = timersStarted++;
    timers.push_back(&timer);
    timer.position = timers.size() - 1;
    SiftTimer(timer.position);
}

// The timer must be in the heap. The last one fills the gap and may have to move either way, as it
// can come from another branch and be earlier than its new parent.
void Loop::RemoveTimer(Timer& timer) {
    const std::size_t position = std::exchange(timer.position, Timer::Idle);
    Timer* last = timers.back();
    timers.pop_back();
    if (last == &timer) return;
    PlaceTimer(position, last);
    SiftTimer(position);
}

void Loop::PlaceTimer(std::size_t index, Timer* timer) {
    timers[index] = timer;
    timer->position = index;
}

// The parent of index 4 is 1 and its children are 9 and 10. The timer is held aside while others
// move into the gap, and placed once at the end. PlaceTimer updates the positions, which
// RemoveTimer relies on.
void Loop::SiftTimer(std::size_t index) {
    Timer* const timer = timers[index];
    while (index > 0 && timer->IsBefore(*timers[(index - 1) / 2])) {
        PlaceTimer(index, timers[(index - 1) / 2]);
        index = (index - 1) / 2;
    }
    while (true) {
        std::size_t child = 2 * index + 1;
        if (child >= timers.size()) break;
        if (child + 1 < timers.size() && timers[child + 1]->IsBefore(*timers[child])) ++child;
        if (!timers[child]->IsBefore(*timer)) break;
        PlaceTimer(index, timers[child]);
        index = child;
    }
    PlaceTimer(index, timer);
}

void Timer::Start(Duration delay, std::function<void()> function) {
    Stop();
    Loop& loop = Loop::Current();
    action = std::move(function);
    due = loop.Now() + std::max(delay, Duration::zero());
    loop.AddTimer(*this);
}

void Timer::Stop() {
    // Asks for the loop only when running, so an idle timer can be destroyed when there is no
    // loop.
    if (IsRunning()) Loop::Current().RemoveTimer(*this);
}

}  // namespace Engine
