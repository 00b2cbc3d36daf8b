#pragma once

#include "sdk/core/sensors/Direction.h"
#include "sdk/core/sensors/Region.h"

namespace Molarix::Mobile::SDK::Core {

// Believes that the brush is where the game wants it, if it is moved in a direction that fits
// there. All that can be said without a magnetic field and a model.
class AccelerometerOnlyRegionPredictor final : public RegionPredictor {
public:
    AccelerometerOnlyRegionPredictor(const Region& region, const Direction& direction);

    std::optional<BrushingRegion> Predict() override;

private:
    const Region& region;
    const Direction& direction;
};

}  // namespace Molarix::Mobile::SDK::Core
