#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <variant>
#include <vector>

#include "engine/core/Bytes.h"

struct sqlite3;

namespace Molarix::Mobile::SDK::Persistence {

// What a column holds; nothing where it is null.
using Value = std::variant<std::monostate, std::int64_t, double, std::string, Engine::Bytes>;
using Row = std::vector<Value>;

// A SQLite file with just the tables that it is opened with, each given by its statement. A file
// with others, of another schema version, or a damaged one, gives way to an empty one.
class Database {
public:
    Database(std::filesystem::path file, std::vector<std::string> schema);

    // Runs one statement, a transaction of its own unless one is open. Throws what SQLite says when
    // it fails.
    std::vector<Row> Run(const std::string& statement, const Row& parameters = {});

    // How many rows the last change touched.
    int ChangedRows() const;

private:
    void Open();
    bool OpenExisting();
    void Create();

    std::filesystem::path file;
    std::vector<std::string> schema;
    std::unique_ptr<sqlite3, int (*)(sqlite3*)> connection;
};

}  // namespace Molarix::Mobile::SDK::Persistence
