/*
 * Builds the SDK from a simulated central up to the controller on a loop with virtual time, so
 * that tests can wait for seconds of brush time without really waiting. Tests get a handle through
 * Connect or Discover and then use the controller directly.
 */
#pragma once

#include <gmock/gmock.h>

#include "engine/core/Loop.h"
#include "engine/storage/TemporaryFolder.h"
#include "sdk/brush/DeviceController.h"
#include "sdk/core/host/AppStateController.h"
#include "sim/brush/SimCentral.h"

namespace Molarix::Mobile::SDK {

using namespace std::chrono_literals;

// An app in front, with Bluetooth ready, that connects to simulated brushes.
class DeviceTest : public testing::Test, public Engine::Tracked {
protected:
    // Without a ready interface and an active app, GetDevice would return an empty handle.
    DeviceTest() {
        gateway.Initialise();
        loop.RunUntil([this] { return gateway.GetInterfaceState() == BleInterfaceState::Initialised; });
        phone.SetFocus(true);
    }

    Core::DeviceHandle Discover() {
        const Core::DeviceHandle handle = devices.GetDevice();
        devices.Discover(handle);
        return handle;
    }
    Core::DeviceHandle Connect() {
        const Core::DeviceHandle handle = Discover();
        // An ASSERT cannot stand in a function that returns a value, so after a failure the test
        // goes on with a handle that is not ready.
        EXPECT_TRUE(WaitFor(handle, Core::ConnectionState::Ready));
        return handle;
    }
    bool WaitFor(const Core::DeviceHandle& handle, Core::ConnectionState state, Engine::Duration limit = 30s) {
        return loop.RunUntil([&] { return devices.GetConnectionState(handle) == state; }, limit);
    }

    // Members are built in this order and destroyed in reverse; each must stay below those it is
    // given.
    Engine::TemporaryFolder temporary;
    Engine::DataFolder folder{temporary.Path()};
    Engine::Settings settings{folder};
    Engine::Loop loop{{.VirtualTime = true, .Seed = 5}};
    Sim::SimCentral central;
    Engine::Phone phone;
    Core::AppStateController appState{phone};
    Core::UserInfoProvider users{"anna"};
    Core::SdkFeatureFlags features;
    Core::DeviceConfigurationProvider configurations;
    ConnectionConfiguration connection = ConnectionConfiguration::For(33);
    BleGateway gateway{central, phone, appState};
    DeviceController devices{{gateway, connection, configurations, features}, appState, users, settings};
};

}  // namespace Molarix::Mobile::SDK
