#include "sdk/core/sensors/Peripherals.h"

namespace Molarix::Mobile::SDK::Core {

Peripherals::Peripherals(const SdkFeatureFlags& features)
    : Accelerometer(features),
      Magnetometer(features),
      Gyroscope(features),
      Battery(Motor),
      Direction(Region),
      Speed(Direction),
      Pressure(Battery, Motor, Direction) {}

void Peripherals::Initialise(DeviceConfiguration& configuration) {
    Accelerometer.Initialise(configuration);
    Magnetometer.Initialise(configuration);
    Motor.Initialise(configuration);
    Battery.Initialise(configuration);
    Direction.Initialise(configuration);
    Speed.Initialise(configuration);
    Pressure.Initialise(configuration);
    initialised = true;
}

void Peripherals::ProcessIncomingPacket(Engine::ByteView packet) {
    if (!initialised) return;
    Accelerometer.ProcessMeasurement(packet);
    Magnetometer.ProcessMeasurement(packet);
    Gyroscope.ProcessMeasurement(packet);
    Motor.ProcessMeasurement(packet);
    Battery.ProcessMeasurement(packet);
    Direction.ProcessMeasurement(packet);
    Speed.ProcessMeasurement(packet);
    Pressure.ProcessMeasurement(packet);
    Region.ProcessMeasurement();
}

}  // namespace Molarix::Mobile::SDK::Core
