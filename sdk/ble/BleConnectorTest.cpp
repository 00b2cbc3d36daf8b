/*
 * Drives the connector over a simulated central with one simulated brush and checks the order of
 * what it raises. SetUp turns its three events into words in one trace; After runs the loop for a
 * while, then hands the trace over and leaves it empty. So an expectation on After sees what has
 * happened since the After before it, including the events of a plain RunFor in between.
 */
#include "sdk/ble/BleConnector.h"

#include "sdk/ble/BleTest.h"

namespace Molarix::Mobile::SDK {
namespace {

using testing::ElementsAre;

class BleConnectorTest : public BleTest {
protected:
    BleConnector& connector = gateway.GetConnector();
    Sim::SimBrush& brush = central.AddBrush({.Address = "A"});
    std::vector<std::string> trace;

    void SetUp() override {
        BleTest::SetUp();
        connector.HardwareConnected.Add(this,
                                        [this](const std::string& address, auto) { trace.push_back(address + " up"); });
        connector.Connected.Add(this,
                                [this](const std::string& address, auto) { trace.push_back(address + " usable"); });
        connector.Disconnected.Add(this, [this](const std::string& address) { trace.push_back(address + " gone"); });
    }
    std::vector<std::string> After(Engine::Duration time) {
        loop.RunFor(time);
        return std::exchange(trace, {});
    }
};

TEST_F(BleConnectorTest, SaysWhenALinkIsUpUsableAndGone) {
    connector.Connect("A");
    EXPECT_TRUE(connector.IsConnecting());
    EXPECT_THAT(After(5s), ElementsAre("A up", "A usable"));
    EXPECT_FALSE(connector.IsConnecting());
    brush.HangUp();
    EXPECT_THAT(After(1s), ElementsAre("A gone"));
}

TEST_F(BleConnectorTest, StopsConnectingHoweverTheAttemptEnds) {
    brush.Rssi = Sim::Peripheral::OutOfReach;
    connector.Connect("A");
    loop.RunFor(1min);
    EXPECT_FALSE(connector.IsConnecting()) << "the central has given up";
    connector.Connect("A");
    connector.Disconnect("A");
    EXPECT_FALSE(connector.IsConnecting()) << "the brush's connection has given up";
    loop.RunFor(1s);
    connector.Connect("A");
    central.SwitchOff();
    loop.RunFor(1s);
    EXPECT_FALSE(connector.IsConnecting()) << "Bluetooth is off";
    connector.Connect("A");
    loop.RunFor(1s);
    EXPECT_FALSE(connector.IsConnecting()) << "Bluetooth is still off";
}

TEST_F(BleConnectorTest, TakesTheEndOfAnOldLinkForNoFailureOfTheNewOne) {
    connector.Connect("A");
    After(5s);
    connector.Disconnect("A");
    // The loop does not run between these two calls, so the end of the old link is still to come
    // when the new attempt begins. The trace below then has to hold no "A gone" for it.
    connector.Connect("A");
    EXPECT_THAT(After(5s), ElementsAre("A up", "A usable"));
    EXPECT_TRUE(brush.IsConnected());
    connector.Disconnect("A");
    EXPECT_THAT(After(5s), ElementsAre("A gone"));
}

TEST_F(BleConnectorTest, DoesNotWaitForEverForTheEndOfAnOldLink) {
    connector.Connect("A");
    After(5s);
    Engine::BleListener& phone = Central();
    central.SetListener(nullptr);  // the adapter's news get lost
    connector.Disconnect("A");
    loop.RunFor(1s);
    central.SetListener(&phone);
    connector.Connect("A");
    // The end of the old link was never heard, so the new attempt holds back. Nothing may happen
    // in the first five seconds, and the link has to be usable within the ten after them.
    EXPECT_THAT(After(5s), ElementsAre());
    EXPECT_THAT(After(10s), ElementsAre("A up", "A usable"));
}

}  // namespace
}  // namespace Molarix::Mobile::SDK
