/*
 * Measures what a frame costs while a picture is being painted. Paint opens a page with nothing
 * but a camera, adds the picture, the painting tool and the pots, and draws 300 frames untimed, so
 * that the timed ones start with paint already on the picture. The same lambda makes both kinds of
 * frame.
 */
#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>

#include "app/session/PlayTest.h"
#include "app/shell/AppCanvas.h"
#include "engine/scene/Scene.h"
#include "games/paint/PaintLevelPages.h"
#include "games/paint/Paint_GameColor.h"
#include "games/paint/Paint_PaintManager.h"

// A level is to be painted at 60 frames a second without a graphics card, with a shape of every side
// half done.

namespace App {
namespace {

constexpr float Frame = 1.0f / 60;

void BuildEmptyPage(GameObject& root) {
    GameObject& eye = root.AddChild("Camera");
    eye.Transform.Position.Z = -10;
    Camera& camera = eye.Add<Camera>();
    camera.HalfHeight = 10;
    camera.ClearColor = Colors::White;
}

void Paint(benchmark::State& state) {
    TestPlay play({[](AppScenes& app) { app.Add({.State = AppState::Paint, .Scene = {.Build = BuildEmptyPage}}); }});
    Sim::World& world = play.World;
    world.Open(AppState::Paint);
    world.Wait(5s);
    Scene& scene = world.Runtime.Scene;
    const PaintColours colours = Paint_GameColor::Draw();
    GameObject& level = scene.Build(nullptr, [](GameObject&) {});
    auto& picture =
        level.AddChild().Add<Paint_PaintController>(static_cast<int>(state.range(0)), Chronos::GetSidesTime());
    picture.SetFinalColours(colours);
    auto& tool = level.AddChild().Add<Paint_PaintManager>(*scene.Find("Camera")->Get<Camera>(), picture, colours);
    AddCanvas(level.AddChild()).Put<PaintPots>(Fill(), colours);

    int frame = 0;
    // The side changes after every 60 calls, so the 300 untimed frames make five turns.
    const auto draw = [&] {
        // All sides get a little, none is finished.
        tool.Step(static_cast<Direction>(frame++ / 60 % SideCount), false, Frame / 40, 1);
        world.Wait(16ms);
        world.Runtime.Stage.DrawFrame();
        // Without this the time could end before the drawing does, as GL may only have queued it.
        glFinish();
    };
    for (int i = 0; i < 300; ++i) draw();
    for (auto _ : state) draw();
}
// Runs once with picture 0 and once with picture 22. CPU time is taken for the whole process, so
// that threads which help to draw are counted.
BENCHMARK(Paint)->Arg(0)->Arg(22)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

}  // namespace
}  // namespace App
