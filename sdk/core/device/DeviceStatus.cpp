#include "sdk/core/device/DeviceStatus.h"

#include "sdk/core/logging/LogContext.h"

namespace Molarix::Mobile::SDK::Core {

std::string DeviceStatus::ToString() const {
    return LogContext{{"BrushingDirection", BrushingDirection},
                      {"BrushingRegion", BrushingRegion},
                      {"BrushingSpeed", BrushingSpeed},
                      {"BrushingDynamics", BrushingDynamics},
                      {"BrushingPressure", BrushingPressure},
                      {"BatteryLevel", BatteryLevel},
                      {"MotorState", MotorState},
                      {"TechnicalScore", TechnicalScore}}
        .JSON();
}

}  // namespace Molarix::Mobile::SDK::Core
