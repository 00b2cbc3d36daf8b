#pragma once

#include <array>
#include <span>

#include "engine/core/Bytes.h"

namespace Sim {

// How a brush was held at one moment of a brushing whose regions are known.
struct RegionSample {
    int Region = 0;  // from 0 to 15
    std::array<float, 15> Features;
};

enum class RegionAnswer { Label, Probabilities };

// What the backend learns from a user's brushings: an ONNX model that takes the features as its
// input "X". The samples vote for their regions, those most like the input far above the others.
Engine::Bytes TrainRegionModel(std::span<const RegionSample> samples, RegionAnswer answer = RegionAnswer::Label);

}  // namespace Sim
