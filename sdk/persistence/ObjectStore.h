#pragma once

#include <filesystem>

#include "sdk/persistence/Repositories.h"

namespace Molarix::Mobile::SDK::Persistence::ObjectStore {

// The store that keeps every record in one SQLite file, a table for each kind. Throws when the
// file can't be opened or made.
Repositories Open(const std::filesystem::path& file);

}  // namespace Molarix::Mobile::SDK::Persistence::ObjectStore
