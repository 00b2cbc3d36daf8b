#include "sdk/facade/BrushSdk.h"

#include <fmt/format.h>

#include "engine/core/Build.h"
#include "engine/core/Log.h"
#include "engine/device/Phone.h"
#include "engine/storage/Resources.h"
#include "sdk/core/logging/Logger.h"
#include "sdk/firmware/BootloaderCodes.h"
#include "sdk/persistence/Stores.h"

namespace Molarix::Mobile::SDK {

namespace {

// The object store takes closed logs as records; otherwise they stay files.
Core::LoggingGateway::Store StoreLogsIn(const Repositories& stores, bool isObjectStore) {
    if (!isObjectStore) return nullptr;
    return [&stores](const std::string& name, Engine::ByteView content) {
        stores.Logs->Add({name, Engine::Copy(content)});
    };
}

}  // namespace

BrushSdk::BrushSdk(const Platform& platform, const Core::SdkConfiguration& configuration,
                   const Core::SdkFeatureFlags& features)
    : Configuration(configuration),
      Features(features),
      AppState(platform.Phone),
      Users(Configuration.BackendConfiguration.UserId),
      Connection(ConnectionConfiguration::For(platform.Phone.Description().ApiLevel)),
      Bluetooth(platform.Bluetooth, platform.Phone, AppState),
      Native(Bluetooth, AppState),
      Devices({Bluetooth, Connection, DeviceConfigurations, Features}, AppState, Users, platform.Settings),
      Logging(platform.Data, platform.Phone, Configuration.LoggingConfiguration, AppState, Users,
              StoreLogsIn(Stores, Features.RegionDetection)),
      Stores(Persistence::OpenRepositories(platform.Data, Features.RegionDetection)),
      ScreenTimeout(platform.Phone),
      Sessions(Devices, Bluetooth, platform.Phone, AppState, ScreenTimeout, *Stores.BrushingSessions, Users, Features),
      FirmwareUpdates(Devices, *Stores.Firmware, *Stores.SeenDevices, ScreenTimeout, Configuration),
      Backend(platform.Network, Configuration.BackendConfiguration),
      SessionFiles(Features.OrtivoSdk ? std::make_unique<Persistence::Legacy::BrushingSessionsRepository>(
                                            Persistence::LocalFileGateway(platform.Data))
                                      : nullptr),
      BackendSync({Backend, platform.Phone, Bluetooth, AppState, Users, Devices, Sessions, Stores, SessionFiles.get(),
                   Features}),
      Calibration(Devices, Stores, Users, Features) {
    if (!Engine::IsProductionBuild()) {
        for (const auto& [name, isOn] :
             {std::pair("RegionDetection", Features.RegionDetection),
              std::pair("LiteConnection", Features.LiteConnection), std::pair("OrtivoSdk", Features.OrtivoSdk)}) {
            Engine::Log(Engine::LogLevel::Debug, fmt::format("{} feature enabled: {}", name, isOn));
        }
    }
    ReadBootloaderCodes(platform.Settings, DeviceConfigurations);
    Logging.Start(
        {.AppId = Configuration.BackendConfiguration.AppId, .BrushSdkVersion = GetSdkVersion(platform.Resources)});
    tasks.Start(Persistence::StoreInAppFirmware(platform.Resources, *Stores.Firmware));
    Core::LogDebug("Brush SDK started.");
}

void BrushSdk::SetAppInfo(const Core::AppInfo& app) {
    Backend.SetAppInfo(app);
    Sessions.SetAppInfo(app);
}

std::string GetSdkVersion(const Engine::Resources& resources) {
    std::string version = resources.ReadText("version").value_or("Unknown");
    version.resize(version.find_last_not_of("\r\n") + 1);
    return version;
}

}  // namespace Molarix::Mobile::SDK
