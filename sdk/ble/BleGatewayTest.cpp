/*
 * Tests the gateway by itself and in the middle of a whole session, with simulated brushes. The
 * smaller tests put in error texts, permissions and MTU sizes and look at what comes out. Player
 * is a small client whose steps set each other off: Initialised starts a scan, its end a
 * connection, the connection the reading of the device info, and that the status notifications.
 * One more Initialised is therefore enough to run the whole chain again after Bluetooth was off.
 */
#include "sdk/ble/BleGateway.h"

#include "engine/core/EnumName.h"
#include "sdk/ble/BleServiceDeviceInfo.h"
#include "sdk/ble/BleServiceStatus.h"
#include "sdk/ble/BleTest.h"
#include "sdk/core/sensors/Peripherals.h"

namespace Molarix::Mobile::SDK {
namespace {

using Engine::Permission;

constexpr const char* ScanPermission = "android.permission.BLUETOOTH_SCAN";
constexpr const char* LocationPermission = "android.permission.ACCESS_FINE_LOCATION";

class BleGatewayTest : public BleTest {};

TEST_F(BleGatewayTest, KnowsWhatTheCentralsTextsMean) {
    // A case that names no state expects Initialised. The two that lead to Off have to stay last,
    // since nothing in the loop starts the interface again and a case after them would find it Off
    // too.
    const struct {
        std::string text;
        BleErrorType type;
        BleInterfaceState state = BleInterfaceState::Initialised;
    } cases[] = {
        {"Failed to read characteristic: x", BleErrorType::CharacteristicReadError},
        {"Oh: FAILED TO READ CHARACTERISTIC and Failed to write characteristic", BleErrorType::CharacteristicReadError},
        {"Failed to write characteristic", BleErrorType::CharacteristicWriteError},
        {"Failed to get notification descriptor", BleErrorType::NotificationEnablingError},
        {"Descriptor Write Failed", BleErrorType::NotificationEnablingError},
        {"Characteristic not found for Subscribe", BleErrorType::CharacteristicNotFoundError},
        {"bluetooth le not enabled", BleErrorType::Unknown},
        {"Bluetooth LE Not Enabled", BleErrorType::BluetoothOff, BleInterfaceState::Off},
        {"Bluetooth LE Not Authorized", BleErrorType::PermissionDenied, BleInterfaceState::Off},
    };
    BleErrorType last{};
    gateway.Error.Add(this, [&last](BleErrorType type) { last = type; });
    for (const auto& [text, type, state] : cases) {
        Central().OnError(text);
        EXPECT_EQ(last, type) << text;
        EXPECT_EQ(gateway.GetInterfaceState(), state) << text;
    }
}

TEST_F(BleGatewayTest, TellsItsStateAlsoWhileABrushIsSoughtOrConnected) {
    gateway.GetScanner().Scan(1s);
    EXPECT_EQ(gateway.GetInterfaceState(), BleInterfaceState::Scanning);
    // The scan is still running, but the gateway asks the scanner only while it is Initialised, so
    // the shutdown shows through.
    gateway.Deinitialise();
    EXPECT_EQ(gateway.GetInterfaceState(), BleInterfaceState::Deinitialising);
    // Two seconds also outlast the scan of one second and the 100 ms it waits at its end, so
    // Scanning cannot come up again below.
    loop.RunFor(2s);
    EXPECT_EQ(gateway.GetInterfaceState(), BleInterfaceState::Deinitialised);
    gateway.Initialise();
    EXPECT_EQ(gateway.GetInterfaceState(), BleInterfaceState::Initialising);
    loop.RunFor(1s);
    // No brush has this address, so the attempt is still open when DisconnectAll ends it. The
    // state has to be back without another run of the loop.
    gateway.GetConnector().Connect("nobody");
    EXPECT_EQ(gateway.GetInterfaceState(), BleInterfaceState::Connecting);
    gateway.DisconnectAll();
    EXPECT_EQ(gateway.GetInterfaceState(), BleInterfaceState::Initialised);
}

TEST(BleGatewayPermissions, AreAskedForOnceAndCountAtTheNextStart) {
    const struct {
        int apiLevel;
        // The levels lie on both sides of the two borders, 22 and 23, 30 and 31. For 31 only the
        // scan permission is tried; the one for connecting stays as the phone starts out, and must
        // count as granted for the last expectation to hold.
        const char* permission;
    } cases[] = {{22, nullptr}, {23, LocationPermission}, {30, LocationPermission}, {31, ScanPermission}};
    for (const auto& [apiLevel, permission] : cases) {
        SCOPED_TRACE(apiLevel);
        Engine::Loop loop{{.VirtualTime = true, .Seed = 1}};
        Sim::SimCentral central;
        Engine::Phone phone({.ApiLevel = apiLevel});
        for (const char* known : {ScanPermission, LocationPermission}) phone.SetPermission(known, Permission::Ask);
        Core::AppStateTracker appState;
        // Each case builds its own gateway, because one that has asked for permissions before
        // would not ask again.
        BleGateway gateway{central, phone, appState};
        const auto start = [&] {
            gateway.Initialise();
            loop.RunFor(1s);
            return gateway.GetInterfaceState();
        };
        if (permission != nullptr) {
            // The first start asks the user and the second finds that it has asked already;
            // neither gets past the check.
            EXPECT_EQ(start(), BleInterfaceState::Off);
            EXPECT_EQ(start(), BleInterfaceState::Off);
            phone.SetPermission(permission, Permission::Granted);
            // The grant alone changes nothing; only the next start looks at the permissions again.
            EXPECT_EQ(gateway.GetInterfaceState(), BleInterfaceState::Off);
        }
        EXPECT_EQ(start(), BleInterfaceState::Initialised);
    }
}

TEST_F(BleGatewayTest, AsksForNoLargerMtuThanThereIs) {
    const Sim::SimBrush& brush = central.AddBrush();
    Connect(brush);
    std::vector<int> asked;
    // Listens to what goes through the simulated air. The peripheral's own messages are left out,
    // so the list holds just the sizes the phone asked for.
    central.GetAir().Said.Add(this, [&asked](const Sim::Transmission& said) {
        if (said.About == Sim::Transmission::Subject::Mtu && !said.IsFromPeripheral) asked.push_back(said.Mtu);
    });
    gateway.RequestMtuChange(brush.GetAddress(), 600);
    gateway.RequestMtuChange(brush.GetAddress(), 23);
    loop.RunFor(1s);
    EXPECT_THAT(asked, testing::ElementsAre(517, 23));
}

// A child who picks up the nearest brush and looks at what it says, whenever Bluetooth is ready.
class Player final : public Engine::Tracked {
public:
    explicit Player(BleGateway& gateway) : gateway(gateway), information(gateway), status(gateway) {
        gateway.Initialised.Add(this, &Player::Look);
        gateway.GetScanner().ScanningFinished.Add(this, &Player::OnScanningFinished);
        gateway.GetConnector().Connected.Add(this, &Player::OnConnected);
        information.DeviceInfoRead.Add(this, &Player::OnDeviceInfoRead);
        status.NotificationReceived.Add(this, [this](Engine::ByteView packet) {
            sensors.ProcessIncomingPacket(packet);
            status.UpdateStatus(sensors);
        });
        status.StatusUpdated.Add(this, [this](const Core::DeviceStatus& now) { Seen.insert(now.BrushingDirection); });
        // The interface may have become ready before the Player existed, and then no Initialised
        // comes for it, so the first look is started by hand.
        Look();
    }

