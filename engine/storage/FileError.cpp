/*
 * Turns the error number of a failed system call into an exception: the message names the action,
 * the path and the system's own text, and the reason groups related numbers so that callers can
 * branch on it.
 */
#include "engine/storage/FileError.h"

#include <fmt/format.h>

#include <cerrno>
#include <system_error>

namespace Engine {

namespace {

FileError::Reason ReasonOf(int errorNumber) {
    switch (errorNumber) {
        case ENOENT:
        // Part of the path is a plain file, so nothing can exist below it.
        case ENOTDIR:
            return FileError::Reason::NotFound;
        case EEXIST:
            return FileError::Reason::AlreadyExists;
        case ENOSPC:
        case EDQUOT:
            return FileError::Reason::DiskFull;
        case EACCES:
        case EPERM:
        case EROFS:
            return FileError::Reason::NotAllowed;
        default:
            return FileError::Reason::Other;
    }
}

}  // namespace

FileError::FileError(std::string_view action, const std::filesystem::path& path, int errorNumber)
    : std::runtime_error(
          fmt::format("Could not {} {}: {}", action, path.string(), std::generic_category().message(errorNumber))),
      reason(ReasonOf(errorNumber)) {}

}  // namespace Engine
