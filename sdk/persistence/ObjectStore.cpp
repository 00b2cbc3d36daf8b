/*
 * Keeps records in the tables of one SQLite database. For each record type a Describe function
 * walks through the columns in a fixed order: with a ColumnWriter it collects names and values,
 * with a ColumnReader it fills a record from a row. The same walk gives the CREATE TABLE
 * statement, the values of an insert and the reading of a row. Values are matched by position and
 * not by name, so the order within a Describe function is part of the stored format. The
 * repositories share one Database.
 */
#include "sdk/persistence/ObjectStore.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <memory>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <utility>

#include "engine/core/Encoding.h"
#include "sdk/core/logging/Logger.h"
#include "sdk/persistence/CalibrationJson.h"
#include "sdk/persistence/Database.h"

namespace Molarix::Mobile::SDK::Persistence::ObjectStore {

namespace {

// How a member is kept in a column.
template <typename T>
using Stored = std::conditional_t<std::is_floating_point_v<T>, double,
                                  std::conditional_t<std::is_integral_v<T> || std::is_enum_v<T>, std::int64_t, T>>;

// Describe(columns, record) names the columns of a table and the members that they hold, once for
// writing and reading.
struct ColumnWriter {
    static constexpr bool IsReading = false;
    std::vector<std::string_view> Names;
    Row Values;

    template <typename T>
    void operator()(std::string_view name, const T& value) {
        Names.push_back(name);
        Values.emplace_back(static_cast<Stored<T>>(value));
    }
};

// Hands out the values of one row in the order in which Describe asks for them; the names are
// ignored. A reader serves a single row, as its position only moves forward.
struct ColumnReader {
    static constexpr bool IsReading = true;
    Row Values;
    std::size_t Position = 0;

