#pragma once

#include <filesystem>

#include "engine/core/Bytes.h"
#include "engine/storage/FileError.h"

namespace Engine {

// The path of a name inside a folder. A name that would lead out of it is refused with
// FileError, whoever made it up.
std::filesystem::path PathInside(const std::filesystem::path& folder, const std::filesystem::path& name);

Bytes ReadFile(const std::filesystem::path& path);

// The whole new content or, whatever happens, still the old one.
void WriteFile(const std::filesystem::path& path, ByteView content);

// A piece is added whole or not at all. Makes the file if it is missing.
void AppendToFile(const std::filesystem::path& path, ByteView more);

// What a file is called while its new content is on the way to the disk.
inline constexpr std::string_view UnfinishedExtension = ".part";

}  // namespace Engine
