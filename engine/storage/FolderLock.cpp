#include "engine/storage/FolderLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>

#include "engine/storage/FileError.h"

namespace Engine {

// The system lets go of it when the program ends, however it does.
FolderLock::FolderLock(const std::filesystem::path& folder, Patience patience)
    : file(open((folder / "lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600)) {
    if (file < 0) throw FileError("lock", folder, errno);
    // A disk that knows no locks keeps nobody out.
    isHeld = flock(file, patience == Patience::Waits ? LOCK_EX : LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

FolderLock::~FolderLock() {
    close(file);
}

}  // namespace Engine
