#pragma once

#include <memory>
#include <optional>
#include <utility>

#include "sdk/core/device/DeviceEnums.h"

namespace Molarix::Mobile::SDK::Core {

// Guesses where in the mouth a brush is, from the readings of the stages before it.
class RegionPredictor {
public:
    virtual ~RegionPredictor() = default;

    // Nothing while it can't decide.
    virtual std::optional<BrushingRegion> Predict() = 0;
};

// The region of the mouth that the brush is in, and the one where the game wants it.
class Region {
public:
    void ProcessMeasurement() { region = predictor->Predict().value_or(region); }

    BrushingRegion GetBrushingRegion() const { return region; }
    BrushingRegion GetExpectedRegion() const { return expectedRegion; }
    void SetExpectedRegion(BrushingRegion expected) { expectedRegion = expected; }

    // Needed before the first measurement.
    void SetPredictor(std::unique_ptr<RegionPredictor> newPredictor) { predictor = std::move(newPredictor); }

private:
    std::unique_ptr<RegionPredictor> predictor;
    BrushingRegion region = BrushingRegion::None;
    BrushingRegion expectedRegion = BrushingRegion::None;
};

}  // namespace Molarix::Mobile::SDK::Core
