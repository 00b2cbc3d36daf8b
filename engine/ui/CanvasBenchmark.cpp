/*
 * Measures the time and the allocations of a frame on a page full of turning images and labels.
 * The scene is built once, then the same frame function runs first to warm up and afterwards under
 * the clock.
 */
#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>

#include "engine/core/CountAllocations.h"
#include "engine/ui/Look.h"
#include "engine/ui/Runtime.h"

// A page of 150 turned and tinted images with 30 labels at 1280 x 720 is to take at most 8 ms a
// frame with the software renderer, and what only moves allocates nothing.

namespace Engine {
namespace {

void FullPage(benchmark::State& state) {
    Runtime runtime({.VirtualTime = true, .Seed = 1}, {.IsHidden = true});
    std::vector<GameObject*> images;
    runtime.Scene.Build(nullptr, [&](GameObject& root) {
        Canvas& canvas = root.Add<Canvas>();
        const auto place = [](int i) {
            // Scatters without chance, so that runs compare. The remainders keep a box of 150 on
            // the page: at most 1739 + 150 = 1889 across and 899 + 150 = 1049 up.
            return At(Anchor::BottomLeft, {static_cast<float>(i * 83 % 1740), static_cast<float>(i * 47 % 900)},
                      {150, 150});
        };
        for (int i = 0; i < state.range(0); ++i) {
            const Color tint{1, 0.5f + 0.003f * static_cast<float>(i), 0.8f, 1};
            images.push_back(&canvas.Put<Image>(place(i), Shapes::Of(Shapes::Icon::Star), tint).Object());
        }
        for (int i = 0; i < state.range(1); ++i)
            canvas.Put<Label>(place(i * 5), "Brush 00:42", Texts::Heading).Wraps = false;
    });
    const auto drawFrame = [&] {
        for (GameObject* image : images) image->Transform.Rotate(3);
        runtime.Stage.DrawFrame();
        // Waits until the drawing is done; otherwise the time would cover little more than handing
        // over the commands.
        glFinish();
    };
    // What is set up in the first frames must not count, so the allocations are noted only after
    // these.
    for (int i = 0; i < 130; ++i) drawFrame();
    const std::int64_t before = allocations;
    for (auto _ : state) drawFrame();
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(allocations - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(FullPage)
    ->Args({0, 0})
    ->Args({150, 0})
    ->Args({0, 30})
    ->Args({150, 30})
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();

}  // namespace
}  // namespace Engine
