#include <fmt/format.h>

#include <cstdio>
#include <exception>

#include "engine/core/Loop.h"
#include "sim/backend/LocalServer.h"

// The backend as a program of its own: what it is asked shows here, and what it is sent lies in
// its folder.
int main() try {
    constexpr int port = 5001;
    const auto path = Engine::DataFolder::PathForApp("molarix-backend");
    Engine::DataFolder folder(path);
    Engine::Loop loop;
    Sim::Backend backend(folder);
    const Sim::LocalServer server(backend, port);
    struct : Engine::Tracked {
    } terminal;
    backend.Answered.Add(&terminal, [](const Sim::Call& call, const Engine::HttpResponse& response) {
        fmt::print("{} {}\n", call.Path, response.Status);
        std::fflush(stdout);
    });
    fmt::print("Listening at {}, folder {}\n", server.Url(), path.native());
    std::fflush(stdout);
    loop.Run();
} catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
}
