/*
 * Wires the sensor stages together and sends each packet through them in a fixed order. The stages
 * hold references to one another and read results directly, so a stage has to run after those it
 * depends on. Packets that arrive before Initialise are dropped.
 */
#include "sdk/core/sensors/Peripherals.h"

#include <exception>
#include <memory>

#include "sdk/core/logging/Logger.h"
#include "sdk/core/sensors/AccelerometerOnlyRegionPredictor.h"
#include "sdk/core/sensors/OnnxRegionPredictor.h"

namespace Molarix::Mobile::SDK::Core {

Peripherals::Peripherals(const SdkFeatureFlags& features)
    : Accelerometer(features),
      Magnetometer(features),
      Gyroscope(features),
      Battery(Motor),
      Direction(Region),
      Speed(Direction),
      Pressure(Battery, Motor, Direction),
      Orientation(features, Accelerometer, Magnetometer) {
    // An empty model selects the accelerometer-only predictor, so Region has one from the start.
    SetRegionModel({});
}

void Peripherals::Initialise(DeviceConfiguration& configuration) {
    Accelerometer.Initialise(configuration);
    Magnetometer.Initialise(configuration);
    Motor.Initialise(configuration);
    Battery.Initialise(configuration);
    Direction.Initialise(configuration);
    Speed.Initialise(configuration);
    Pressure.Initialise(configuration);
    Orientation.Initialise(configuration);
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
    // Takes no packet: it reads the gravity and the field that the stages above have just updated.
    // Region comes last because the ONNX predictor reads this orientation.
    Orientation.ProcessMeasurement();
    Region.ProcessMeasurement();
}

void Peripherals::SetRegionModel(Engine::ByteView onnxModel) {
    if (!onnxModel.empty()) {
        try {
            // If the constructor throws, SetPredictor isn't reached and control goes on to the
            // fallback below; on success the return skips it.
            return Region.SetPredictor(std::make_unique<OnnxRegionPredictor>(Accelerometer, Orientation, onnxModel));
        } catch (const std::exception&) {
            LogCaught(LogLevel::Warn, "Error during creating ONNX inference session.");
        }
    }
    Region.SetPredictor(std::make_unique<AccelerometerOnlyRegionPredictor>(Region, Direction));
}

}  // namespace Molarix::Mobile::SDK::Core
