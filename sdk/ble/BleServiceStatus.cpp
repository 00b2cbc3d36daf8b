/*
 * Fixes the UUIDs of the status service and turns the current sensor readings into one status that
 * is stored and announced.
 */
#include "sdk/ble/BleServiceStatus.h"

#include "sdk/core/sensors/Peripherals.h"

namespace Molarix::Mobile::SDK {

BleServiceStatus::BleServiceStatus(BleGateway& gateway) : BleService(gateway) {
    SetServiceUuid(Uuid());
    SetReadUuid(FullUuid("e628"));
}

void BleServiceStatus::UpdateStatus(const Core::Peripherals& peripherals) {
    status = {.BrushingDirection = peripherals.Direction.GetBrushingDirection(),
              .BrushingRegion = peripherals.Region.GetBrushingRegion(),
              .BrushingSpeed = peripherals.Speed.GetBrushingSpeed(),
              .BrushingDynamics = peripherals.Speed.GetDynamicsFiltered(),
              .BrushingPressure = peripherals.Pressure.GetBrushingPressure(),
              .BatteryLevel = peripherals.Battery.GetLevel(),
              .MotorState = peripherals.Motor.GetState(),
              .TechnicalScore = peripherals.Speed.GetCurrentTechnicalScore()};
    // The new status is stored first, so a handler that calls GetStatus gets the same values.
    StatusUpdated.Raise(status);
}

}  // namespace Molarix::Mobile::SDK