    template <typename T>
    void operator()(std::string_view, T& value) {
        // A value of another kind, such as NULL, leaves the member as it was, but the position
        // still moves on, so the later columns stay aligned. A row with too few values makes at()
        // throw.
        if (auto* stored = std::get_if<Stored<T>>(&Values.at(Position++))) value = static_cast<T>(std::move(*stored));
    }
};

// The column holds the gzipped content. A writer packs before the column is visited; a reader
// starts with empty bytes, lets the column fill them and unpacks afterwards. Bytes that don't
// unpack throw, which makes Read skip the row.
template <typename Columns>
void DescribePacked(Columns& columns, std::string_view name, Engine::Bytes& content) {
    Engine::Bytes packed = Columns::IsReading ? Engine::Bytes() : Engine::Gzip(content);
    columns(name, packed);
    if (!Columns::IsReading) return;
    std::optional<Engine::Bytes> unpacked = Engine::Gunzip(packed);
    if (!unpacked) throw std::runtime_error("not a gzip file");
    content = *std::move(unpacked);
}

// Bootloader and firmware versions are stored as text. Reading builds the whole DeviceInfo anew
// from its parts, so a serial number that is to be kept must have been read before this call.
template <typename Columns>
void DescribeVersions(Columns& columns, Core::DeviceInfo& info) {
    std::string bootloaderVersion = info.BootloaderVersion.ToString();
    std::string firmwareVersion = info.FirmwareVersion.ToString();
    columns("HardwareVersion", info.HardwareVersion);
    columns("BootloaderVersion", bootloaderVersion);
    columns("FirmwareVersion", firmwareVersion);
    if (Columns::IsReading) info = {info.SerialNumber, info.HardwareVersion, bootloaderVersion, firmwareVersion};
}

template <typename Columns, typename Data>
void DescribeOwner(Columns& columns, Core::OnlineCalibrationData<Data>& calibration) {
    std::string& version = calibration.CalibrationData.Version;
    columns("UserId", calibration.UserInfo.UserId);
    columns("Version", version);
    // This comes after the column was visited, so an empty version is stored as empty and turns
    // into NoCalibrationVersion when it is read. While writing, it changes only the copy that
    // ToColumns made.
    if (version.empty()) version = Core::NoCalibrationVersion;
}

// Each record type needs a specialisation of its own. Without one the name is empty, which
// compiles and fails only when SQLite gets the statement.
template <typename Record>
constexpr std::string_view Table;

template <>
constexpr std::string_view Table<StoredSession> = "BrushingSessionEntity";
template <typename Columns>
void Describe(Columns& columns, StoredSession& session) {
    columns("Id", session.Id);
    DescribePacked(columns, "CompressedData", session.RawSessionData);
    columns("SessionType", session.Type);
    // Checked in both directions: a stored 7 makes Read skip the row, and a session with such a
    // type throws before anything is inserted. CreateTable describes a default session, so the
    // default type has to pass as well.
    if (session.Type != SessionType::Online && session.Type != SessionType::Offline) {
        throw std::runtime_error("unknown type of session");
    }
}

template <>
constexpr std::string_view Table<SdkLog> = "SdkLogEntity";
template <typename Columns>
void Describe(Columns& columns, SdkLog& log) {
    columns("Id", log.Id);
    DescribePacked(columns, "CompressedData", log.Data);
}

template <>
constexpr std::string_view Table<Firmware> = "FirmwareEntity";
template <typename Columns>
void Describe(Columns& columns, Firmware& firmware) {
    std::string id = firmware.Id();
    columns("Id", id);
    DescribeVersions(columns, firmware.DeviceInfo);
    columns("RawData", firmware.RawData);
    if (!Columns::IsReading) return;
    // The filename has no column of its own; it comes back from the id. Parsing the raw bytes
    // again restores what they contain, so that isn't stored separately.
    firmware.Filename = id;
    firmware.ParseFirmwareFile(std::move(firmware.RawData));
}

template <>
constexpr std::string_view Table<Core::SeenDevice> = "SeenDeviceEntity";
template <typename Columns>
void Describe(Columns& columns, Core::SeenDevice& device) {
    // The serial number fills two columns, and when reading the second has the last word. Both
    // come before DescribeVersions, which takes the number over into the new DeviceInfo. LastSeen
    // has no column.
    columns("Id", device.DeviceInfo.SerialNumber);
    columns("SerialNumber", device.DeviceInfo.SerialNumber);
    DescribeVersions(columns, device.DeviceInfo);
    columns("UserId", device.UserInfo.UserId);
    columns("ProfileId", device.UserInfo.ProfileId);
}

template <>
constexpr std::string_view Table<Core::OnlinePressureCalibrationData> = "OnlinePressureCalibrationDataEntity";
template <typename Columns>
void Describe(Columns& columns, Core::OnlinePressureCalibrationData& calibration) {
    Core::PressureCalibrationData& data = calibration.CalibrationData;
    Core::PressureCoefficients& coefficients = calibration.Coefficients;
    columns("Id", calibration.DeviceInfo.SerialNumber);
    columns("UnloadedCurrent", data.UnloadedCurrent);
    columns("LoadedCurrent", data.LoadedCurrent);
    columns("UnloadedVoltage", data.UnloadedVoltage);
    columns("LoadedVoltage", data.LoadedVoltage);
    columns("CalibrationForce", data.CalibrationForce);
    columns("IsCalibrationValid", data.IsValid);
    columns("PastSamplesCount", coefficients.PastSamplesCount);
    columns("PastSamplesThreshold", coefficients.PastSamplesThreshold);
    columns("ThresholdForce", coefficients.ThresholdForce);
    columns("FilterAlpha", coefficients.FilterAlpha);
    columns("DirectionModifierNone", coefficients.DirectionModifiers.None);
    columns("DirectionModifierUp", coefficients.DirectionModifiers.Up);
    columns("DirectionModifierDown", coefficients.DirectionModifiers.Down);
    columns("DirectionModifierLeft", coefficients.DirectionModifiers.Left);
    columns("DirectionModifierRight", coefficients.DirectionModifiers.Right);
    // The owner's columns stand last in this table, but right after the id in the tables of the
    // other calibrations. Moving the call would change the layout of the table.
    DescribeOwner(columns, calibration);
}

template <>
constexpr std::string_view Table<Core::OnlineRegionCalibrationData> = "OnlineRegionCalibrationDataEntity";
template <typename Columns>
void Describe(Columns& columns, Core::OnlineRegionCalibrationData& calibration) {
    Core::RegionCalibrationData& data = calibration.CalibrationData;
    // The model is kept as JSON text in one column. When reading, this first value comes from the
    // still empty record and is replaced by the column before it is parsed.
    std::string model = Engine::ToJson(data.LogisticRegressionModel);
    columns("Id", calibration.DeviceInfo.SerialNumber);
    DescribeOwner(columns, calibration);
    columns("OnnxModel", data.OnnxModel);
    columns("IsCalibrationValid", data.IsValid);
    columns("LogisticRegressionModelJson", model);
    if (Columns::IsReading) data.LogisticRegressionModel = Engine::FromJson<Core::LogisticRegressionModel>(model);
}

// What is stored of these two has always been good enough to use, so it reads back as valid.
template <>
constexpr std::string_view Table<Core::OnlineAccelerometerCalibrationData> = "OnlineAccelerometerCalibrationDataEntity";
template <>
constexpr std::string_view Table<Core::OnlineMagnetometerCalibrationData> = "OnlineMagnetometerCalibrationDataEntity";
// Serves both sensor types with one list of columns; the constraint limits it to records whose
// calibration derives from ImuCalibrationData. Table still gives each type its own table.
template <typename Columns, typename Record>
    requires std::is_base_of_v<Core::ImuCalibrationData, decltype(Record::CalibrationData)>
void Describe(Columns& columns, Record& calibration) {
    Core::ImuCalibrationData& data = calibration.CalibrationData;
    columns("Id", calibration.DeviceInfo.SerialNumber);
    DescribeOwner(columns, calibration);
    columns("OffsetX", data.Offset.X);
    columns("OffsetY", data.Offset.Y);
    columns("OffsetZ", data.Offset.Z);
    columns("ScaleX", data.Scale.X);
    columns("ScaleY", data.Scale.Y);
    columns("ScaleZ", data.Scale.Z);
    if (Columns::IsReading) data.IsValid = true;
}

// Takes the record by value because Describe needs references that it can write to and may change
// what it visits. The caller's record stays untouched.
template <typename Record>
ColumnWriter ToColumns(Record record) {
    ColumnWriter columns;
    Describe(columns, record);
    return columns;
}

// The statement that makes the table; the id comes first and is the key.
template <typename Record>
std::string CreateTable() {
    // Indexed by the alternative that a value holds in Row, so the order here has to follow the
    // order there.
    static constexpr std::string_view types[] = {"", "INTEGER NOT NULL", "REAL NOT NULL", "TEXT", "BLOB"};
    // A default record is enough to learn names and kinds. For sessions the result is "CREATE
    // TABLE BrushingSessionEntity (Id TEXT PRIMARY KEY, CompressedData BLOB, SessionType INTEGER
    // NOT NULL)".
    const ColumnWriter columns = ToColumns(Record());
    std::string text;
    for (std::size_t i = 0; i < columns.Names.size(); ++i) {
        text += fmt::format("{}{} {}{}", i == 0 ? "" : ", ", columns.Names[i], types[columns.Values[i].index()],
                            i == 0 ? " PRIMARY KEY" : "");
    }
    return fmt::format("CREATE TABLE {} ({})", Table<Record>, text);
}

template <typename Record>
class ObjectStoreRepository final : public IRepository<Record> {
public:
    explicit ObjectStoreRepository(std::shared_ptr<Database> database) : database(std::move(database)) {}

