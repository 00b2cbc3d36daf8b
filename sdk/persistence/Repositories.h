#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Bytes.h"
#include "sdk/core/device/CalibrationData.h"
#include "sdk/core/device/SeenDevice.h"
#include "sdk/firmware/Firmware.h"
#include "sdk/session/BrushingSession.h"

namespace Molarix::Mobile::SDK {

// A finished session that waits for its upload, as serialized brush data.
struct StoredSession {
    std::string Id;
    SessionType Type{};
    Engine::Bytes RawSessionData;

    bool operator==(const StoredSession&) const = default;
};

// A closed log file that waits for its upload.
struct SdkLog {
    std::string Id;  // the file's name without extension
    Engine::Bytes Data;
};

// The records of one kind that the SDK keeps across restarts, each under its id.
//
// When a call returns, the change is on the disk; one that could not be made throws and has
// changed nothing. A stored record that can't be read any more is left out, with a warning.
template <typename Record>
class IRepository {
public:
    virtual ~IRepository() = default;

    virtual std::vector<Record> GetAll() const = 0;
    // Takes no time, as it reads no record: some of these may turn out to be damaged.
    virtual std::vector<std::string> GetIds() const = 0;
    virtual std::optional<Record> GetById(std::string_view id) const = 0;

    // Keeps a record that is already stored under the same id; Update replaces it.
    virtual void Add(const Record& record) = 0;
    virtual void Update(const Record& record) = 0;

    // An unknown id is no failure.
    virtual void Delete(std::string_view id) = 0;
};

using IBrushingSessionsRepository = IRepository<StoredSession>;
using ILogsRepository = IRepository<SdkLog>;
using IFirmwareRepository = IRepository<Firmware>;

// Kept under the serial number of the brush.
using ISeenDevicesRepository = IRepository<Core::SeenDevice>;
using IOnlinePressureCalibrationDataRepository = IRepository<Core::OnlinePressureCalibrationData>;
using IOnlineRegionCalibrationDataRepository = IRepository<Core::OnlineRegionCalibrationData>;
using IOnlineAccelerometerCalibrationDataRepository = IRepository<Core::OnlineAccelerometerCalibrationData>;
using IOnlineMagnetometerCalibrationDataRepository = IRepository<Core::OnlineMagnetometerCalibrationData>;

// One store: a repository for each kind of record.
struct Repositories {
    std::unique_ptr<IBrushingSessionsRepository> BrushingSessions;
    std::unique_ptr<ILogsRepository> Logs;
    std::unique_ptr<IFirmwareRepository> Firmware;
    std::unique_ptr<ISeenDevicesRepository> SeenDevices;
    std::unique_ptr<IOnlinePressureCalibrationDataRepository> PressureCalibration;
    std::unique_ptr<IOnlineRegionCalibrationDataRepository> RegionCalibration;
    std::unique_ptr<IOnlineAccelerometerCalibrationDataRepository> AccelerometerCalibration;
    std::unique_ptr<IOnlineMagnetometerCalibrationDataRepository> MagnetometerCalibration;
};

}  // namespace Molarix::Mobile::SDK
