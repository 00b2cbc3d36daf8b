#include <benchmark/benchmark.h>

#include "engine/core/Loop.h"
#include "engine/core/Signal.h"
#include "engine/core/Task.h"
#include "engine/core/Waits.h"

namespace Engine {
namespace {

Task<> WaitForFrames() {
    while (true) co_await NextFrame();
}

// One frame in which that many tasks each take one step.
void FrameWithWaitingTasks(benchmark::State& state) {
    Loop loop{{.VirtualTime = true, .Seed = 1}};
    TaskScope scope;
    for (int i = 0; i < state.range(0); ++i) scope.Start(WaitForFrames());
    const Duration frame = Duration(1s) / loop.GetFrameRate();
    for (auto _ : state) loop.RunFor(frame);
    state.SetItemsProcessed(state.iterations() * state.range(0));
}
BENCHMARK(FrameWithWaitingTasks)->Arg(0)->Arg(10'000);

Task<> Answer(Signal<int>& question, Signal<int>& answer) {
    while (true) answer.Set(*co_await question.Take(1h) + 1);
}

Task<> Ask(Signal<int>& question, Signal<int>& answer, int& count) {
    while (true) {
        question.Set(count);
        count = *co_await answer.Take(1h);
    }
}

// A question and its answer between two tasks, each waiting with a time-out.
void TaskSwitches(benchmark::State& state) {
    Loop loop{{.VirtualTime = true, .Seed = 1}};
    Signal<int> question;
    Signal<int> answer;
    int count = 0;
    TaskScope scope;
    scope.Start(Answer(question, answer));
    scope.Start(Ask(question, answer, count));
    for (auto _ : state) loop.RunUntil([&, next = count + 1] { return count == next; });
    state.SetItemsProcessed(2 * state.iterations());
}
BENCHMARK(TaskSwitches);

Task<int> Deeper(int depth) {
    co_return depth == 0 ? 0 : 1 + co_await Deeper(depth - 1);
}

// Starting, awaiting and freeing a task that never has to wait.
void TaskCalls(benchmark::State& state) {
    constexpr int depth = 100;
    Loop loop{{.VirtualTime = true, .Seed = 1}};
    for (auto _ : state) benchmark::DoNotOptimize(Deeper(depth).TakeResult());
    state.SetItemsProcessed(state.iterations() * depth);
}
BENCHMARK(TaskCalls);

}  // namespace
}  // namespace Engine
