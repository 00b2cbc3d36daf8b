#pragma once

#include <filesystem>

namespace Engine {

// Keeps other programs that ask for it out of a folder, for as long as it lives. Where nothing can be
// written, it throws FileError.
class FolderLock {
public:
    enum class Patience { Waits, GivesUp };

    explicit FolderLock(const std::filesystem::path& folder, Patience patience = Patience::Waits);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;

    // False when another program has it.
    bool IsHeld() const { return isHeld; }

private:
    int file;
    bool isHeld = false;
};

}  // namespace Engine
