/*
 * Measures what one packet costs in Peripherals, first with recorded brushing of a calibrated
 * adults' brush, then with a trained region model. Brush, recording and model are made before the
 * timed loop, so only ProcessIncomingPacket counts.
 */
#include "sdk/core/sensors/Peripherals.h"

#include <benchmark/benchmark.h>

#include <span>
#include <vector>

#include "engine/core/CountAllocations.h"
#include "sdk/core/sensors/RecordedBrushing.h"
#include "sim/backend/RegionModel.h"

namespace Molarix::Mobile::SDK::Core {
namespace {

// A packet may take one microsecond and must not allocate. An adults' brush that detects
// regions and judges pressure has the most to do.
void ProcessPacket(benchmark::State& state) {
    const SdkFeatureFlags features{.RegionDetection = true};
    DeviceConfiguration configuration(DeviceModel::Avocet);
    configuration.SetMotorMode(MotorMode::Power);
    Peripherals peripherals(features);
    peripherals.Initialise(configuration);
    peripherals.Pressure.SetCalibrationData({Engine::Bytes{120, 80, 115, 115}, true, "00000001"});

    const auto packets = RecordBrushing({115, 110, 120, 60});
    // Runs from second 41 to 101. Nobody re-enables Pressure here, so an earlier packet in another
    // mode than Power, or a later one with a low battery, would switch it off and make the chain
    // look too cheap.
    const auto brushing = std::span(packets).subspan(41 / PacketSeconds, 60 / PacketSeconds);
    // One pass beforehand keeps whatever is allocated on first use out of the count.
    for (const auto& packet : brushing) peripherals.ProcessIncomingPacket(packet);

    const std::int64_t before = Engine::allocations;
    std::size_t next = 0;
    for (auto _ : state) {
        peripherals.ProcessIncomingPacket(brushing[next]);
        next = next + 1 < brushing.size() ? next + 1 : 0;
    }
    if (Engine::allocations != before) state.SkipWithError("the chain allocates");
}
BENCHMARK(ProcessPacket);

// With a model that was trained with so many samples.
void ProcessPacketWithRegionModel(benchmark::State& state) {
    const SdkFeatureFlags features{.RegionDetection = true};
    DeviceConfiguration configuration(DeviceModel::Gannet);
    Peripherals peripherals(features);
    peripherals.Initialise(configuration);
    std::vector<Sim::RegionSample> samples(state.range());
    // Spreads the samples evenly over 16 regions: of 100, regions 0 to 3 get 7 each and the others
    // 6.
    for (std::size_t i = 0; i < samples.size(); ++i) samples[i].Region = static_cast<int>(i % 16);
    peripherals.SetRegionModel(Sim::TrainRegionModel(samples));
    const auto packet = RecordBrushing({44, 36, 0, 0}).front();
    for (auto _ : state) peripherals.ProcessIncomingPacket(packet);
}
BENCHMARK(ProcessPacketWithRegionModel)->Arg(100)->Arg(10'000);

}  // namespace
}  // namespace Molarix::Mobile::SDK::Core
