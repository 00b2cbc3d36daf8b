#include <benchmark/benchmark.h>

#include "engine/core/Loop.h"
#include "engine/storage/TemporaryFolder.h"
#include "sdk/persistence/Stores.h"

namespace Molarix::Mobile::SDK::Persistence {
namespace {

// How long the main thread stands still when a brushing of two minutes is stored.
void StoreSession(benchmark::State& state) {
    Engine::Loop loop{{.VirtualTime = true, .Seed = 1}};
    const Engine::TemporaryFolder temporary;
    Engine::DataFolder folder(temporary.Path());
    const Repositories stores = OpenRepositories(folder, state.range(0) != 0);
    Engine::Bytes data(250'000);
    for (std::size_t i = 0; i < data.size(); ++i) {
        data[i] = static_cast<Engine::Byte>(i % 4 == 0 ? loop.GetRandom()() : i);
    }
    for (auto _ : state) {
        stores.BrushingSessions->Add({"a", SessionType::Online, data});
        state.PauseTiming();
        stores.BrushingSessions->Delete("a");
        state.ResumeTiming();
    }
}
BENCHMARK(StoreSession)->ArgName("ObjectStore")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Molarix::Mobile::SDK::Persistence
