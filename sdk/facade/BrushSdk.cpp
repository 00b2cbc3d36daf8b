/*
 * Builds the parts that all brushes share and connects them to the platform's phone, Bluetooth,
 * network and storage. The constructor makes them in the order of the header, then reads the
 * bootloader codes, starts the log and begins to store the firmware that comes with the app. When
 * a user's records are deleted, sessions go by their controller, while each stored log is read to
 * find its user.
 */
#include "sdk/facade/BrushSdk.h"

#include "engine/core/Text.h"
#include "engine/device/Phone.h"
#include "engine/net/JsonValue.h"
#include "engine/storage/Resources.h"
#include "sdk/core/logging/Logger.h"
#include "sdk/firmware/BootloaderCodes.h"
#include "sdk/persistence/Stores.h"

namespace Molarix::Mobile::SDK {

namespace {

// The object store takes closed logs as records; otherwise they stay files.
Core::LoggingGateway::Store StoreLogsIn(const Repositories& stores, bool isObjectStore) {
    if (!isObjectStore) return nullptr;
    // Holds a reference to Stores, which is made only after Logging. It must not be called until
    // the constructor has got past Stores.
    return [&stores](const std::string& name, Engine::ByteView content) {
        stores.Logs->Add({name, Engine::Copy(content)});
    };
}

// Each log is of one user; its first line says of whom, in a context that is a text within the line.
std::string UserOf(const SdkLog& log) {
    const std::string_view text = Engine::ToText(log.Data);
    // Only the first line is parsed, or the whole text if it has no line break. The context needs
    // a second parse, being JSON inside a JSON string. Where either fails or a member is missing,
    // the id is empty.
    const auto line = Engine::JsonDocument::Parse(text.substr(0, text.find('\n')));
    if (!line) return "";
    const auto context = Engine::JsonDocument::Parse(line->Root().Member("Context").AsText().value_or(""));
    return context ? std::string(context->Root().Member("UserId").AsText().value_or("")) : "";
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
    // Comes before the messages below, so that the log has been started when they are written.
    Logging.Start(
        {.AppId = Configuration.BackendConfiguration.AppId, .BrushSdkVersion = GetSdkVersion(platform.Resources)});
    Core::LogDebug("Features.", {{"RegionDetection", Features.RegionDetection},
                                 {"LiteConnection", Features.LiteConnection},
                                 {"OrtivoSdk", Features.OrtivoSdk}});
    // The task uses Stores. As the last member, tasks is destroyed first, while Stores is still
    // there.
    tasks.Start(Persistence::StoreInAppFirmware(platform.Resources, *Stores.Firmware));
    Core::LogDebug("Brush SDK started.");
}

void BrushSdk::SetAppInfo(const Core::AppInfo& app) {
    Backend.SetAppInfo(app);
    Sessions.SetAppInfo(app);
}

void BrushSdk::DeleteRecordsOf(const std::string& userId) {
    // Has to come before the loop: a log still being written would not be among the stored ones.
    if (Users.GetUserInfo().UserId == userId) Users.SetUserInfo({});  // which closes the log that is being written
    Sessions.DeleteSessionsOf(userId);
    for (const std::string& id : Stores.Logs->GetIds()) {
        const std::optional<SdkLog> log = Stores.Logs->GetById(id);
        // Reading may yield nothing for an id, so the log is checked before its user.
        if (log && UserOf(*log) == userId) Stores.Logs->Delete(id);
    }
}

std::string GetSdkVersion(const Engine::Resources& resources) {
    // Trimming removes a line break at the end of the resource, which would otherwise become part
    // of the version.
    return std::string(Engine::Trim(resources.ReadText("version").value_or("Unknown")));
}

}  // namespace Molarix::Mobile::SDK