    std::vector<Record> GetAll() const override {
        std::vector<Record> records = Read(database->Run(fmt::format("SELECT * FROM {}", Table<Record>)));
        Core::LogDebug("Getting all entities from ObjectStore repository.",
                       {{"Type", Table<Record>}, {"Count", records.size()}});
        return records;
    }

    std::vector<std::string> GetIds() const override {
        std::vector<std::string> ids;
        // Doesn't decode the records, so the list can hold ids of damaged ones that GetAll and
        // GetById leave out. The check below passes over a NULL, which SQLite allows in a text
        // key.
        for (Row& row : database->Run(fmt::format("SELECT Id FROM {}", Table<Record>))) {
            if (auto* id = std::get_if<std::string>(&row[0])) ids.push_back(std::move(*id));
        }
        return ids;
    }

    std::optional<Record> GetById(std::string_view id) const override {
        std::vector<Record> found =
            Read(database->Run(fmt::format("SELECT * FROM {} WHERE Id = ?", Table<Record>), {std::string(id)}));
        // A record that exists but can't be read gives the same empty result as a missing one.
        return found.empty() ? std::nullopt : std::optional(std::move(found.front()));
    }

    void Add(const Record& record) override {
        const ColumnWriter columns = ToColumns(record);
        // Relies on the id being the first column and a string, as in each Describe above.
        const Core::LogContext context{{"Id", std::get<std::string>(columns.Values[0])}};
        Core::LogDebug("Adding entity to ObjectStore repository.", context);
        Insert("INSERT", columns, "ON CONFLICT DO NOTHING");
        // Zero rows mean that the key was taken and the stored record was kept. The count belongs
        // to the statement just run, so no other may come in between on the shared database.
        if (database->ChangedRows() == 0) {
            Core::LogWarning("Adding entity to ObjectStore repository failed, key already exists.", context);
        }
    }

