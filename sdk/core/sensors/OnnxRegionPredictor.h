#pragma once

#include <onnxruntime_cxx_api.h>

#include <array>
#include <cstdint>
#include <optional>
#include <string>

#include "engine/core/Bytes.h"
#include "engine/core/RingBuffer.h"
#include "sdk/core/sensors/Accelerometer.h"
#include "sdk/core/sensors/Orientation.h"
#include "sdk/core/sensors/Region.h"

namespace Molarix::Mobile::SDK::Core {

// Tells the region by how the brush is held, with a model that was trained for one user with
// one brush.
//
// The model takes 15 features as its input "X" and answers with the number of a region, from 0
// to 15, or with the probability of each. The last 30 answers vote; while they name more than
// two regions, the brush is on its way and nothing is decided.
class OnnxRegionPredictor final : public RegionPredictor {
public:
    using Features = std::array<float, 15>;

    // Throws for a model that can't be used.
    OnnxRegionPredictor(const Accelerometer& accelerometer, const Orientation& orientation, Engine::ByteView model);

    std::optional<BrushingRegion> Predict() override;

    // What the model is asked about, and trained with.
    static Features GetFeatures(const Accelerometer& accelerometer, const Orientation& orientation);

private:
    // Nothing where the answer can't be read.
    std::optional<std::int64_t> Classify(Features features);

    const Accelerometer& accelerometer;
    const Orientation& orientation;
    Ort::Env environment{ORT_LOGGING_LEVEL_FATAL};
    Ort::Session session;
    std::string output;
    Engine::RingBuffer<BrushingRegion> recent{30};
};

}  // namespace Molarix::Mobile::SDK::Core
