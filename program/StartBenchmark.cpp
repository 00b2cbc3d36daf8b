#include <benchmark/benchmark.h>

#include <sstream>

#include "engine/storage/Resources.h"
#include "program/Rooms.h"
#include "sim/world/Script.h"

// From nothing to the main menu is to take less than a second of work, for a family that is signed
// in; the splash and the ways between scenes take their time besides.

namespace {

void ColdStart(benchmark::State& state) {
    Sim::Script script({.Rooms = Rooms()});
    std::istringstream story(Engine::Resources::Current().ReadText("trial").value());
    for (std::string line; std::getline(story, line) && line != "tap Done";) script.Run(line);
    script.Run("tap Done");
    script.Run("wait 5");
    for (auto _ : state) {
        script.Run("restart");
        const Engine::Scene& scene = script.GetWorld().Runtime.Scene;
        if (!script.GetWorld().Runtime.Loop.RunUntil([&scene] { return scene.LoadedName() == "MainMenu"; })) {
            state.SkipWithError("There is no main menu");
        }
    }
}
BENCHMARK(ColdStart)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
