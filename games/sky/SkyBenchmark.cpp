#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>

#include <ctime>

#include "app/session/PlayTest.h"
#include "engine/core/CountAllocations.h"
#include "games/sky/FlightStage.h"

// Frames of a flight at 720 x 1280 are to take at most 16 ms with the software renderer, also those
// in which new ground comes and a boost runs.

namespace App {
namespace {

void Flight(benchmark::State& state) {
    TestPlay play;
    Loop& loop = play.World.Runtime.Loop;
    play.World.Runtime.Screen.Resize(720, 1280);
    play.World.Runtime.Scene.Load("Flight", [](GameObject&) {});
    play.World.Wait(2s);
    auto& stage = play.World.Runtime.Scene.Build(
        nullptr, [](GameObject& root) -> FlightStage& { return root.Add<FlightStage>(Outfit{}, 1.0f); });
    stage.GetPlayer().Brush = {.IsBrushing = true, .IsBoosted = state.range(0) != 0};
    const auto step = [&] {
        loop.RunFor(Duration(1s) / 60);
        play.World.Runtime.Stage.DrawFrame();
        glFinish();
    };
    for (int i = 0; i < 300; ++i) step();
    const std::int64_t before = allocations;
    double longest = 0;
    for (auto _ : state) {
        const std::clock_t begin = std::clock();
        step();
        longest = std::max(longest, 1000.0 * static_cast<double>(std::clock() - begin) / CLOCKS_PER_SEC);
    }
    state.counters["longest"] = longest;
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(allocations - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(Flight)->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

}  // namespace
}  // namespace App
