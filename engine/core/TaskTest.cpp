/*
 * Runs coroutine tasks on a loop in virtual time and checks what they leave behind. A test starts
 * tasks in a TaskScope, moves time on with RunFor and compares a result or the trace, whose lines
 * stand in the order of events. What a task takes by reference is declared before its scope, as a
 * scope that goes destroys the tasks still waiting in it.
 */
#include "engine/core/Task.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <atomic>
#include <future>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Gate.h"
#include "engine/core/Loop.h"
#include "engine/core/Pending.h"
#include "engine/core/Signal.h"
#include "engine/core/Waits.h"

namespace Engine {
namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using Trace = std::vector<std::string>;

class TaskTest : public testing::Test {
protected:
    Loop loop{{.VirtualTime = true, .Seed = 1}};
    Trace trace;

    // Says when it ends, whether it got to its end or was destroyed on the way.
    struct Witness {
        Trace& trace;
        std::string name;
        ~Witness() { trace.push_back(name + " gone"); }
    };
};

Task<int> Add(int a, int b, Duration time) {
    co_await Delay(time);
    co_return a + b;
}

Task<> AddInto(int& sum) {
    sum += co_await Add(1, 2, 1s);
    sum += co_await Add(3, 4, 1s);
}

TEST_F(TaskTest, WaitsForOthersAndHandsOnWhatTheyThrow) {
    TaskScope scope;
    int sum = 0;
    scope.Start(AddInto(sum));
    // The two sums end at 1 s and 2 s: 1.5 s shows 3, and 2.5 s shows 3 + 7.
    loop.RunFor(1500ms);
    EXPECT_EQ(sum, 3);
    loop.RunFor(1s);
    EXPECT_EQ(sum, 10);
    EXPECT_TRUE(scope.IsEmpty());
}

TEST_F(TaskTest, AScopeThatGoesDestroysItsTasksWhereTheyWait) {
    struct Owner {
        Trace& trace;
        TaskScope scope;

        Task<> Inner() {
            const Witness witness{trace, "inner"};
            co_await Delay(1h);
            trace.push_back("never");
        }
        Task<> Outer() {
            const Witness witness{trace, "outer"};
            co_await Inner();
        }
    };
    auto owner = std::make_unique<Owner>(trace);
    owner->scope.Start(owner->Outer());
    loop.RunFor(1s);
    owner.reset();
    // Goes past the end of the one-hour delay, which would resume a destroyed coroutine if its
    // timer had stayed.
    loop.RunFor(2h);
    EXPECT_EQ(trace, (Trace{"inner gone", "outer gone"}));
}

struct SelfEnding {
    Trace& trace;
    bool isReady = false;
    std::unique_ptr<TaskScope> scope = std::make_unique<TaskScope>();

