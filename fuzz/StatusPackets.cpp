/*
 * The first byte chooses the model and the region detection, and the rest is cut into packets for
 * one and the same Peripherals, so that whatever one packet leaves behind meets the next.
 */
#include <cstddef>
#include <cstdint>

#include "engine/core/Bytes.h"
#include "sdk/core/sensors/Peripherals.h"

// Packets of any length and content, one after the other, through every model's sensors.

using namespace Molarix::Mobile::SDK::Core;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    if (size == 0) return 0;
    Engine::ByteReader input({data, size});
    const auto choice = *input.Little<std::uint8_t>();
    // Models count from 1, hence the shift of the remainder. The same byte turns region detection
    // on from 128.
    DeviceConfiguration configuration(static_cast<DeviceModel>(1 + choice % ModelCount));
    const SdkFeatureFlags features{.RegionDetection = choice >= 128};
    Peripherals peripherals(features);
    peripherals.Initialise(configuration);
    PressureCalibrationData calibration;
    calibration.UnloadedCurrent = 40;
    calibration.LoadedCurrent = 90;
    calibration.CalibrationForce = 3;
    calibration.IsValid = true;
    peripherals.Pressure.SetCalibrationData(calibration);
    while (const auto length = input.Little<std::uint8_t>()) {
        // A length byte of 30 gives a packet of 6 bytes, one of 24 an empty packet. Take is never
        // asked for more than is left.
        const auto packet = input.Take(std::min<std::size_t>(*length % 24, input.Left()));
        peripherals.ProcessIncomingPacket(*packet);
    }
    return 0;
}
