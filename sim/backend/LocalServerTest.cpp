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
    const int port = std::stoi(server.Url().substr(server.Url().rfind(':') + 1));
    EXPECT_THROW(LocalServer(backend, port), std::runtime_error);
}

}  // namespace
}  // namespace Sim
