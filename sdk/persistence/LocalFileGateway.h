#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Bytes.h"
#include "engine/storage/DataFolder.h"

namespace Molarix::Mobile::SDK::Persistence {

// The SDK's files in the app's data folder. Its log says what becomes of each of them.
class LocalFileGateway {
public:
    explicit LocalFileGateway(Engine::DataFolder& folder) : folder(folder) {}

    // A name that every file system takes: what may not stand in a file name becomes "_".
    static std::string GetSafeName(std::string_view name);

    std::vector<std::string> List(const std::filesystem::path& directory) const { return folder.List(directory); }

    void DeleteUnfinished(const std::filesystem::path& directory) { folder.DeleteUnfinished(directory); }

    // Nothing for a missing file; nor, with an error in the log, for one that can't be read.
    std::optional<Engine::Bytes> Load(const std::filesystem::path& file) const;

    // These three log what goes wrong and pass it on. A failed save leaves the old content.
    void Save(const std::filesystem::path& file, Engine::ByteView content);
    void Delete(const std::filesystem::path& file);
    void Rename(const std::filesystem::path& file, const std::filesystem::path& newFile);

private:
    Engine::DataFolder& folder;
};

}  // namespace Molarix::Mobile::SDK::Persistence
