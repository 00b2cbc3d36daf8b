#pragma once

#include <string>

#include "sdk/core/device/DeviceEnums.h"

namespace Molarix::Mobile::SDK::Core {

// What a brush is doing right now, after its last status packet. All zero for a brush that is
// not ready.
struct DeviceStatus {
    Core::BrushingDirection BrushingDirection = BrushingDirection::None;
    Core::BrushingRegion BrushingRegion = BrushingRegion::None;
    Core::BrushingSpeed BrushingSpeed = BrushingSpeed::None;
    float BrushingDynamics = 0;
    Core::BrushingPressure BrushingPressure = BrushingPressure::None;
    Core::BatteryLevel BatteryLevel = BatteryLevel::None;
    Core::MotorState MotorState = MotorState::None;
    float TechnicalScore = 0;

    std::string ToString() const;
    bool operator==(const DeviceStatus&) const = default;
};

}  // namespace Molarix::Mobile::SDK::Core
