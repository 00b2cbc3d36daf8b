/*
 * Maps names to paths below one root folder and does the file work there. Every name passes
 * through PathOf, which throws for one that would lead out, before the disk is touched. Writing,
 * appending and moving first make the folders on the way, while reading leaves them alone. Content
 * goes through the functions of Files.h, and new content stands under an extra extension until it
 * is complete, which is why listing skips that extension.
 */
#include "engine/storage/DataFolder.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstdlib>

#include "engine/storage/Files.h"

namespace Engine {

namespace {

// Works upwards until a folder exists, then makes the missing ones on the way back: with only /a
// present, /a/b/c makes /a/b and then /a/b/c. EEXIST is accepted because another program may have
// made the folder in between.
void MakeFolder(const std::filesystem::path& folder) {
    std::error_code error;
    if (std::filesystem::is_directory(folder, error)) return;
    if (folder.has_relative_path()) MakeFolder(folder.parent_path());
    if (mkdir(folder.c_str(), S_IRWXU) != 0 && errno != EEXIST) throw FileError("make", folder, errno);
}

}  // namespace

// Made absolute once, so a later change of the working directory does not move the folder.
DataFolder::DataFolder(const std::filesystem::path& path) : root(std::filesystem::absolute(path)) {
    MakeFolder(root);
}

std::filesystem::path DataFolder::PathForApp(std::string_view appName) {
    // An unset, empty or relative value is passed over in favour of HOME.
    if (const char* data = std::getenv("XDG_DATA_HOME"); data != nullptr && *data == '/') {
        return std::filesystem::path(data) / appName;
    }
    const char* home = std::getenv("HOME");
    return std::filesystem::path(home != nullptr ? home : "/") / ".local/share" / appName;
}

std::filesystem::path DataFolder::PathOf(const std::filesystem::path& name) const {
    return PathInside(root, name);
}

bool DataFolder::Exists(const std::filesystem::path& name) const {
    std::error_code error;
    return std::filesystem::exists(PathOf(name), error);
}

Bytes DataFolder::Read(const std::filesystem::path& name) const {
    return ReadFile(PathOf(name));
}

std::string DataFolder::ReadText(const std::filesystem::path& name) const {
    return std::string(ToText(Read(name)));
}

void DataFolder::Write(const std::filesystem::path& name, ByteView content) {
    const std::filesystem::path path = PathOf(name);
    MakeFolder(path.parent_path());
    WriteFile(path, content);
}

void DataFolder::Append(const std::filesystem::path& name, ByteView more) {
    const std::filesystem::path path = PathOf(name);
    MakeFolder(path.parent_path());
    AppendToFile(path, more);
}

void DataFolder::Move(const std::filesystem::path& from, const std::filesystem::path& to) {
    const std::filesystem::path source = PathOf(from);
    const std::filesystem::path target = PathOf(to);
    MakeFolder(target.parent_path());
    // The check for an existing target and the renaming are one step in the kernel, so no file can
    // slip in between and be replaced.
    if (renameat2(AT_FDCWD, source.c_str(), AT_FDCWD, target.c_str(), RENAME_NOREPLACE) != 0) {
        throw FileError("move", source, errno);
    }
}

void DataFolder::Delete(const std::filesystem::path& name) {
    const std::filesystem::path path = PathOf(name);
    if (unlink(path.c_str()) != 0 && errno != ENOENT) throw FileError("delete", path, errno);
}

std::vector<std::string> DataFolder::List(const std::filesystem::path& folder) const {
    std::vector<std::string> names;
    std::error_code error;
    for (const auto& entry : std::filesystem::directory_iterator(PathOf(folder), error)) {
        if (!entry.is_regular_file(error) || entry.path().extension() == UnfinishedExtension) continue;
        names.push_back(entry.path().filename());
    }
    // Directories come in no particular order. The comparison is by bytes, so "B.json" comes
    // before "a.json".
    std::ranges::sort(names);
    return names;
}

// Must not run while a Write into the same folder is under way, since that would lose its
// unfinished file before the renaming.
void DataFolder::DeleteUnfinished(const std::filesystem::path& folder) {
    std::error_code error;
    for (const auto& entry : std::filesystem::directory_iterator(PathOf(folder), error)) {
        if (entry.path().extension() == UnfinishedExtension) std::filesystem::remove(entry.path(), error);
    }
}

}  // namespace Engine
