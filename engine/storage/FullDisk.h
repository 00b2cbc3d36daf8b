#pragma once

#include <sys/resource.h>

#include <csignal>

namespace Engine {

// For as long as one exists, no file takes anything more from this program: for tests.
//
// Also a simulated backend within the program finds no room.
class FullDisk {
public:
    FullDisk();
    FullDisk(const FullDisk&) = delete;
    FullDisk& operator=(const FullDisk&) = delete;
    ~FullDisk();

private:
    rlimit before{};
    sighandler_t handler;
};

}  // namespace Engine