    // Replaces the whole row with the same id or adds a new one, so it also overwrites a record
    // that can no longer be read.
    void Update(const Record& record) override { Insert("INSERT OR REPLACE", ToColumns(record)); }

    void Delete(std::string_view id) override {
        const Core::LogContext context{{"Id", id}};
        Core::LogDebug("Removing entity from ObjectStore repository.", context);
        database->Run(fmt::format("DELETE FROM {} WHERE Id = ?", Table<Record>), {std::string(id)});
        if (database->ChangedRows() == 0) {
            Core::LogDebug("Entity does not exist in ObjectStore repository.", context);
        }
    }

private:
    // The try block lies inside the loop, so a damaged row costs only itself. A record joins the
    // result after Describe has gone through all of its columns; one that fails midway is dropped
    // and not returned half filled.
    static std::vector<Record> Read(std::vector<Row> rows) {
        std::vector<Record> records;
        for (Row& row : rows) {
            try {
                Record record;
                ColumnReader columns{std::move(row)};
                Describe(columns, record);
                records.push_back(std::move(record));
            } catch (const std::exception&) {
                Core::LogCaught(Core::LogLevel::Warn, "Stored entity can't be read, skipping it.",
                                {{"Type", Table<Record>}});
            }
        }
        return records;
    }

    // Adding a log gives "INSERT INTO SdkLogEntity VALUES (?, ?) ON CONFLICT DO NOTHING". No
    // columns are named, so the values have to come in the order that CreateTable used. Being
    // bound, they can hold quotes or zero bytes.
    void Insert(std::string_view how, const ColumnWriter& columns, std::string_view otherwise = {}) {
        const std::vector<char> places(columns.Values.size(), '?');
        database->Run(fmt::format("{} INTO {} VALUES ({}) {}", how, Table<Record>, fmt::join(places, ", "), otherwise),
                      columns.Values);
    }

    std::shared_ptr<Database> database;
};

template <typename... Records>
Repositories MakeRepositories(const std::filesystem::path& file) {
    // One statement for each type goes to the database before a repository exists. The
    // repositories own the database together, and it lives until the last of them is gone.
    const auto database = std::make_shared<Database>(file, std::vector{CreateTable<Records>()...});
    return {std::make_unique<ObjectStoreRepository<Records>>(database)...};
}

}  // namespace

Repositories Open(const std::filesystem::path& file) {
    // The order of the types is the order in which the members of Repositories are filled.
    return MakeRepositories<StoredSession, SdkLog, Firmware, Core::SeenDevice, Core::OnlinePressureCalibrationData,
                            Core::OnlineRegionCalibrationData, Core::OnlineAccelerometerCalibrationData,
                            Core::OnlineMagnetometerCalibrationData>(file);
}

}  // namespace Molarix::Mobile::SDK::Persistence::ObjectStore
