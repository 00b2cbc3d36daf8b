#pragma once

#include <sys/resource.h>

#include <csignal>
#include <cstddef>

namespace Engine {

// For as long as one exists, this program can write no file that is larger than the room left: for tests.
//
// A simulated backend within the program has no more room either.
class FullDisk {
public:
    explicit FullDisk(std::size_t roomLeft = 0);
    FullDisk(const FullDisk&) = delete;
    FullDisk& operator=(const FullDisk&) = delete;
    ~FullDisk();

private:
    rlimit before{};
    sighandler_t handler;
};

}  // namespace Engine
