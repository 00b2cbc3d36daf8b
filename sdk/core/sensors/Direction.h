#pragma once

#include "engine/core/Bytes.h"
#include "engine/core/RingBuffer.h"
#include "sdk/core/device/DeviceConfiguration.h"
#include "sdk/core/sensors/MotionFilter.h"
#include "sdk/core/sensors/Region.h"

namespace Molarix::Mobile::SDK::Core {

// Decides in which of four directions the brush is being moved.
//
// The tilt of the brush head picks one of four sectors, whose borders depend on the region of
// the mouth that is being brushed. The sector in use is a little wider than the others, so
// that a hand at the border does not flicker, and the last five packets vote.
class Direction {
public:
    explicit Direction(const Region& region) : region(region) {}

    void Initialise(const DeviceConfiguration& deviceConfiguration);
    void ProcessMeasurement(Engine::ByteView packet);

    Core::BrushingDirection GetBrushingDirection() const { return voted; }
    float GetBrushingAngle() const { return angleDegrees; }  // from 0 to below 360
    float GetDynamicsFiltered() const { return filter.LinearFiltered.Length(); }

    // For some old firmware.
    void SetDropEveryOtherSample(bool drop) { dropEveryOtherSample = drop; }

private:
    Core::BrushingDirection Classify();

    const Region& region;
    const SpeedConfiguration* configuration = nullptr;
    bool dropEveryOtherSample = false;
    bool lastDropped = false;
    MotionFilter filter;
    float angleDegrees = 0;
    Engine::RingBuffer<Core::BrushingDirection> recent{5};
    Core::BrushingDirection voted = BrushingDirection::None;
};

}  // namespace Molarix::Mobile::SDK::Core
