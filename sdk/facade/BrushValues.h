#pragma once

#include "sdk/ble/BleInterfaceState.h"
#include "sdk/core/device/DeviceEnums.h"
#include "sdk/firmware/FirmwareUpdateStatus.h"

namespace Molarix::Mobile::UIKit {

// What the app sees of the SDK's values. What is very fast reads as Fast; what is very slow, and regions
// that no game knows, as None.
using SDK::BleInterfaceState;
using SDK::FirmwareUpdateState;
using SDK::Core::BatteryLevel;
using SDK::Core::BrushingDirection;
using SDK::Core::BrushingPressure;
using SDK::Core::BrushingRegion;
using SDK::Core::BrushingSpeed;
using SDK::Core::ConnectionState;
using SDK::Core::MotorMode;
using SDK::Core::OfflineNotifications;
using DeviceFeature = SDK::Core::DeviceFeatures;

}  // namespace Molarix::Mobile::UIKit
