/*
 * Checks that a second server can't have a port in use, and that a request can make the backend
 * slow and failing until another one ends it. The second test asks the backend directly, without
 * HTTP.
 */
#include "sim/backend/LocalServer.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "engine/core/Loop.h"
#include "engine/storage/TemporaryFolder.h"

namespace Sim {
namespace {

TEST(LocalServer, HasItsPortForItself) {
    const Engine::TemporaryFolder temporary;
    Engine::DataFolder folder(temporary.Path());
    Engine::Loop loop;
    Backend backend(folder);
    const LocalServer server(backend);
    // The system chose the port, so it is read from behind the last colon of the address.
    const int port = std::stoi(server.Url().substr(server.Url().rfind(':') + 1));
    EXPECT_THROW(LocalServer(backend, port), std::runtime_error);
}

TEST(LocalServer, MakesTroubleOnDemand) {
    const Engine::TemporaryFolder temporary;
    Engine::DataFolder folder(temporary.Path());
    Engine::Loop loop;
    Backend backend(folder);
    const auto ask = [&backend](std::string path) {
        return backend.Answer({.Url = "http://localhost" + std::move(path)}).Status;
    };
    const std::string countries = "/countries/v2/all";
    EXPECT_EQ(ask(countries), 200);
    EXPECT_EQ(ask("/trouble?seconds=20&status=503"), 200);
    EXPECT_EQ(ask(countries), 503);
    // The backend only notes the delay and LocalServer does the waiting, so this test doesn't take
    // 20 seconds.
    EXPECT_EQ(backend.Delay, std::chrono::seconds(20));
    EXPECT_EQ(ask("/trouble"), 200);
    EXPECT_EQ(ask(countries), 200);
    EXPECT_EQ(backend.Delay, std::chrono::seconds(0));
}

}  // namespace
}  // namespace Sim
