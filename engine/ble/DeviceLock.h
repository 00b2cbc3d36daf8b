#pragma once

#include <string>

namespace Engine {

// Keeps other programs that ask for it from a device, for as long as it lives.
//
// BlueZ lets every program of this machine use the links of all others. So whoever links a device holds a
// name for its address, which the system takes back when the program ends, however it does.
class DeviceLock {
public:
    explicit DeviceLock(const std::string& address);
    ~DeviceLock();
    DeviceLock(const DeviceLock&) = delete;

    // False when somebody else has it.
    bool IsHeld() const { return isHeld; }

    // Whether anybody has it.
    static bool IsTaken(const std::string& address);

private:
    int socket;
    bool isHeld;
};

}  // namespace Engine
