#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Bytes.h"
#include "engine/storage/FileError.h"

namespace Engine {

// The app's persistent folder: small files, read and written whole.
//
// Names are relative to the folder ("stats/summary.json") and cannot lead out of it, whoever
// made them up. Only the user can read what is written here. Whatever fails throws FileError.
class DataFolder {
public:
    // Makes the folder if it is missing.
    explicit DataFolder(const std::filesystem::path& path);

    // Where an app of this name keeps its data on this machine.
    static std::filesystem::path PathForApp(std::string_view appName);

    // For libraries that open a file themselves; an empty name gives the folder itself.
    std::filesystem::path PathOf(const std::filesystem::path& name) const;

    bool Exists(const std::filesystem::path& name) const;
    Bytes Read(const std::filesystem::path& name) const;
    std::string ReadText(const std::filesystem::path& name) const;

    // The whole new content or, whatever happens, still the old one. Makes missing folders.
    void Write(const std::filesystem::path& name, ByteView content);
    void Write(const std::filesystem::path& name, std::string_view text) { Write(name, ToBytes(text)); }

    // Makes the file if it is missing.
    void Append(const std::filesystem::path& name, ByteView more);
    void Append(const std::filesystem::path& name, std::string_view more) { Append(name, ToBytes(more)); }

    // Never replaces a file: fails with AlreadyExists.
    void Move(const std::filesystem::path& from, const std::filesystem::path& to);

    // A missing file is no failure.
    void Delete(const std::filesystem::path& name);

    // The names of the files in a folder, in alphabetical order; none when it is missing.
    std::vector<std::string> List(const std::filesystem::path& folder) const;

    // Removes what a killed run was writing into the folder. Only names that are never written
    // again need it.
    void DeleteUnfinished(const std::filesystem::path& folder);

private:
    std::filesystem::path root;
};

}  // namespace Engine
