#include <fmt/format.h>

#include <cstdio>
#include <exception>
#include <string_view>

#include "engine/core/Loop.h"
#include "sim/backend/LocalServer.h"

namespace {

// The service and what it is asked; further parts name children.
std::string_view WithoutNames(std::string_view path) {
    std::size_t end = 0;
    for (int parts = 0; parts < 6 && end != path.npos; ++parts) end = path.find('/', end + (parts > 0 ? 1 : 0));
    return path.substr(0, end);
}

}  // namespace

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
        fmt::print("{} {}\n", WithoutNames(call.Path), response.Status);
        std::fflush(stdout);
    });
    fmt::print("Listening at {}, folder {}\n", server.Url(), path.native());
    std::fflush(stdout);
    loop.Run();
} catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
}
