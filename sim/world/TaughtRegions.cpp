/*
 * Trains a region model from simulated brushing and hands it to the simulated backend as the
 * calibration file of the first brush. Brush feeds a simulated hand's packets through the SDK's
 * own Peripherals and collects labelled features. TeachRegions trains on them, stores the model,
 * and reconnects the brush one second after the backend has answered the calibration request. It
 * has to be called before that request, or the listener comes too late.
 */
#include "sim/world/TaughtRegions.h"

#include <fmt/format.h>

#include <memory>
#include <vector>

#include "engine/core/Encoding.h"
#include "engine/core/Loop.h"
#include "sdk/core/sensors/OnnxRegionPredictor.h"
#include "sdk/core/sensors/Peripherals.h"
#include "sim/backend/RegionModel.h"
#include "sim/brush/Sensors.h"
#include "sim/world/World.h"

namespace Sim {

namespace {

namespace Core = Molarix::Mobile::SDK::Core;

constexpr int RegionCount = 16;

// A hand that has been in each region several times, as the app sees it.
std::vector<RegionSample> Brush(const ModelFacts& model) {
    // Eight rounds of 16 regions make 128 stays of 80 packets. Packets 21, 24 and so on to 78 are
    // kept, so each stay gives 20 samples and the whole 2560.
    constexpr int Rounds = 8;     // the hand is never quite the same
    constexpr int Settling = 20;  // packets
    constexpr int Staying = 80;
    constexpr int BetweenSamples = 3;
    const Core::SdkFeatureFlags features{.RegionDetection = true};
    Core::DeviceConfiguration configuration{static_cast<Core::DeviceModel>(model.Model)};
    Core::Peripherals peripherals{features};
    peripherals.Initialise(configuration);
    Sensors sensors{model, Accelerometer::LIS2DH12, 1};

    std::vector<RegionSample> samples;
    for (int i = 0; i < Rounds * RegionCount; ++i) {
        // Labels count from 0, while Region counts from 1.
        const int region = i % RegionCount;
        const Grip grip = Hand().Brush(static_cast<Region>(region + 1), 1s).Pass({});
        for (int packet = 0; packet < Staying; ++packet) {
            sensors.Feel(grip, 0);
            peripherals.ProcessIncomingPacket(sensors.Packet());
            // The peripherals are shared by all stays, so the first packets of each still carry
            // traces of the region before.
            if (packet < Settling || packet % BetweenSamples != 0) continue;
            samples.push_back(
                {region, Core::OnnxRegionPredictor::GetFeatures(peripherals.Accelerometer, peripherals.Orientation)});
        }
    }
    return samples;
}

}  // namespace

void TeachRegions(World& world) {
    SimBrush& brush = world.Brush();
    constexpr const char* untouched = R"({"Version":"00000001","Offset":[0,0,0],"Scale":[1,1,1]})";
    world.BackendData.Write(
        "calibration/region/" + brush.GetSerialNumber() + ".json",
        fmt::format(R"({{"UserInfo":{{"UserId":"{}"}},"DeviceInfo":{{"SerialNumber":"{}"}},
"RegionCalibrationData":{{"Version":"00000001","IsValid":true,"OnnxModel":"{}"}},
"AccelerometerCalibrationData":{},"MagnetometerCalibrationData":{}}})",
                    SdkService::WhoeverAsks, brush.GetSerialNumber(),
                    Engine::ToBase64(Engine::Gzip(TrainRegionModel(Brush(brush.Model())))), untouched, untouched));
    // The callback holds the timer, which therefore outlives this function.
    const auto reunion = std::make_shared<Engine::Timer>();
    world.Backend.Answered.Add(&world.Backend, [&world, reunion](const Call& call, const Engine::HttpResponse& answer) {
        if (!call.Path.ends_with("calibration/region") || answer.Status != 200) return;
        reunion->Start(1s, [&world] { world.Sdk.ConnectMolarix(1); });
    });
}

}  // namespace Sim
