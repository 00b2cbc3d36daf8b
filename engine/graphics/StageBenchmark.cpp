/*
 * Measures the time and the allocations of a frame full of turning sprites and labels. Crowd sets
 * up a hidden screen and builds its scene once; Frame then draws it over and over and reports the
 * averages.
 */
#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>

#include "engine/core/CountAllocations.h"
#include "engine/core/Loop.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Painter.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/graphics/Stage.h"
#include "engine/scene/Scene.h"

// 150 turned and tinted sprites of 100 pixels with 30 labels at 1280 x 720 are to take at most
// 8 ms a frame with the software renderer, and sprites that only move allocate nothing.

namespace Engine {
namespace {

constexpr int SpriteCount = 150;
constexpr int LabelCount = 30;
constexpr std::string_view Star =
    R"(<svg xmlns="http://www.w3.org/2000/svg" width="100" height="100">
         <path d="M50 6l13 28 31 4-23 21 6 31-27-15-27 15 6-31L6 38l31-4z" fill="#ffc83d"/>
       </svg>)";

class Label final : public Renderer {
public:
    void Draw(Painter& painter) override { painter.Draw(Object().ToWorld(), text, {}, Material); }

private:
    // Laid out once with the object, so that a frame only draws it.
    TextLayout text{"Brush 00:42", {.Size = 32}};
};

class Crowd {
public:
    Crowd() {
        const Sprite star(Drawing::Parse(ToBytes(Star)));
        scene.Build(nullptr, [&](GameObject& root) {
            GameObject& eye = root.AddChild();
            eye.Transform.Position = {0, 0, -10};
            // Shows 7.2 units from top to bottom, so 720 pixels give 100 for each unit and a star
            // appears in its own size.
            eye.Add<Camera>().HalfHeight = 3.6f;
            for (int i = 0; i < SpriteCount; ++i) {
                GameObject& object = root.AddChild();
                object.Transform.Position = Place(i);
                object.Add<SpriteRenderer>(star).Tint = {1, 0.5f + 0.003f * static_cast<float>(i), 0.8f, 1};
                sprites.push_back(&object);
            }
            for (int i = 0; i < LabelCount; ++i) {
                GameObject& object = root.AddChild();
                object.Transform.Position = Place(i * 5);
                object.Transform.SetScale(0.01f);
                object.Add<Label>();
            }
        });
    }

    // Scatters by remainders, the same in each run: 1 gives -4.97, -2.53. X stays between -5.8 and
    // 5.8, y between -3 and 3, all within the camera's view.
    static Vector2 Place(int i) {
        return {static_cast<float>(i * 83 % 1160) / 100 - 5.8f, static_cast<float>(i * 47 % 600) / 100 - 3};
    }

    void DrawFrame() {
        // Without a change DrawFrame would find the same fingerprint and draw nothing.
        for (GameObject* sprite : sprites) sprite->Transform.Rotate(3);
        stage.DrawFrame();
        // Waits until OpenGL has carried out all commands, so that their time is counted.
        glFinish();
    }

private:
    // The order matters: the stage refers to the scene and the screen, so it is made after them
    // and destroyed before them.
    Loop loop{{.VirtualTime = true, .Seed = 1}};
    Scene scene;
    Screen screen{{.IsHidden = true}};
    Stage stage{scene, screen};
    std::vector<GameObject*> sprites;
};

void Frame(benchmark::State& state) {
    Crowd crowd;
    // Keeps the first frames, with their one-time preparations, out of both the time and the
    // count.
    for (int i = 0; i < 5; ++i) crowd.DrawFrame();
    const std::int64_t before = allocations;
    for (auto _ : state) crowd.DrawFrame();
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(allocations - before), benchmark::Counter::kAvgIterations);
}
// Processor time covers all threads of the process, not just this one, while the real time decides
// how many rounds are run.
BENCHMARK(Frame)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

}  // namespace
}  // namespace Engine
