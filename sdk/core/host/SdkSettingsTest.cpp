/*
 * Checks that settings override only what they name, that an empty object leaves the defaults, and
 * that unreadable text throws.
 */
#include "sdk/core/host/SdkSettings.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "engine/core/Build.h"

namespace Molarix::Mobile::SDK::Core {
namespace {

TEST(SdkSettings, ChangeOnlyWhatTheyName) {
    const SdkSettings settings = SdkSettings::Parse(R"({
        "BrushSdkOptions": {
            "UseExperimentalFirmware": true,
            "BackendConfiguration": {"BaseUrl": "http://localhost:5001"},
            "LoggingConfiguration": {"TargetLocalFileLevel": "Off"}
        },
        "FeatureManagement": {
            "RegionDetection": true,
            "OrtivoSdk": {"EnabledFor": [{"Name": "CompileTimeDefineFilter"}]}
        }
    })");
    EXPECT_TRUE(settings.Configuration.UseExperimentalFirmware);
    EXPECT_EQ(settings.Configuration.BackendConfiguration.BaseUrl, "http://localhost:5001");
    // Not named in the text, so the default has to survive although its neighbour BaseUrl was
    // replaced.
    EXPECT_EQ(settings.Configuration.BackendConfiguration.LoginEndpoint, "account/login");
    EXPECT_EQ(settings.Configuration.LoggingConfiguration.TargetLocalFileLevel, LogLevel::Off);
    // Debug is the default only outside a production build, so this counts on the test not running
    // in one.
    EXPECT_EQ(settings.Configuration.LoggingConfiguration.TargetConsoleLevel, LogLevel::Debug);
    EXPECT_TRUE(settings.Features.RegionDetection);
    EXPECT_FALSE(settings.Features.OrtivoSdk);
}

TEST(SdkSettings, MaySayNothing) {
    // The default console level is chosen when the configuration is constructed, so the pretence
    // has to stand before Parse runs.
    const Engine::PretendBuild forTheShops(true);
    const SdkSettings settings = SdkSettings::Parse("{}");
    EXPECT_EQ(settings.Configuration.BackendConfiguration.LoginEndpoint, "account/login");
    EXPECT_EQ(settings.Configuration.LoggingConfiguration.TargetConsoleLevel, LogLevel::Off);
    EXPECT_FALSE(settings.Features.RegionDetection);
}

TEST(SdkSettings, AreRefusedWhenUnreadable) {
    // In turn: no text, an object that is not closed, a value of the wrong type, and an unknown
    // level, which is valid JSON and fails only in ReadLevel.
    for (const char* text : {"", "{", R"({"BrushSdkOptions": {"UseExperimentalFirmware": "perhaps"}})",
                             R"({"BrushSdkOptions": {"LoggingConfiguration": {"TargetConsoleLevel": "Loud"}}})"}) {
        EXPECT_THROW(SdkSettings::Parse(text), std::runtime_error) << text;
    }
}

}  // namespace
}  // namespace Molarix::Mobile::SDK::Core
