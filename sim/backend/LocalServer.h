#pragma once

#include <memory>
#include <string>

#include "sim/backend/Backend.h"

namespace Sim {

// Offers the backend over HTTP to the programs of this machine. The loop has to run for it.
class LocalServer {
public:
    static constexpr int AnyPort = 0;

    explicit LocalServer(Backend& backend, int port = AnyPort);  // throws when the port is taken
    ~LocalServer();

    const std::string& Url() const { return url; }

private:
    class Routes;

    std::unique_ptr<Routes> routes;
    std::string url;
};

}  // namespace Sim
