#include "sdk/persistence/Stores.h"

#include <exception>
#include <stdexcept>
#include <string>

#include "engine/core/Text.h"
#include "engine/core/Waits.h"
#include "sdk/core/logging/Logger.h"
#include "sdk/persistence/DeviceFiles.h"
#include "sdk/persistence/FirmwareFiles.h"
#include "sdk/persistence/LogFiles.h"
#include "sdk/persistence/ObjectStore.h"
#include "sdk/persistence/SessionFiles.h"

namespace Molarix::Mobile::SDK::Persistence {

namespace {

// Calibrations for the detection of regions, which is on only together with the object store.
template <typename Record>
class UnsupportedRepository final : public IRepository<Record> {
public:
    std::vector<Record> GetAll() const override { Fail(); }
    std::vector<std::string> GetIds() const override { Fail(); }
    std::optional<Record> GetById(std::string_view) const override { Fail(); }
    void Add(const Record&) override { Fail(); }
    void Update(const Record&) override { Fail(); }
    void Delete(std::string_view) override { Fail(); }

private:
    [[noreturn]] static void Fail() { throw std::logic_error("Only the object store keeps these records."); }
};

Repositories OpenFiles(LocalFileGateway files) {
    return {
        .BrushingSessions = std::make_unique<SessionFiles>(files),
        .Logs = std::make_unique<LogFiles>(files),
        .Firmware = std::make_unique<FirmwareFiles>(files),
        .SeenDevices = std::make_unique<SeenDevicesFile>(files),
        .PressureCalibration = std::make_unique<PressureCalibrationFile>(files),
        .RegionCalibration = std::make_unique<UnsupportedRepository<Core::OnlineRegionCalibrationData>>(),
        .AccelerometerCalibration = std::make_unique<UnsupportedRepository<Core::OnlineAccelerometerCalibrationData>>(),
        .MagnetometerCalibration = std::make_unique<UnsupportedRepository<Core::OnlineMagnetometerCalibrationData>>(),
    };
}

// A record that an interrupted move has left in both stores is there once afterwards.
template <typename Record>
void Move(std::string_view kind, IRepository<Record>& from, IRepository<Record>& to) {
    const std::vector<Record> records = from.GetAll();
    Core::LogDebug("Migrating repository.", {{"kind", kind}, {"Count", records.size()}});
    for (const Record& record : records) {
        Core::LogDebug("iterating..");
        to.Add(record);
        from.Delete(record.Id);
    }
}

}  // namespace

Repositories OpenRepositories(Engine::DataFolder& folder, bool useObjectStore) {
    const LocalFileGateway files(folder);
    if (!useObjectStore) return OpenFiles(files);

    Repositories store = ObjectStore::Open(folder.PathOf("BrushSdk.sqlite"));
    Core::LogDebug("Starting persistent layer migration task.");
    try {
        SessionFiles sessions(files);
        LogFiles logs(files);
        Move("sessions", sessions, *store.BrushingSessions);
        Move("logs", logs, *store.Logs);
    } catch (const std::exception&) {
        Core::LogCaught(Core::LogLevel::Error, "Migration failed, the rest is moved at the next start.");
    }
    return store;
}

Engine::Task<> StoreInAppFirmware(Engine::Resources resources, IFirmwareRepository& repository) {
    co_await Engine::NextFrame();
    Core::LogDebug("Loading in-app firmware.");
    const std::optional<std::string> names = resources.ReadText("firmware");
    if (!names) {
        Core::LogWarning("Firmware list resource unavailable.");
        co_return;
    }
    for (const std::string_view line : Engine::Split(*names, '\n')) {
        const std::string name(Engine::Trim(line));
        if (name.empty() || name.starts_with('.')) continue;
        const Core::LogContext context{{"Filename", name}};
        try {
            std::optional<Engine::Bytes> image = resources.ReadBytes("firmware/" + name);
            if (!image) {
                Core::LogWarning("Resource not found.", context);
                continue;
            }
            Firmware firmware(name);
            firmware.ParseFirmwareFile(*std::move(image));
            // Not Add, which would keep a damaged one.
            if (!repository.GetById(firmware.Id())) repository.Update(firmware);
        } catch (const std::exception&) {
            Core::LogCaught(Core::LogLevel::Warn, "Parsing local firmware file failed.", context);
        }
        co_await Engine::NextFrame();
    }
}

}  // namespace Molarix::Mobile::SDK::Persistence
