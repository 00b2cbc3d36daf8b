#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>

#include "app/session/PlayTest.h"
#include "engine/graphics/Camera.h"
#include "games/shooter/EnemyFigures.h"
#include "games/shooter/HeroFigure.h"
#include "games/shooter/Scenery.h"
#include "games/world/PatternAttack.h"

// A frame of a round at 720 x 1280 is to take at most 16 ms with the software renderer, also with
// all enemies on the screen while it snows.

namespace App {
namespace {

void SnowAndTwentyEnemies(benchmark::State& state) {
    TestPlay play;
    Loop& loop = play.World.Runtime.Loop;
    play.World.Runtime.Screen.Resize(720, 1280);
    play.World.Runtime.Scene.Load("Round", [](GameObject&) {});
    play.World.Wait(2s);
    Random random(1);
    // One after the other lets eight come at most, so that three make more than there ever are.
    std::array attacks{PatternAttack(random, 10, 1), PatternAttack(random, 10, 1), PatternAttack(random, 10, 1)};
    const Rect area{{-5.4f, -9.6f}, {10.8f, 19.2f}};
    play.World.Runtime.Scene.Build(nullptr, [&](GameObject& root) {
        GameObject& eye = root.AddChild();
        eye.Transform.Position.Z = -10;
        eye.Add<Camera>().HalfHeight = 9.6f;
        root.AddChild().Add<Scenery>("world-places/BackgroundLevel12/place", area);
        for (const PatternAttack& attack : attacks) {
            root.AddChild().Add<EnemyFigures>(attack, EnemyFigures::Look{.Pictures = "world"}, area);
        }
        root.AddChild().Add<HeroFigure>("world-girl", 20.0f);
    });
    const auto step = [&](float seconds) {
        for (PatternAttack& attack : attacks) attack.Step({.Seconds = seconds});
        loop.RunFor(Duration(1s) / 60);
        play.World.Runtime.Stage.DrawFrame();
        glFinish();
    };
    for (int i = 0; i < 570; ++i) step(1 / 30.0f);
    double longest = 0;
    for (auto _ : state) {
        const auto begin = std::chrono::steady_clock::now();
        step(0);
        const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - begin;
        longest = std::max(longest, took.count());
    }
    state.counters["longest"] = longest;
}
BENCHMARK(SnowAndTwentyEnemies)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

}  // namespace
}  // namespace App