    Task<> EndOwner() {
        co_await NextFrame();
        scope.reset();
        trace.push_back("runs on");
        // With isReady set, Until would not suspend by itself; the task must end here all the
        // same, since its scope is gone.
        co_await Until([this] { return isReady; });
        trace.push_back("never");
    }
    Task<> Outer() {
        co_await EndOwner();
        trace.push_back("never");
    }
};

TEST_F(TaskTest, ATaskThatEndsItsOwnScopeRunsOnToItsNextWait) {
    for (const bool isReady : {false, true}) {
        trace.clear();
        SelfEnding owner{trace, isReady};
        owner.scope->Start(owner.Outer());
        loop.RunFor(1s);
        EXPECT_EQ(trace, Trace{"runs on"}) << isReady;
    }
}

// Takes the name and the token by value, because the coroutine outlives the call that makes it.
// The pass lives until the try block is left, so the next one enters after "out".
Task<> Report(Trace& trace, std::string name, Gate& gate, CancelToken token) {
    try {
        const Gate::Pass pass = co_await gate.Enter(token);
        trace.push_back(name + " in");
        co_await Delay(1s, token);
        trace.push_back(name + " out");
    } catch (const Cancelled&) {
        trace.push_back(name + " cancelled");
    }
}

TEST_F(TaskTest, AGateLetsOneInAtATimeAndForgetsWhoWasCancelledOrDestroyed) {
    Gate gate;
    CancelSource source;
    TaskScope scope;
    auto dropped = std::make_unique<TaskScope>();
    scope.Start(Report(trace, "first", gate, {}));
    scope.Start(Report(trace, "second", gate, source.Token()));
    dropped->Start(Report(trace, "third", gate, {}));
    scope.Start(Report(trace, "fourth", gate, {}));
    source.Cancel();
    // The third is destroyed, not cancelled, and so writes nothing.
    dropped.reset();
    loop.RunFor(3s);
    EXPECT_EQ(trace, (Trace{"first in", "second cancelled", "first out", "fourth in", "fourth out"}));
    EXPECT_TRUE(gate.IsFree());
}

Task<> Ask(Signal<int>& answer, std::vector<std::optional<int>>& got) {
    answer.Reset();
    answer.Set(1);
    // The early 1 is taken at once. The second Take gives up at 1 s; the third would at 2 s, but
    // the timer sets 3 at 1.5 s.
    got.push_back(co_await answer.Take(1s));
    got.push_back(co_await answer.Take(1s));
    got.push_back(co_await answer.Take(1s));
}

TEST_F(TaskTest, ASignalKeepsAnEarlyAnswerAndGivesUpInTime) {
    Signal<int> answer;
    std::vector<std::optional<int>> got;
    TaskScope scope;
    scope.Start(Ask(answer, got));
    Timer late;
    late.Start(1500ms, [&] { answer.Set(3); });
    loop.RunFor(5s);
    EXPECT_EQ(got, (std::vector<std::optional<int>>{1, std::nullopt, 3}));
}

Task<int> Fail() {
    co_await NextFrame();
    throw std::runtime_error("no such brush");
}

Task<> ReadPending(Pending<int> pending, Trace& trace) {
    try {
        trace.push_back(std::to_string(co_await pending));
    } catch (const std::exception& error) {
        trace.push_back(error.what());
    }
}

TEST_F(TaskTest, APendingTellsEveryWaiterAndOutlivesThem) {
    TaskScope service;
    TaskScope page;
    {
        TaskScope closedPage;
        // The reader goes with its page while the sum goes on in the service, so its 2 never
        // reaches the trace.
        closedPage.Start(ReadPending(RunIn(service, Add(1, 1, 1s)), trace));
    }
    const Pending<int> sum = RunIn(service, Add(2, 2, 1s));
    page.Start(ReadPending(sum, trace));
    page.Start(ReadPending(sum, trace));
    page.Start(ReadPending(RunIn(service, Fail()), trace));
    loop.RunFor(2s);
    page.Start(ReadPending(RunIn(service, Add(2, 2, 1s)), trace));
    // Ends the last sum before its second is up; its reader gets an error with the text
    // "cancelled".
    service.Clear();
    loop.RunFor(2s);
    EXPECT_EQ(trace, (Trace{"no such brush", "4", "4", "cancelled"}));
}

Task<> FailAtOnce() {
    throw std::runtime_error("no such tooth");
    // Never reached, but it makes the function a coroutine; without it the error would leave the
    // call itself, not the task.
    co_return;
}

TEST_F(TaskTest, AnErrorThatNobodyAwaitsIsLoggedWithTheNameOfItsTask) {
    SetLogSink([this](LogLevel, std::string_view text) { trace.emplace_back(text); });
    TaskScope service;
    service.Start(FailAtOnce());
    static_cast<void>(RunIn(service, Fail()));
    loop.RunFor(1s);
    // The sink refers to this fixture, so it has to be taken out before the test ends.
    SetLogSink({});
    EXPECT_THAT(trace, ElementsAre(AllOf(HasSubstr("FailAtOnce"), HasSubstr("no such tooth")),
                                   AllOf(HasSubstr("Fail()"), HasSubstr("no such brush"))));
}

Task<> WaitForever(Trace& trace) {
    try {
        co_await Until([frames = 0]() mutable {
            // await_ready makes the first test and IsDue the next three; the fourth throws inside
            // IsDue, which keeps the error for await_resume to throw in the task.
            if (++frames > 3) throw std::runtime_error("no such frame");
            return false;
        });
    } catch (const std::exception& error) {
        trace.push_back(error.what());
    }
}

TEST_F(TaskTest, AConditionThatFailsFailsForItsTaskOnly) {
    TaskScope scope;
    scope.Start(WaitForever(trace));
    loop.RunFor(1s);
    EXPECT_EQ(trace, Trace{"no such frame"});
}

TEST_F(TaskTest, WhatRetiresMayHandOverMore) {
    struct Owner {
        std::unique_ptr<Witness> inner;
        // Runs while the loop destroys what was retired, so Retire is called from within that
        // work. The witness writes its line when its own turn comes.
        ~Owner() { Loop::Current().Retire(std::move(inner)); }
    };
    for (const char* name : {"a", "b", "c"}) {
        loop.Retire(std::make_unique<Owner>(std::make_unique<Witness>(trace, name)));
    }
    loop.RunFor(1s);
    EXPECT_EQ(trace, (Trace{"a gone", "b gone", "c gone"}));
}

Task<> WorkOutside(Trace& trace, int number) {
    const int result = co_await Outside([number] {
        // Later numbers sleep less, 19 ms for 1 and 8 ms for 12, so the order of finishing differs
        // from that of starting.
        std::this_thread::sleep_for(std::chrono::milliseconds(20 - number));
        return number * number;
    });
    trace.push_back(std::to_string(result));
}

TEST_F(TaskTest, OutsideWorkStopsVirtualTimeAndEndsInTheOrderOfStarting) {
    TaskScope scope;
    for (int number = 1; number <= 12; ++number) scope.Start(WorkOutside(trace, number));
    loop.RunFor(1ms);
    EXPECT_EQ(trace, (Trace{"1", "4", "9", "16", "25", "36", "49", "64", "81", "100", "121", "144"}));
}

TEST_F(TaskTest, WaitingForOthersHoldsUpNoWork) {
    std::promise<void> finished;
    const std::shared_future<void> work = finished.get_future().share();
    std::atomic<int> answers = 0;
    const auto waitForWork = [work, &answers] { answers += work.wait_for(10s) == std::future_status::ready ? 1 : 0; };
    // These block until the last job keeps the promise. If they took up the threads that job
    // needs, they would give up after 10 s and answers would stay below 32.
    for (int i = 0; i < 32; ++i) loop.RunOutside(waitForWork, [] {}, Loop::WorkKind::Waits);
    loop.RunOutside([&finished] { finished.set_value(); }, [] {});
    loop.RunFor(1ms);
    EXPECT_EQ(answers, 32);
}

}  // namespace
}  // namespace Engine