    std::size_t Found = 0;
    Engine::Duration ScanDuration{};
    Core::DeviceInfo Identity;
    // Grows through the whole test and is never emptied, so a direction missing from it was not
    // reported at all.
    std::set<Core::BrushingDirection> Seen;

private:
    void Look() { gateway.GetScanner().Scan(6s); }
    void OnScanningFinished(const std::vector<BlePeripheral>& brushes, Engine::Duration duration) {
        Found = brushes.size();
        ScanDuration = duration;
        // The list comes with the strongest first, so its front is the nearest brush. If it is
        // empty, the chain rests until the next Initialised.
        if (!brushes.empty()) gateway.GetConnector().Connect(brushes.front().Address);
    }
    void OnConnected(const std::string& address, Engine::Duration) {
        information.SetAddress(address);
        status.SetAddress(address);
        information.ReadDeviceInfo();
    }
    void OnDeviceInfoRead(const Core::DeviceInfo& read, Engine::Duration) {
        Identity = read;
        // What the sensors need depends on the model just read. Notifications are enabled last, so
        // that no packet is asked for before the sensors are initialised.
        configuration = Core::DeviceConfiguration(read.DeviceModel);
        sensors.Initialise(configuration);
        status.EnableNotifications();
    }

    BleGateway& gateway;
    BleServiceDeviceInfo information;
    BleServiceStatus status;
    Core::SdkFeatureFlags features;
    // Has to stand below the features it is built from.
    Core::Peripherals sensors{features};
    Core::DeviceConfiguration configuration;
};

TEST_F(BleGatewayTest, TheNearestBrushStreamsItsStatusAgainAfterBluetoothWasOff) {
    using Core::BrushingDirection;
    central.AddBrush({.Model = Sim::Model::Ibis, .Rssi = -75});
    Sim::SimBrush& near = central.AddBrush({.Model = Sim::Model::Curlew, .SerialNumber = "C7", .Rssi = -50});
    // The stranger is the strongest at -40 but is no brush, so two are found, and of these -50
    // comes before -75.
    central.AddStranger({.Name = "Headphones", .Rssi = -40});
    Player player(gateway);
    near.Hand().SwitchOn().Brush(Sim::Direction::Up, 10s);
    loop.RunFor(10s);
    EXPECT_EQ(player.Found, 2);
    // The scan could last 6 s. If both brushes are heard within the first 100 ms, the first check
    // ends it, and with the 100 ms of waiting after that it takes about 200 ms.
    EXPECT_LT(player.ScanDuration, 500ms) << "two brushes end the scan early";
    EXPECT_EQ(player.Identity.SerialNumber, "C7");
    EXPECT_EQ(player.Identity.DeviceModel, Core::DeviceModel::Curlew);
    EXPECT_TRUE(player.Seen.contains(BrushingDirection::Up));

    central.SwitchOff();
    // These strokes fall wholly into the time without Bluetooth, so Left must not turn up.
    near.Hand().Brush(Sim::Direction::Left, 5s);
    loop.RunFor(5s);
    EXPECT_FALSE(near.IsConnected());
    EXPECT_EQ(gateway.GetInterfaceState(), BleInterfaceState::Off);
    EXPECT_FALSE(player.Seen.contains(BrushingDirection::Left));

    // Nothing here calls the gateway or the player. Down can only be seen if Initialised is raised
    // again and the player goes through scan, connection and reading once more.
    central.SwitchOn();
    near.Hand().Brush(Sim::Direction::Down, 10s);
    loop.RunFor(10s);
    EXPECT_TRUE(player.Seen.contains(BrushingDirection::Down));
    EXPECT_EQ(gateway.GetInterfaceState(), BleInterfaceState::Initialised);
}

}  // namespace
}  // namespace Molarix::Mobile::SDK
