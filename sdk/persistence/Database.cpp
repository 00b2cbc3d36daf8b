#include "sdk/persistence/Database.h"

#include <fmt/format.h>
#include <sqlite3.h>

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK::Persistence {

namespace {

constexpr std::int64_t CurrentSchemaVersion = 2;
constexpr int LockWaitMs = 1000;  // for whoever looks into the file from outside

class DatabaseError final : public std::runtime_error {
public:
    explicit DatabaseError(sqlite3* connection)
        : std::runtime_error(sqlite3_errmsg(connection)), code(sqlite3_errcode(connection)) {}

    // Whether the file is no database or a broken one. Our statements are sound: where one is called
    // wrong, the file is.
    bool IsDamage() const { return code == SQLITE_CORRUPT || code == SQLITE_NOTADB || code == SQLITE_ERROR; }

private:
    int code;
};

// Binds by value, and reads columns, of one prepared statement.
class Statement {
public:
    Statement(sqlite3* connection, const std::string& text)
        : connection(connection), statement(nullptr, sqlite3_finalize) {
        sqlite3_stmt* prepared = nullptr;
        Check(sqlite3_prepare_v2(connection, text.c_str(), -1, &prepared, nullptr));
        statement.reset(prepared);
    }

    // The value has to outlive the run.
    void Bind(int position, const Value& value) {
        sqlite3_stmt* const to = statement.get();
        if (const auto* number = std::get_if<std::int64_t>(&value)) {
            Check(sqlite3_bind_int64(to, position, *number));
        } else if (const auto* real = std::get_if<double>(&value)) {
            Check(sqlite3_bind_double(to, position, *real));
        } else if (const auto* text = std::get_if<std::string>(&value)) {
            Check(sqlite3_bind_text64(to, position, text->data(), text->size(), SQLITE_STATIC, SQLITE_UTF8));
        } else if (const auto* bytes = std::get_if<Engine::Bytes>(&value)) {
            Check(sqlite3_bind_blob64(to, position, bytes->data(), bytes->size(), SQLITE_STATIC));
        }
    }

    // False after the last row.
    bool Step() {
        const int result = sqlite3_step(statement.get());
        if (result != SQLITE_ROW && result != SQLITE_DONE) throw DatabaseError(connection);
        return result == SQLITE_ROW;
    }

    Row GetRow() const {
        Row row;
        for (int column = 0; column < sqlite3_column_count(statement.get()); ++column) row.push_back(GetValue(column));
        return row;
    }

private:
    void Check(int result) const {
        if (result != SQLITE_OK) throw DatabaseError(connection);
    }

    Value GetValue(int column) const {
        sqlite3_stmt* const from = statement.get();
        switch (sqlite3_column_type(from, column)) {
            case SQLITE_INTEGER:
                return sqlite3_column_int64(from, column);
            case SQLITE_FLOAT:
                return sqlite3_column_double(from, column);
            case SQLITE_TEXT: {
                const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(from, column));
                return std::string(text, static_cast<std::size_t>(sqlite3_column_bytes(from, column)));
            }
            case SQLITE_BLOB: {
                const auto* bytes = static_cast<const Engine::Byte*>(sqlite3_column_blob(from, column));
                return Engine::Bytes(bytes, bytes + sqlite3_column_bytes(from, column));
            }
            default:
                return {};
        }
    }

    sqlite3* connection;
    std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> statement;
};

}  // namespace

Database::Database(std::filesystem::path path, std::vector<std::string> tables)
    : file(std::move(path)), schema(std::move(tables)), connection(nullptr, sqlite3_close) {
    std::ranges::sort(schema);
    try {
        if (!OpenExisting()) Create();
    } catch (const DatabaseError&) {
        Core::LogCaught(Core::LogLevel::Error, "Error creating or opening the objectstore file.");
        throw;
    }
}

std::vector<Row> Database::Run(const std::string& text, const Row& parameters) {
    Statement statement(connection.get(), text);
    int position = 0;
    for (const Value& value : parameters) statement.Bind(++position, value);
    std::vector<Row> rows;
    while (statement.Step()) rows.push_back(statement.GetRow());
    return rows;
}

int Database::ChangedRows() const {
    return sqlite3_changes(connection.get());
}

void Database::Open() {
    sqlite3* opened = nullptr;
    const int result = sqlite3_open_v2(file.c_str(), &opened, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, nullptr);
    connection.reset(opened);
    if (result != SQLITE_OK) throw DatabaseError(opened);
    sqlite3_busy_timeout(opened, LockWaitMs);
    // A change costs one wait for the disk, and is on it when the call returns.
    Run("PRAGMA journal_mode = WAL");
    Run("PRAGMA synchronous = FULL");
}

// False when the file can't be used as it is.
bool Database::OpenExisting() try {
    if (!std::filesystem::exists(file)) return false;
    Open();
    const auto oldSchemaVersion = std::get<std::int64_t>(Run("PRAGMA user_version")[0][0]);
    std::vector<std::string> tables;
    for (Row& row : Run("SELECT sql FROM sqlite_schema WHERE type = 'table' ORDER BY sql")) {
        tables.push_back(std::get<std::string>(std::move(row[0])));
    }
    if (oldSchemaVersion == CurrentSchemaVersion && tables == schema) return true;

    Core::LogDebug("ObjectStore migration required.",
                   {{"currentSchemaVersion", CurrentSchemaVersion}, {"oldSchemaVersion", oldSchemaVersion}});
    if (oldSchemaVersion > CurrentSchemaVersion) Core::LogError("SchemaVersion of oldSchemaVersion is unknown.");
    return false;
} catch (const DatabaseError& error) {
    if (!error.IsDamage()) throw;
    Core::LogCaught(Core::LogLevel::Error, "The objectstore file is damaged, starting a new one.");
    return false;
}

void Database::Create() {
    connection.reset();
    for (const char* part : {"", "-wal", "-shm"}) std::filesystem::remove(file.native() + part);
    Open();
    Run("BEGIN");
    for (const std::string& table : schema) Run(table);
    Run(fmt::format("PRAGMA user_version = {}", CurrentSchemaVersion));
    Run("COMMIT");
}

}  // namespace Molarix::Mobile::SDK::Persistence
