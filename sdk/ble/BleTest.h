/*
 * Gives tests an initialised gateway over a simulated central and a phone, with a virtual clock
 * that a test moves by running the loop.
 */
#pragma once

#include <gmock/gmock.h>

#include "engine/core/Loop.h"
#include "engine/device/Phone.h"
#include "sdk/ble/BleGateway.h"
#include "sdk/core/host/AppState.h"
#include "sim/brush/SimCentral.h"

namespace Molarix::Mobile::SDK {

using namespace std::chrono_literals;

// A phone whose Bluetooth is ready, among simulated brushes.
class BleTest : public testing::Test, public Engine::Tracked {
protected:
    Engine::Loop loop{{.VirtualTime = true, .Seed = 1}};
    Sim::SimCentral central;
    Engine::Phone phone;
    Core::AppStateTracker appState;
    BleGateway gateway{central, phone, appState};

    // A derived fixture that overrides this has to call it first, or the gateway is not
    // initialised.
    void SetUp() override {
        gateway.Initialise();
        loop.RunFor(1s);
    }

    // What the central would say by itself.
    Engine::BleListener& Central() { return *central.GetAir().Listener; }

    void Connect(const Sim::SimBrush& brush) {
        bool isConnected = false;
        gateway.GetConnector().Connected.Add(this, [&isConnected] { isConnected = true; });
        gateway.GetConnector().Connect(brush.GetAddress());
        EXPECT_TRUE(loop.RunUntil([&isConnected] { return isConnected; }, 10s));
        // The handler refers to a local variable and must go before this method returns; RemoveAll
        // also drops any other handler that the fixture has on Connected.
        gateway.GetConnector().Connected.RemoveAll(this);
    }
};

}  // namespace Molarix::Mobile::SDK
