#include <map>
#include <string>

#include "engine/core/EnumName.h"
#include "sdk/brush/DeviceTest.h"

// Brushes on their way to Ready, and whatever keeps them from it.

namespace Molarix::Mobile::SDK {
namespace {

using Core::ConnectionState;
using Core::DeviceHandle;

class ConnectionTest : public DeviceTest {
protected:
    ConnectionTest() {
        devices.DeviceRegistered.Add(this, [this](Device& device) {
            device.ConnectionStateChanged.Add(this, [this](Device& changed, ConnectionState state) {
                timeLines[changed.Handle] += Engine::EnumName(state) + " ";
            });
        });
    }

    std::string TimeLine(const DeviceHandle& handle) { return std::exchange(timeLines[handle], {}); }

    std::map<DeviceHandle, std::string> timeLines;
};

constexpr const char* WayToReady = "Scanning Connecting Connected Ready ";

TEST_F(ConnectionTest, EveryModelGetsReady) {
    for (int model = 1; model <= 10; ++model) {
        Sim::SimBrush& brush = central.AddBrush({.Model = static_cast<Sim::Model>(model)});
        const DeviceHandle handle = Discover();
        EXPECT_TRUE(WaitFor(handle, ConnectionState::Ready)) << TimeLine(handle);
        EXPECT_EQ(TimeLine(handle), WayToReady);
        EXPECT_EQ(static_cast<int>(devices.GetDeviceInfo(handle).DeviceModel), model);
        EXPECT_EQ(devices.GetDeviceInfo(handle).SerialNumber, brush.GetSerialNumber());
        EXPECT_TRUE(brush.GetComplaints().empty()) << brush.GetComplaints().front();
    }
}

TEST_F(ConnectionTest, TwoPlayersWhoConnectTogetherGetABrushEach) {
    central.AddBrush({.Rssi = -40});
    central.AddBrush({.Rssi = -70});
    const DeviceHandle first = Discover();
    const DeviceHandle second = Discover();
    EXPECT_TRUE(WaitFor(first, ConnectionState::Ready));
    EXPECT_TRUE(WaitFor(second, ConnectionState::Ready));
    EXPECT_NE(devices.GetDeviceInfo(first).SerialNumber, devices.GetDeviceInfo(second).SerialNumber);
}

TEST_F(ConnectionTest, ComesBackByItselfButNotForEver) {
    Sim::SimBrush& brush = central.AddBrush();
    const DeviceHandle handle = Discover();
    ASSERT_TRUE(WaitFor(handle, ConnectionState::Ready));
    TimeLine(handle);

    brush.Restart();
    EXPECT_TRUE(WaitFor(handle, ConnectionState::Disconnected));
    EXPECT_FALSE(devices.AutoReconnectInProgress(handle));
    EXPECT_EQ(TimeLine(handle), "Disconnected ") << "a ready brush that drops is sought by those who need it";
    loop.RunFor(5s);

    central.SetWeather({.Slowness = 20, .DropsPerMinute = 60});
    devices.Discover(handle);
    loop.RunFor(1min);
    EXPECT_EQ(TimeLine(handle),
              "Scanning Connecting ConnectionError Connecting ConnectionError Connecting ConnectionError ");
    central.SetWeather({});
    devices.Discover(handle);
    EXPECT_TRUE(WaitFor(handle, ConnectionState::Ready)) << TimeLine(handle);
}

TEST_F(ConnectionTest, LetsGoInTheBackgroundAndFindsTheBrushAgain) {
    central.AddBrush();
    const DeviceHandle handle = Discover();
    ASSERT_TRUE(WaitFor(handle, ConnectionState::Connecting));
    phone.SetFocus(false);
    loop.RunFor(5s);
    EXPECT_EQ(devices.GetConnectionState(handle), ConnectionState::ConnectionError) << TimeLine(handle);
    EXPECT_FALSE(devices.GetDevice()) << "nobody looks for brushes in the background";

    settings.Set("BluetoothRefocusAllowed", 1);
    phone.SetFocus(true);
    loop.RunFor(2s);
    devices.Discover(handle);
    EXPECT_TRUE(WaitFor(handle, ConnectionState::Ready)) << TimeLine(handle);
}

TEST_F(ConnectionTest, SurvivesBluetoothGoingOffAndOn) {
    central.AddBrush();
    const DeviceHandle handle = Discover();
    ASSERT_TRUE(WaitFor(handle, ConnectionState::Connecting));
    central.SwitchOff();
    loop.RunFor(30s);
    EXPECT_LE(devices.GetConnectionState(handle), ConnectionState::Disconnected) << TimeLine(handle);
    central.SwitchOn();
    loop.RunFor(1s);
    devices.Discover(handle);
    EXPECT_TRUE(WaitFor(handle, ConnectionState::Ready)) << TimeLine(handle);
}

TEST_F(ConnectionTest, DropsAStrangerButKeepsItsBootloader) {
    Sim::SimBrush& stranger = central.AddBrush({.ModelNumber = "Toaster"});
    const DeviceHandle handle = Discover();
    EXPECT_TRUE(WaitFor(handle, ConnectionState::ConnectionError));
    loop.RunFor(10s);
    EXPECT_EQ(TimeLine(handle), "Scanning Connecting ConnectionError ");

    stranger.StartBootloader();
    loop.RunFor(3s);
    devices.Discover(handle);
    EXPECT_TRUE(WaitFor(handle, ConnectionState::Bootloader)) << TimeLine(handle);
}

TEST_F(ConnectionTest, AReleasedBrushIsFreeForTheNextHandle) {
    central.AddBrush();
    const DeviceHandle first = Discover();
    ASSERT_TRUE(WaitFor(first, ConnectionState::Ready));
    devices.ReleaseHandle(first);
    EXPECT_EQ(devices.GetConnectionState(first), ConnectionState::None);
    const DeviceHandle second = Discover();
    EXPECT_TRUE(WaitFor(second, ConnectionState::Ready)) << TimeLine(second);
}

}  // namespace
}  // namespace Molarix::Mobile::SDK
