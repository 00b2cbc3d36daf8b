#include "sdk/persistence/LogFiles.h"

namespace Molarix::Mobile::SDK::Persistence {

namespace {

const std::filesystem::path Directory = "Logs";

}  // namespace

// A ".tmp" file is the log that is being written; a ".dat" file is the plain text of an earlier
// version.
std::vector<LogFiles::StoredFile> LogFiles::List() const {
    std::vector<StoredFile> logs;
    for (const std::filesystem::path name : files.List(Directory)) {
        const bool isPacked = name.extension() == ".bin";
        if (name.native().starts_with('.') || (!isPacked && name.extension() != ".dat")) continue;
        logs.push_back({Directory / name, {name.stem(), {}}, isPacked});
    }
    return logs;
}

std::filesystem::path LogFiles::NewFile(const SdkLog& log) const {
    return Directory / LocalFileGateway::GetSafeName(log.Id + ".bin");
}

}  // namespace Molarix::Mobile::SDK::Persistence
