/*
 * Makes a folder with a unique name among the system's temporary files, removes it with its
 * content at the end, and can make a coming write inside it fail.
 */
#include "engine/storage/TemporaryFolder.h"

#include <cerrno>
#include <cstdlib>
#include <string>

#include "engine/storage/Files.h"

namespace Engine {

TemporaryFolder::TemporaryFolder() {
    std::string name = std::filesystem::temp_directory_path() / "molarix-XXXXXX";
    // mkdtemp replaces the X letters in place, so it needs a string it may write to.
    if (mkdtemp(name.data()) == nullptr) throw FileError("make", name, errno);
    path = name;
}

TemporaryFolder::~TemporaryFolder() {
    // Taken so that remove_all reports failure here instead of throwing out of the destructor.
    std::error_code error;
    std::filesystem::remove_all(path, error);
}

void TemporaryFolder::LeaveNoSpaceFor(const std::filesystem::path& name) const {
    std::filesystem::path unfinished = PathInside(path, name);
    unfinished += UnfinishedExtension;
    std::filesystem::create_directories(unfinished.parent_path());
    // A write that goes by way of the unfinished file follows this link to a device that answers
    // each write with "no space left".
    std::filesystem::create_symlink("/dev/full", unfinished);
}

}  // namespace Engine
