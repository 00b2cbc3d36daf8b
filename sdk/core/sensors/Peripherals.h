#pragma once

#include <optional>

#include "engine/core/Bytes.h"
#include "sdk/core/device/DeviceConfiguration.h"
#include "sdk/core/host/SdkFeatureFlags.h"
#include "sdk/core/sensors/Accelerometer.h"
#include "sdk/core/sensors/Battery.h"
#include "sdk/core/sensors/Direction.h"
#include "sdk/core/sensors/Gyroscope.h"
#include "sdk/core/sensors/Leds.h"
#include "sdk/core/sensors/Magnetometer.h"
#include "sdk/core/sensors/Motor.h"
#include "sdk/core/sensors/Orientation.h"
#include "sdk/core/sensors/Pressure.h"
#include "sdk/core/sensors/Region.h"
#include "sdk/core/sensors/Speed.h"

namespace Molarix::Mobile::SDK::Core {

// The sensors of one brush: every status packet runs through all stages, and each stage sees
// what the ones before it made of the same packet.
//
// The readings outlive a lost connection, so that a brush that comes back goes on as it was.
class Peripherals {
public:
    explicit Peripherals(const SdkFeatureFlags& features);
    Peripherals(const Peripherals&) = delete;
    Peripherals& operator=(const Peripherals&) = delete;

    // Says what model the brush is, and where its calibrations are kept. Until then its packets are
    // not understood, and nothing can be calibrated.
    void Initialise(DeviceConfiguration& configuration);
    void ProcessIncomingPacket(Engine::ByteView packet);

    // From now on tells the regions by this model of the user and the brush; without one, or
    // with one that can't be used, by the direction alone.
    void SetRegionModel(Engine::ByteView onnxModel);

    Core::Accelerometer Accelerometer;
    Core::Magnetometer Magnetometer;
    Core::Gyroscope Gyroscope;
    Core::Motor Motor;
    Core::Battery Battery;
    Core::Direction Direction;
    Core::Speed Speed;
    Core::Pressure Pressure;
    std::optional<Core::Leds> Leds;  // unknown before a session has begun
    Core::Orientation Orientation;
    Core::Region Region;

private:
    bool initialised = false;
};

}  // namespace Molarix::Mobile::SDK::Core
