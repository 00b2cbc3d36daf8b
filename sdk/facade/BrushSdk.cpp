#include "sdk/facade/BrushSdk.h"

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
      Gateway(platform.Bluetooth, platform.Phone, AppState),
      Bluetooth(Gateway, AppState),
      Devices({Gateway, Connection, DeviceConfigurations, Features}, AppState, Users, platform.Settings),
      Logging(platform.Data, platform.Phone, Configuration.LoggingConfiguration, AppState, Users,
              StoreLogsIn(Stores, Features.RegionDetection)),
      Stores(Persistence::OpenRepositories(platform.Data, Features.RegionDetection)),
      ScreenTimeout(platform.Phone),
      Sessions(Devices, Gateway, platform.Phone, AppState, ScreenTimeout, *Stores.BrushingSessions, Users, Features),
      FirmwareUpdates(Devices, *Stores.Firmware, *Stores.SeenDevices, ScreenTimeout, Configuration),
      Backend(platform.Network, Configuration.BackendConfiguration),
      SessionFiles(Features.OrtivoSdk
                       ? std::make_unique<Persistence::SessionFiles>(Persistence::LocalFileGateway(platform.Data))
                       : nullptr),
      BackendSync(
          {Backend, platform.Phone, Gateway, AppState, Users, Devices, Sessions, Stores, SessionFiles.get(), Features}),
      Calibration(Devices, Stores, Users, Features) {
    ReadBootloaderCodes(platform.Settings, DeviceConfigurations);
    Logging.Start(
        {.AppId = Configuration.BackendConfiguration.AppId, .BrushSdkVersion = GetSdkVersion(platform.Resources)});
    Core::LogDebug("Features.", {{"RegionDetection", Features.RegionDetection},
                                 {"LiteConnection", Features.LiteConnection},
                                 {"OrtivoSdk", Features.OrtivoSdk}});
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
