/*
 * Turns the text of the settings into options and switches. Parse reads the document, hands the
 * options to ReadConfiguration if there are any, and then looks up the switches by name. A failed
 * conversion comes back as an empty optional, which Require turns into an exception, so the caller
 * gets complete settings or none.
 */
#include "sdk/core/host/SdkSettings.h"

#include <stdexcept>

#include "engine/core/EnumName.h"
#include "engine/net/Json.h"

namespace Molarix::Mobile::SDK::Core {

JSON_RECORD(BackendConfiguration, ProductionBaseUrl, StagingBaseUrl, BaseUrl, DisableUploads, ApiPrefix,
            NetworkTestEndpoint, LoginEndpoint, LogsEndpoint, BrushingSessionsEndpoint, FirmwareEndpoint,
            PressureCalibrationEndpoint, RegionCalibrationEndpoint, UserId, AppId)
JSON_RECORD(SdkLoggingConfiguration, DisableLogging)
JSON_RECORD(SdkConfiguration, UseExperimentalFirmware, BackendConfiguration, LoggingConfiguration)

namespace {

template <typename T>
T Require(std::optional<T> value) {
    if (!value) throw std::runtime_error("The SDK's settings are unreadable");
    return *std::move(value);
}

// Levels are written by name.
void ReadLevel(Engine::JsonValue json, LogLevel& level) {
    // A level that is not given keeps the default already in the variable; one that is not text or
    // names no level throws.
    if (!json.IsNull()) level = Require(Engine::EnumFromName<LogLevel>(Require(json.AsText())));
}

SdkConfiguration ReadConfiguration(Engine::JsonValue json) {
    SdkConfiguration configuration = Require(Engine::FromJson<SdkConfiguration>(json));
    // The record above lists only DisableLogging, so the two levels are taken from the JSON here,
    // on top of the defaults.
    const Engine::JsonValue logging = json.Member("LoggingConfiguration");
    ReadLevel(logging.Member("TargetConsoleLevel"), configuration.LoggingConfiguration.TargetConsoleLevel);
    ReadLevel(logging.Member("TargetLocalFileLevel"), configuration.LoggingConfiguration.TargetLocalFileLevel);
    return configuration;
}

}  // namespace

SdkSettings SdkSettings::Parse(std::string_view json) {
    const Engine::JsonDocument document = Require(Engine::JsonDocument::Parse(json));
    SdkSettings settings;
    const Engine::JsonValue options = document.Root().Member("BrushSdkOptions");
    if (!options.IsNull()) settings.Configuration = ReadConfiguration(options);

    // A switch that hangs on a filter is off: no filter is compiled in.
    const Engine::JsonValue features = document.Root().Member("FeatureManagement");
    // Unlike the options, a switch does not throw over a value of the wrong kind: that counts as
    // off, like a missing name.
    const auto isOn = [&features](std::string_view name) { return features.Member(name).AsBool().value_or(false); };
    settings.Features = {.RegionDetection = isOn("RegionDetection"),
                         .LiteConnection = isOn("LiteConnection"),
                         .OrtivoSdk = isOn("OrtivoSdk")};
    return settings;
}

}  // namespace Molarix::Mobile::SDK::Core
