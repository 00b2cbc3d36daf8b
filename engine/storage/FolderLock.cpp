#include "engine/storage/FolderLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace Engine {

// The system lets go of it when the program ends, however it does.
FolderLock::FolderLock(const std::filesystem::path& folder, Patience patience)
    : file(open((folder / "lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600)),
      isHeld(file >= 0 && flock(file, patience == Patience::Waits ? LOCK_EX : LOCK_EX | LOCK_NB) == 0) {}

FolderLock::~FolderLock() {
    if (file >= 0) close(file);
}

}  // namespace Engine
