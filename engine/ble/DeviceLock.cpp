#include "engine/ble/DeviceLock.h"

#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

#include <cstddef>

namespace Engine {

namespace {

int OpenSocket() {
    return ::socket(AF_UNIX, SOCK_DGRAM | SOCK_CLOEXEC, 0);
}

// Binds the socket to the name of the device, or connects it with whoever is bound to it. As the name
// begins with a zero, it is none of a file.
bool Use(int (&call)(int, const sockaddr*, socklen_t), int socket, const std::string& address) {
    sockaddr_un name{.sun_family = AF_UNIX, .sun_path = {}};
    const std::size_t length = ("bluetooth-link-" + address).copy(name.sun_path + 1, sizeof(name.sun_path) - 1);
    const std::size_t size = offsetof(sockaddr_un, sun_path) + 1 + length;
    return call(socket, reinterpret_cast<const sockaddr*>(&name), static_cast<socklen_t>(size)) == 0;
}

}  // namespace

DeviceLock::DeviceLock(const std::string& address) : socket(OpenSocket()), isHeld(Use(bind, socket, address)) {}

DeviceLock::~DeviceLock() {
    close(socket);
}

bool DeviceLock::IsTaken(const std::string& address) {
    const int visitor = OpenSocket();
    const bool isTaken = Use(connect, visitor, address);
    close(visitor);
    return isTaken;
}

}  // namespace Engine
