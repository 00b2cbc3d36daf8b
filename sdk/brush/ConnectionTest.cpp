#include <map>
#include <stdexcept>
#include <string>

#include "engine/core/EnumName.h"
#include "sdk/brush/DeviceTest.h"
#include "sdk/core/logging/Logger.h"
#include "sim/brush/Uuids.h"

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

    DeviceHandle ConnectAndLose(Sim::SimBrush& brush) {
        const DeviceHandle handle = Connect();
        brush.HangUp();
        EXPECT_TRUE(WaitFor(handle, ConnectionState::Disconnected));
        TimeLine(handle);
        return handle;
    }
    std::string TimeLine(const DeviceHandle& handle) { return std::exchange(timeLines[handle], {}); }

    std::map<DeviceHandle, std::string> timeLines;
};

constexpr const char* WayToReady = "Scanning Connecting Connected Ready ";

TEST_F(ConnectionTest, EveryModelGetsReady) {
    for (int model = 1; model <= Core::ModelCount; ++model) {
        Sim::SimBrush& brush = central.AddBrush({.Model = static_cast<Sim::Model>(model)});
        const DeviceHandle handle = Connect();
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
    const DeviceHandle handle = Connect();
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

TEST_F(ConnectionTest, PausesBeforeItIsRefusedAgain) {
    Sim::SimBrush& brush = central.AddBrush();
    std::vector<Engine::SteadyTime> attempts;
    const DeviceHandle handle = devices.GetDevice();
    devices.Find(handle)->ConnectionStateChanged.Add(this, [&](Device&, ConnectionState state) {
        if (state != ConnectionState::Connecting) return;
        attempts.push_back(loop.Now());
        loop.Post([&] { central.GetAir().Listener->OnDisconnected(brush.GetAddress()); });
    });
    devices.Discover(handle);
    ASSERT_TRUE(WaitFor(handle, ConnectionState::ConnectionError));
    EXPECT_TRUE(devices.AutoReconnectInProgress(handle));
    loop.RunFor(1min);
    EXPECT_FALSE(devices.AutoReconnectInProgress(handle));
    ASSERT_EQ(attempts.size(), 3);
    EXPECT_GE(attempts.back() - attempts.front(), 2s);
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
    const DeviceHandle first = Connect();
    devices.ReleaseHandle(first);
    EXPECT_EQ(devices.GetConnectionState(first), ConnectionState::None);
    Connect();
}

TEST_F(ConnectionTest, AReleasedBrushIsFreeWhereverItWas) {
    Sim::SimBrush& brush = central.AddBrush();
    for (const ConnectionState state :
         {ConnectionState::Scanning, ConnectionState::Connecting, ConnectionState::Connected}) {
        SCOPED_TRACE(Engine::EnumName(state));
        const DeviceHandle handle = Discover();
        ASSERT_TRUE(WaitFor(handle, state));
        brush.Rssi = Sim::Peripheral::OutOfReach;
        devices.ReleaseHandle(handle);
        EXPECT_FALSE(central.IsScanning());
        loop.RunFor(1s);
        brush.Rssi = -60;
        loop.RunFor(10s);
        EXPECT_FALSE(brush.IsConnected()) << "a link that comes up late is nobody's";
    }
    Connect();
}

TEST_F(ConnectionTest, WaitsForAComputerThatIsSlowToFindOutTheServices) {
    central.AddBrush();
    central.SetWeather({.Discovery = 40s});
    const DeviceHandle handle = Discover();
    EXPECT_TRUE(WaitFor(handle, ConnectionState::Ready, 1min));
    EXPECT_EQ(TimeLine(handle), WayToReady);
}

TEST_F(ConnectionTest, GivesUpWhenAStepBringsNothing) {
    constexpr const char* OnTheWay = "Connecting ConnectionError ";
    constexpr const char* NearlyThere = "Connecting Connected ConnectionError ";
    const struct {
        const char* Missing;
        int Rssi;                    // as soon as the brush has been found
        Engine::Duration Discovery;  // of its services
        std::string Unanswered;      // the characteristic that stays silent
        const char* Attempt;
        Engine::Duration Patience = 5s;
    } cases[] = {
        {"link", Sim::Peripheral::OutOfReach, 0s, "none", OnTheWay},
        {"services", -60, 1h, "none", OnTheWay, 45s},
        {"identity", -60, 0s, Sim::Uuid::SerialNumber, OnTheWay},
        {"status", -60, 0s, Sim::Uuid::Status, NearlyThere},
        {"commands", -60, 0s, Sim::Uuid::EarlyCommand, NearlyThere},
    };
    for (const auto& [missing, rssi, discovery, unanswered, attempt, patience] : cases) {
        SCOPED_TRACE(missing);
        Sim::SimBrush& brush = central.AddBrush();
        const DeviceHandle handle = devices.GetDevice();
        std::vector<Engine::Duration> attempts;
        Engine::SteadyTime start{};
        devices.Find(handle)->ConnectionStateChanged.Add(this, [&](Device&, ConnectionState state) {
            if (state == ConnectionState::Connecting) {
                start = loop.Now();
                brush.Rssi = rssi;
            }
            if (state == ConnectionState::ConnectionError) attempts.push_back(loop.Now() - start);
        });
        central.SetWeather({.Discovery = discovery});
        central.GetAir().Said.Add(
            this, [&](Sim::Transmission& said) { said.IsLost = said.Characteristic.Characteristic == unanswered; });

        devices.Discover(handle);
        loop.RunFor(3min);
        EXPECT_EQ(TimeLine(handle), std::string("Scanning ") + attempt + attempt + attempt);
        for (const Engine::Duration lasted : attempts) {
            EXPECT_GE(lasted, patience);
            EXPECT_LE(lasted, patience + 2s);
        }
        EXPECT_FALSE(brush.IsConnected());

        devices.Find(handle)->ConnectionStateChanged.RemoveAll(this);
        central.GetAir().Said.RemoveAll(this);
        central.SetWeather({});
        brush.Rssi = -60;
        devices.Discover(handle);
        EXPECT_TRUE(WaitFor(handle, ConnectionState::Ready));
    }
}

TEST_F(ConnectionTest, AFailingListenerKeepsNobodyFromHearing) {
    central.AddBrush();
    const DeviceHandle handle = devices.GetDevice();
    Device& device = *devices.Find(handle);
    device.Connection.StateChanged.Add(this, [] { throw std::runtime_error("early"); });
    device.ConnectionStateChanged.Add(this, [] { throw std::runtime_error("late"); });
    std::string heard;
    device.ConnectionStateChanged.Add(
        this, [&heard](Device&, ConnectionState state) { heard += Engine::EnumName(state) + " "; });
    devices.Discover(handle);
    EXPECT_TRUE(WaitFor(handle, ConnectionState::Ready));
    EXPECT_EQ(heard, WayToReady);
}

TEST_F(ConnectionTest, EndsOnlyTheAttemptThatWasStopped) {
    Sim::SimBrush& brush = central.AddBrush();
    const DeviceHandle handle = ConnectAndLose(brush);

    BleConnection& connection = devices.Find(handle)->Connection;
    connection.Discover();
    ASSERT_TRUE(loop.RunUntil([&] { return gateway.GetScanner().WasDiscovered(brush.GetAddress()); }));
    connection.StopPendingTasks();
    connection.Connect();
    EXPECT_TRUE(WaitFor(handle, ConnectionState::Ready));
    EXPECT_EQ(TimeLine(handle), WayToReady);
}

TEST_F(ConnectionTest, LeavesNobodyHalfWayWhenItIsStopped) {
    Sim::SimBrush& brush = central.AddBrush();
    const DeviceHandle handle = devices.GetDevice();
    BleConnection& connection = devices.Find(handle)->Connection;
    for (const ConnectionState state : {ConnectionState::Connecting, ConnectionState::Connected}) {
        SCOPED_TRACE(Engine::EnumName(state));
        devices.Discover(handle);
        ASSERT_TRUE(WaitFor(handle, state));
        connection.ForceReconnectionLimit();
        connection.StopPendingTasks();
        loop.RunFor(1s);
        EXPECT_EQ(devices.GetConnectionState(handle), ConnectionState::ConnectionError);
        EXPECT_FALSE(brush.IsConnected());
    }
    devices.Discover(handle);
    EXPECT_TRUE(WaitFor(handle, ConnectionState::Ready));
}

TEST_F(ConnectionTest, StaysWithItsBrushAndLeavesOthersTheirs) {
    Sim::SimBrush& brush = central.AddBrush({.Rssi = -70});
    const DeviceHandle first = Connect();
    brush.Restart();
    ASSERT_TRUE(WaitFor(first, ConnectionState::Disconnected));
    loop.RunFor(5s);
    const DeviceHandle second = Connect();
    TimeLine(first);
    TimeLine(second);

    devices.Find(first)->Connection.Connect();
    loop.RunFor(1min);
    EXPECT_EQ(TimeLine(first), "Scanning NotFound ") << "somebody else has it now";
    EXPECT_EQ(TimeLine(second), "");

    devices.ReleaseHandle(second);
    central.AddBrush({.Rssi = -40});
    brush.Rssi = Sim::Peripheral::OutOfReach;
    devices.Discover(first);
    loop.RunFor(1min);
    EXPECT_EQ(TimeLine(first), "Scanning NotFound ") << "the one that is there is not its own";

    brush.Rssi = -70;
    devices.Discover(first);
    ASSERT_TRUE(WaitFor(first, ConnectionState::Ready));
    EXPECT_EQ(devices.GetDeviceInfo(first).SerialNumber, brush.GetSerialNumber());
}

TEST_F(ConnectionTest, SeeksOnWhenTheOldLinkEndsLate) {
    Sim::SimBrush& brush = central.AddBrush();
    const DeviceHandle handle = ConnectAndLose(brush);
    devices.Discover(handle);
    central.GetAir().Listener->OnDisconnected(brush.GetAddress());
    EXPECT_TRUE(WaitFor(handle, ConnectionState::Ready));
    EXPECT_EQ(TimeLine(handle), WayToReady);
}

TEST_F(ConnectionTest, ReportsTheWholeTimeThatABrushTook) {
    std::string report;
    Core::SetLogSink(
        [&report](const Core::LogEvent& event) {
            if (event.Message == "Connection report available.") report = event.Context.JSON();
        },
        Core::LogLevel::Debug);
    Sim::SimBrush& brush = central.AddBrush();
    const Engine::SteadyTime start = loop.Now();
    const DeviceHandle handle = Discover();
    ASSERT_TRUE(WaitFor(handle, ConnectionState::Connected));
    brush.HangUp();
    ASSERT_TRUE(WaitFor(handle, ConnectionState::ConnectionError));
    ASSERT_TRUE(WaitFor(handle, ConnectionState::Ready));
    Core::SetLogSink({}, Core::LogLevel::Off);
    EXPECT_THAT(report, testing::HasSubstr("\"Total\":" + std::to_string(Engine::Milliseconds(loop.Now() - start))));
}

}  // namespace
}  // namespace Molarix::Mobile::SDK
