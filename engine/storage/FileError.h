#pragma once

#include <filesystem>
#include <stdexcept>
#include <string_view>

namespace Engine {

// Why a file could not be read, written or moved.
class FileError final : public std::runtime_error {
public:
    enum class Reason { NotFound, AlreadyExists, DiskFull, NotAllowed, Other };

    // From the error number of the system call that failed.
    FileError(std::string_view action, const std::filesystem::path& path, int errorNumber);

    Reason GetReason() const { return reason; }
    bool IsNotFound() const { return reason == Reason::NotFound; }

private:
    Reason reason;
};

}  // namespace Engine
