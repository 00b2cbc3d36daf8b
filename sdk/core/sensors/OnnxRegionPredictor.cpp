/*
 * Asks an ONNX model for the brushing region and steadies its answers by a vote. Predict builds
 * the features from the accelerometer and the orientation, Classify runs the session on them, and
 * ReadLabel digs a label out of whichever form the answer has. A failed or unreadable answer still
 * takes part in the vote, as None.
 */
#include "sdk/core/sensors/OnnxRegionPredictor.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <span>

#include "sdk/core/logging/Logger.h"
#include "sdk/core/sensors/MostFrequent.h"

namespace Molarix::Mobile::SDK::Core {

namespace {

// One sample is too little work to be shared between threads.
Ort::SessionOptions OnThisThread() {
    Ort::SessionOptions options;
    options.SetIntraOpNumThreads(1);
    return options;
}

// Nothing where it is no tensor of this type.
template <typename T>
std::span<const T> Elements(const Ort::Value& value) {
    if (!value.IsTensor()) return {};
    const auto info = value.GetTensorTypeAndShapeInfo();
    if (info.GetElementType() != Ort::TypeToTensorType<T>::type) return {};
    return {value.GetTensorData<T>(), info.GetElementCount()};
}

// Models answer with a label, or with a map from labels to their probabilities; either may be
// in a list, with an entry for each sample.
std::optional<std::int64_t> ReadLabel(const Ort::Value& answer) {
    const Ort::AllocatorWithDefaultOptions allocator;
    const ONNXType type = answer.GetTypeInfo().GetONNXType();
    // One sample is asked about, so the first entry is the whole answer. An empty list falls
    // through to the end, where it is no tensor and gives nothing.
    if (type == ONNX_TYPE_SEQUENCE && answer.GetCount() > 0) return ReadLabel(answer.GetValue(0, allocator));
    if (type == ONNX_TYPE_MAP) {
        const Ort::Value keys = answer.GetValue(0, allocator);
        const Ort::Value values = answer.GetValue(1, allocator);
        const auto labels = Elements<std::int64_t>(keys);
        const auto probabilities = Elements<float>(values);
        // With no entries, or fewer labels than probabilities, the lookup below could read past
        // the end.
        if (labels.empty() || labels.size() != probabilities.size()) return std::nullopt;
        // The position of the highest probability picks the label: labels 3 and 7 with 0.2 and 0.8
        // give 7.
        return labels[std::ranges::max_element(probabilities) - probabilities.begin()];
    }
    const auto labels = Elements<std::int64_t>(answer);
    return labels.empty() ? std::nullopt : std::optional(labels.front());
}

BrushingRegion ToRegion(std::optional<std::int64_t> label) {
    // An empty optional compares as less than any number, so it fails the first test and is never
    // dereferenced. Label 0 becomes the enum value 1, and 15 becomes 16.
    return label >= 0 && label < 16 ? static_cast<BrushingRegion>(*label + 1) : BrushingRegion::None;
}

}  // namespace

OnnxRegionPredictor::OnnxRegionPredictor(const Accelerometer& accelerometer, const Orientation& orientation,
                                         Engine::ByteView model)
    : accelerometer(accelerometer),
      orientation(orientation),
      session(environment, model.data(), model.size(), OnThisThread()),
      output(session.GetOutputNames().at(0)) {
    // A run on zeros: a model with another input name or shape throws here, out of the
    // constructor, instead of at each prediction.
    Classify({});  // shows whether it takes our features
    LogDebug("Using ONNX region predictor.");
}

std::optional<BrushingRegion> OnnxRegionPredictor::Predict() {
    std::optional<std::int64_t> label;
    try {
        label = Classify(GetFeatures(accelerometer, orientation));
    } catch (const Ort::Exception&) {
        LogCaught(LogLevel::Trace, "Region model failed.");
    }
    recent.Push(ToRegion(label));

    // One bit for each distinct region among the recent answers; the values end at 16, so they
    // fit. None has a bit too: two regions and a single failure make three, and nothing is decided
    // until one of them has left the buffer.
    unsigned named = 0;
    for (const BrushingRegion region : recent) named |= 1u << static_cast<int>(region);
    if (std::popcount(named) > 2) return std::nullopt;
    return MostFrequent(recent);
}

OnnxRegionPredictor::Features OnnxRegionPredictor::GetFeatures(const Accelerometer& accelerometer,
                                                               const Orientation& orientation) {
    const Engine::Vector3 gravity = accelerometer.GetGravity();
    // The order is part of the contract with trained models: gravity, then sines and cosines of
    // the accelerometer's angles, then those of the relative orientation, so 3 + 2 * 6 = 15.
    Features features{gravity.X, gravity.Y, gravity.Z};
    auto next = features.begin() + 3;
    for (const auto& halfTurns : {accelerometer.GetAngles(), Orientation::ToRollPitchYaw(orientation.GetRelative())}) {
        // Angles jump at a half turn, sine and cosine don't: 0.99 and -0.99 give sines of about
        // 0.03 and -0.03 and the same cosine.
        for (const float angle : halfTurns) *next++ = std::sin(Engine::Pi * angle);
        for (const float angle : halfTurns) *next++ = std::cos(Engine::Pi * angle);
    }
    return features;
}

std::optional<std::int64_t> OnnxRegionPredictor::Classify(Features features) {
    constexpr std::int64_t shape[] = {1, std::tuple_size_v<Features>};
    const auto memory = Ort::MemoryInfo::CreateCpu(OrtArenaAllocator, OrtMemTypeDefault);
    // The tensor refers to the array without copying it, so the features have to outlive the run;
    // as a parameter by value they do.
    const Ort::Value input =
        Ort::Value::CreateTensor(memory, features.data(), features.size(), shape, std::size(shape));
    const char* const inputName = "X";
    const char* const outputName = output.c_str();
    return ReadLabel(session.Run(Ort::RunOptions(nullptr), &inputName, &input, 1, &outputName, 1).front());
}

}  // namespace Molarix::Mobile::SDK::Core
