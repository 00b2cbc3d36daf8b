#pragma once

#include <filesystem>

namespace Engine {

// A folder of its own for one test or one trial run; goes with everything in it.
class TemporaryFolder {
public:
    TemporaryFolder();
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;
    ~TemporaryFolder();

    const std::filesystem::path& Path() const { return path; }

    // The next write of this file finds the disk full.
    void LeaveNoSpaceFor(const std::filesystem::path& name) const;

private:
    std::filesystem::path path;
};

}  // namespace Engine
