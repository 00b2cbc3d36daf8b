/*
 * Checks the revision and the minimum firmware for a table of brush identities, and then the throw
 * for a missing accelerometer.
 */
#include "sdk/core/device/Revision.h"

#include <gtest/gtest.h>

#include <stdexcept>

namespace Molarix::Mobile::SDK::Core {
namespace {

TEST(Revision, DecidesTheOldestFirmwareThatABrushAccepts) {
    using enum AccelerometerType;
    // The rows sit at the edges of the rules: 1.2.0 is the first ZendaRebranded firmware, the new
    // Curlew board needs exactly three parts, and KXTJ3 outweighs both versions.
    const struct {
        const char* hardware;
        const char* firmware;
        AccelerometerType accelerometer;
        const char* revision;
        std::optional<Engine::Version> minimum;
    } cases[] = {
        {"MXA", "1.1.40", KX003, "Original", Engine::Version(1, 1, 35)},
        {"MXA", "1.2.0", KX003, "ZendaRebranded", Engine::Version(1, 2, 5)},
        {"MXA", "1.2.0", KXTJ3, "Kxtj", std::nullopt},
        {"MXV.7.1", "1.1.0", LIS2DS12, "RoRadod", Engine::Version(1, 1, 50)},
        {"MXV.6.1", "1.1.0", LIS2DS12, "Original", Engine::Version(1, 1, 38)},
        {"MXV.7", "1.1.0", Unknown, "Original", Engine::Version(1, 1, 38)},
        {"MXV.7.1.2", "1.1.0", Unknown, "Original", Engine::Version(1, 1, 38)},
        {"MXV.7.1", "1.1.0", KXTJ3, "Kxtj", std::nullopt},
        {"MXVF.7.1", "1.1.0", Unavailable, "undefined", std::nullopt},
        {"MXH1", "1.1.0", Unavailable, "undefined", std::nullopt},
    };
    for (const auto& [hardware, firmware, accelerometer, revision, minimum] : cases) {
        const DeviceInfo info("A1", hardware, "", firmware);
        // Unavailable passes here only because the models in those rows are neither Avocet nor
        // Curlew.
        EXPECT_EQ(GetRevisionString(info.DeviceModel, CalculateRevision(info, accelerometer)), revision) << hardware;
        EXPECT_EQ(GetMinimumRequiredFirmwareVersion(info, accelerometer), minimum) << hardware;
    }
    // Both models need the accelerometer, so without a packet there is no minimum to give, only
    // the throw.
    for (const char* hardware : {"MXA", "MXV"}) {
        EXPECT_THROW(GetMinimumRequiredFirmwareVersion(DeviceInfo("A1", hardware, "", "1.2"), Unavailable),
                     std::logic_error);
    }
}

}  // namespace
}  // namespace Molarix::Mobile::SDK::Core
