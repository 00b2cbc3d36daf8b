/*
 * Times frames of a dance stage with 0, 2 and 12 dancers. Dance loads a scene with a Show in it,
 * lets it settle and then measures steps, each of which moves the loop on by a thirtieth of a
 * second and draws once.
 */
#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>

#include "app/session/PlayTest.h"
#include "games/dance/Dance_BackGroundManager.h"
#include "games/dance/Dance_Dancer.h"

// A frame with dancers on a stage is to take at most 16 ms with the software renderer, at 1280 x 720.

namespace App {
namespace {

class Show final : public Component {
public:
    explicit Show(int count) : count(count) {}

    void OnStart() override {
        StartRoutine(Object().AddChild().Add<Dance_BackGroundManager>().ShowStage(0));
        for (int i = 0; i < count; ++i) {
            const bool isPlayer = i < 2;
            // The two players stand at -3 and 3. The others are half as large and 1.4 apart, from
            // -7 for the third dancer to 5.6 for the twelfth.
            const float x = isPlayer ? 6.0f * static_cast<float>(i) - 3 : 1.4f * static_cast<float>(i) - 9.8f;
            dancers.push_back(
                &PutDancer(Object(), {x, Dance_BackGroundManager::FloorHeight}, isPlayer ? 2.8f : 1.4f, 20 * i));
            Dance_BrusherProfile somebody;
            somebody.RandomiseAppearance(Loop::Current().GetRandom());
            dancers.back()->SetCharacterFromProfile(somebody);
        }
    }
    void OnFrame() override {
        seconds += FrameSeconds();
        for (Dance_Dancer* dancer : dancers) dancer->UpdateCharacterState(Direction::UP, seconds);
    }

private:
    const int count;
    std::vector<Dance_Dancer*> dancers;
    float seconds = 0;
};

void Dance(benchmark::State& state) {
    TestPlay play;
    Loop& loop = play.World.Runtime.Loop;
    play.World.Runtime.Screen.Resize(1280, 720);
    play.World.Runtime.Scene.Load("Dance", [&](GameObject& root) { root.Add<Show>(static_cast<int>(state.range(0))); });
    // Gives the routine that shows the stage time to run, so that its work stays out of the
    // measurement.
    play.World.Wait(4s);
    const auto step = [&] {
        loop.RunFor(Duration(1s) / 30);
        play.World.Runtime.Stage.DrawFrame();
        // Waits until the drawing is really done; otherwise the time might cover little more than
        // handing over the commands.
        glFinish();
    };
    // Thirty frames go by unmeasured, so that the costs of first use do not count.
    for (int i = 0; i < 30; ++i) step();
    for (auto _ : state) step();
}
BENCHMARK(Dance)->Arg(0)->Arg(2)->Arg(12)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

}  // namespace
}  // namespace App
