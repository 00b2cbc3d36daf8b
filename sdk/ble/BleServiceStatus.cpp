#include "sdk/ble/BleServiceStatus.h"

#include "sdk/core/sensors/Peripherals.h"

namespace Molarix::Mobile::SDK {

BleServiceStatus::BleServiceStatus(BleGateway& gateway) : BleService(gateway) {
    SetServiceUuid(FullUuid("2202"));
    SetReadUuid(FullUuid("e628"));
}

void BleServiceStatus::UpdateStatus(const Core::Peripherals& peripherals) {
    const Core::DeviceStatus previous = status;
    status.BatteryLevel = peripherals.Battery.GetLevel();
    status.BrushingDirection = peripherals.Direction.GetBrushingDirection();
    status.BrushingRegion = peripherals.Region.GetBrushingRegion();
    status.BrushingSpeed = peripherals.Speed.GetBrushingSpeed();
    status.BrushingDynamics = peripherals.Speed.GetDynamicsFiltered();
    status.BrushingPressure = peripherals.Pressure.GetBrushingPressure();
    status.MotorState = peripherals.Motor.GetState();
    status.TechnicalScore = peripherals.Speed.GetCurrentTechnicalScore();
    StatusUpdated.Raise(status, previous);
}

}  // namespace Molarix::Mobile::SDK
