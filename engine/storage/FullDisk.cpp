#include "engine/storage/FullDisk.h"

namespace Engine {

// Whoever writes beyond the limit gets an error, and by default a signal that ends the program.
FullDisk::FullDisk(std::size_t roomLeft) : handler(std::signal(SIGXFSZ, SIG_IGN)) {
    getrlimit(RLIMIT_FSIZE, &before);
    const rlimit full{.rlim_cur = roomLeft, .rlim_max = before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
}

FullDisk::~FullDisk() {
    setrlimit(RLIMIT_FSIZE, &before);
    std::signal(SIGXFSZ, handler);
}

}  // namespace Engine
