#pragma once

#include <sys/resource.h>

#include <csignal>
#include <cstddef>

namespace Engine {

// For as long as one exists, this program can write no file that is larger than the room left: for tests.
//
// Also a simulated backend within the program finds no more.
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
