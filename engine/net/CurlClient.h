#pragma once

#include <map>
#include <memory>
#include <vector>

#include "engine/core/Gate.h"
#include "engine/net/CurlLine.h"
#include "engine/net/HttpClient.h"

namespace Engine {

// Speaks with real servers.
//
// Certificates are always checked. A redirect is followed only to https or within this
// machine, and takes no key of one server to another. Connections are kept for the next
// request to the same server, at most 20 of them.
class CurlClient final : public HttpClient {
public:
    Task<HttpResponse> Send(HttpRequest request, CancelToken token) override;

private:
    static constexpr int MostConnections = 20;
    struct Server {
        Gate Lines{MostConnections};
        std::vector<std::shared_ptr<CurlLine>> IdleLines;
    };
    class Call;

    std::map<ServerAddress, Server> servers;
};

}  // namespace Engine
