/*
 * Measures what one frame of the main loop costs in a scene with a given number of components that
 * each do a tiny piece of work in OnFrame.
 */
#include <benchmark/benchmark.h>

#include "engine/core/Loop.h"
#include "engine/scene/Scene.h"

namespace Engine {
namespace {

class Walker final : public Component {
public:
    void OnFrame() override { Object().Transform.Position.X += FrameSeconds(); }
};

// One frame of the main loop with so many active components.
void FrameWithComponents(benchmark::State& state) {
    Loop loop{{.VirtualTime = true, .Seed = 1}};
    Scene scene;
    scene.Build(nullptr, [&](GameObject& root) {
        for (int i = 0; i < state.range(0); ++i) root.AddChild().Add<Walker>();
    });
    // The first frames also carry one-off work after the build, such as draining start hooks, so
    // they pass before the counting begins.
    loop.RunFor(1s);
    const std::int64_t before = loop.FrameCount();
    for (auto _ : state) {
        const std::int64_t frame = loop.FrameCount();
        loop.RunUntil([&] { return loop.FrameCount() > frame; });
    }
    state.SetItemsProcessed((loop.FrameCount() - before) * state.range(0));
}
BENCHMARK(FrameWithComponents)->Arg(0)->Arg(10000)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Engine
