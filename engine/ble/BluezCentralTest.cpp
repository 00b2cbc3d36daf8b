/*
 * Runs a BluezCentral against a real bus daemon on which a fake BlueZ plays one adapter and one
 * brush. The fake, the central and the test share one thread and one loop, so neither side gets on
 * unless the test runs that loop. Calls of the central reach FakeBluez, which puts off many of its
 * answers to a later pass, so that calls overlap and signals may come before or after answers.
 * What the central reports becomes lines of text in a Trace. A test waits for one line or one
 * recorded call and then compares what has gathered, so unexpected lines fail it as well.
 */
#include "engine/ble/BluezCentral.h"

#include <fmt/format.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <fstream>
#include <memory>
#include <string>
#include <vector>

#include "engine/ble/DeviceLock.h"
#include "engine/core/Encoding.h"
#include "engine/core/Loop.h"
#include "engine/storage/TemporaryFolder.h"

namespace Engine {
namespace {

using testing::ElementsAre;
using testing::StartsWith;

// The brush. Tests that run at the same time have one each, as a machine has no two of one address.
const std::string Address =
    fmt::format("AA:BB:CC:{:02X}:{:02X}:{:02X}", getpid() >> 16 & 0xff, getpid() >> 8 & 0xff, getpid() & 0xff);

// A system bus of its own for each test.
class PrivateBus {
public:
    // The daemon writes its address to the pipe when it is up, so reading that line also does the
    // waiting.
    PrivateBus() {
        int ends[2];
        if (pipe(ends) != 0) throw std::runtime_error("no pipe");
        process = fork();
        if (process == 0) {
            // The setting outlasts execlp, so a test that crashes leaves no daemon running.
            prctl(PR_SET_PDEATHSIG, SIGTERM);
            dup2(ends[1], STDOUT_FILENO);
            execlp("dbus-daemon", "dbus-daemon", "--session", "--nofork", "--print-address", nullptr);
            // Reached only if execlp fails. It skips the exit handlers and the buffered output
            // that fork has copied from the test.
            _exit(127);
        }
        // The parent must give up its own writing end, or the read below would never see the end
        // of the pipe if the daemon fails to start.
        close(ends[1]);
        // Byte by byte up to the line break. If the pipe ends first, the address may stay empty,
        // which is then reported.
        for (char letter; read(ends[0], &letter, 1) == 1 && letter != '\n';) address += letter;
        close(ends[0]);
        if (address.empty()) throw std::runtime_error("dbus-daemon does not start");
        // Opening the system bus goes by this variable, so it has to be set before a central
        // connects.
        setenv("DBUS_SYSTEM_BUS_ADDRESS", address.c_str(), 1);
    }
    ~PrivateBus() { Stop(); }

    void Stop() {
        // Zero marks a daemon that has been stopped already. Without this check the destructor
        // would call kill(0), which signals the whole process group of the test.
        if (process == 0) return;
        kill(process, SIGTERM);
        waitpid(std::exchange(process, 0), nullptr, 0);
    }

    const std::string& Address() const { return address; }

private:
    pid_t process;
    std::string address;
};

using Options = std::map<std::string, sdbus::Variant>;

// What BlueZ shows of one characteristic. Like BlueZ, it refuses an operation while another is
// under way, and shows a value that was read as a changed one.
struct FakeCharacteristic {
    std::string Uuid;
    std::vector<std::uint8_t> Value;
    std::uint16_t Mtu = 247;
    std::string Refusal = {};  // the error with which it answers
    // Null while the characteristic isn't on the bus; its UUID and value outlast the link.
    std::shared_ptr<sdbus::IObject> Object = {};
};

// BlueZ as far as a central needs it: one adapter with one brush nearby, on the main thread.
//
// Once it has been linked, it shows the brush by the name that is stored in it, and with the services that
// it has found out. These it forgets, and finds out again, with every link.
class FakeBluez final : public Tracked {
    // Declared first and so destroyed last, after the objects that are registered on it.
    std::unique_ptr<sdbus::IConnection> connection;

public:
    bool Powered = true;
    bool Connected = false;
    bool ServicesResolved = false;
    // If false, a Connect is recorded but no link comes of it. Unless it is answered early, the
    // call stays open until a Disconnect.
    bool IsInReach = true;
    bool AnswersEarly = false;   // before it shows what has come of a call
    bool ResolvesEarly = false;  // before it shows the characteristics, one after the other
    bool ShowsOneEarly = false;  // and only the others later
    // From the link to the resolved services, and with ResolvesEarly once more from there to the
    // services themselves.
    Duration DiscoveryTime = 50ms;
    std::string Refusal;  // why it connects nothing
    int ScansToRefuse = 0;
    // Sorted by path, so the first entry is the one that ShowsOneEarly shows. The second UUID is
    // in capitals while the tests expect small letters, so the central has to convert it.
    std::map<std::string, FakeCharacteristic> Characteristics = {
        {"service0010/char0011", {"00002a24-0000-1000-8000-00805f9b34fb", {'M', 'X', 'V'}}},
        {"service0020/char0021", {"5402E629-0200-AFB1-E511-542660CD3E69", {}}},
    };
    // What the central has asked for, noted on arrival and so also when it is refused later. Reads
    // and subscriptions aren't noted.
    std::vector<std::string> Calls;

    explicit FakeBluez(const std::string& busAddress)
        : connection(sdbus::createSessionBusConnectionWithAddress(busAddress)) {
        connection->addObjectManager("/", sdbus::floating_slot);
        ShowAdapter();
        ShowDevice();
        // Asked for only when the objects are there, so whoever sees the name appear finds an
        // adapter and a device.
        connection->requestName("org.bluez");
        Loop::Current().On(Phase::Input).Add(this, &FakeBluez::Process);
    }

    // Before the other one. An old BlueZ tells no roles.
    void ShowOldAdapter(const std::optional<std::vector<std::string>>& roles) {
        oldAdapter = sdbus::createObject(*connection, "/org/bluez/hci0");
        oldAdapter->registerProperty("Powered").onInterface(AdapterInterface).withGetter([] { return true; });
        // A missing property and an empty list are different cases: without the property the
        // adapter counts as usable, with a list it must name the central role.
        if (roles) {
            oldAdapter->registerProperty("Roles").onInterface(AdapterInterface).withGetter([roles] { return *roles; });
        }
        oldAdapter->registerMethod("StartDiscovery").onInterface(AdapterInterface).implementedAs([this] {
            Calls.push_back("scan with the old one");
        });
        oldAdapter->finishRegistration();
    }

    void SwitchPower(bool on) {
        // The link goes first, so the central tells of the disconnection before it tells that
        // Bluetooth is off.
        if (!on) Drop();
        Powered = on;
        adapter->emitPropertiesChangedSignal(AdapterInterface, {"Powered"});
    }
    void Drop() {
        // A second drop does nothing, so no link is reported as ended twice.
        if (!std::exchange(Connected, false)) return;
        // Otherwise the timer would show the services of a link that is gone.
        discovery.Stop();
        ServicesResolved = false;
        for (auto& [path, characteristic] : Characteristics) Hide(characteristic.Object, CharacteristicInterface);
        for (std::shared_ptr<sdbus::IObject>& service : services) Hide(service, ServiceInterface);
        services.clear();
        // The signal takes its values from the getters, so both fields must have changed before it
        // is sent.
        device->emitPropertiesChangedSignal(DeviceInterface, {"ServicesResolved", "Connected"});
    }
    // Also without a call: somebody may click the brush in the settings of the desktop.
    void ComeUp() {
        Connected = true;
        device->emitPropertiesChangedSignal(DeviceInterface, {"Connected"});
        // Normally the answer follows the signal. With AnswersEarly it has been given already and
        // nothing is left to answer here.
        if (connecting) connecting->returnResults();
        connecting.reset();
        discovery.Start(DiscoveryTime, [this] { ResolveServices(); });
    }
    void Advertise(std::int16_t heardAt = -60) {
        rssi = heardAt;
        device->emitPropertiesChangedSignal(DeviceInterface, {"RSSI", "ManufacturerData"});
    }
    // The path must be one of Characteristics, and shown at present, since Object is null without
    // a link. The signal goes out even if the value is the same as before, as with two equal
    // notifications in a row.
    void Notify(const std::string& path, std::vector<std::uint8_t> value) {
        FakeCharacteristic& characteristic = Characteristics.at(path);
        characteristic.Value = std::move(value);
        characteristic.Object->emitPropertiesChangedSignal(CharacteristicInterface, {"Value"});
    }
    void TakeAdapterAway() {
        // The object itself sends the signal, so it can be dropped only afterwards.
        adapter->emitInterfacesRemovedSignal({AdapterInterface});
        adapter.reset();
    }
    // Only the name goes: the objects stay registered and Connected keeps its value, so the
    // central must conclude from the name alone that its link has ended.
    void Vanish() { connection->releaseName("org.bluez"); }
    void Return() { connection->requestName("org.bluez"); }
    // Needed before the bus is stopped, since Process would go on using a connection that is
    // closed.
    void Stop() { Loop::Current().On(Phase::Input).RemoveAll(this); }

private:
    static constexpr const char* AdapterInterface = "org.bluez.Adapter1";
    static constexpr const char* DeviceInterface = "org.bluez.Device1";
    static constexpr const char* ServiceInterface = "org.bluez.GattService1";
    static constexpr const char* CharacteristicInterface = "org.bluez.GattCharacteristic1";

    void Process() {
        // An answer may add further ones. They land in the emptied list and wait for the next
        // pass, so the list that is being walked never changes. As requests are taken only after
        // this, a deferred answer comes one pass after its request at the earliest, and a second
        // request can get in between.
        for (const std::function<void()>& answer : std::exchange(answers, {})) answer();
        while (connection->processPendingRequest()) {
        }
    }

    // The getter keeps a reference, so a changed field shows at the next reading without being
    // registered again. The field must therefore outlive the object.
    template <typename T>
    static void Show(sdbus::IObject& object, const char* interface, const char* name, T& value) {
        object.registerProperty(name).onInterface(interface).withGetter([&value] { return value; });
    }

    void ShowAdapter() {
        adapter = sdbus::createObject(*connection, AdapterPath);
        // Setting the power is answered at once, while the change and its signal follow a pass
        // later. A central can't take the answer for the new state.
        adapter->registerProperty("Powered")
            .onInterface(AdapterInterface)
            .withGetter([this] { return Powered; })
            .withSetter([this](const bool& on) { answers.push_back([this, on] { SwitchPower(on); }); });
        adapter->registerProperty("Roles").onInterface(AdapterInterface).withGetter([] {
            return std::vector<std::string>{"central", "peripheral"};
        });
        adapter->registerMethod("SetDiscoveryFilter").onInterface(AdapterInterface).implementedAs([](const Options&) {
        });
        adapter->registerMethod("StartDiscovery").onInterface(AdapterInterface).implementedAs([this] {
            Calls.push_back("scan");
            // Counts down with every scan, so 1 refuses the next one and lets the one after it
            // pass.
            if (ScansToRefuse-- > 0) throw sdbus::Error("org.bluez.Error.InProgress", "");
        });
        adapter->registerMethod("StopDiscovery").onInterface(AdapterInterface).implementedAs([this] {
            Calls.push_back("stop scan");
            // Zero stands for a brush that isn't heard, yet it is signalled like any other change.
            // The central must not report it as an advertisement: the first test expects nothing
            // between the end of the scan and "connected".
            rssi = 0;
            device->emitPropertiesChangedSignal(DeviceInterface, {"RSSI"});
        });
        adapter->finishRegistration();
    }

    void ShowDevice() {
        device = sdbus::createObject(*connection, DevicePath());
        Show(*device, DeviceInterface, "Address", address);
        Show(*device, DeviceInterface, "Name", name);
        Show(*device, DeviceInterface, "RSSI", rssi);
        Show(*device, DeviceInterface, "ManufacturerData", manufacturerData);
        Show(*device, DeviceInterface, "UUIDs", uuids);
        Show(*device, DeviceInterface, "Connected", Connected);
        Show(*device, DeviceInterface, "ServicesResolved", ServicesResolved);
        // The result object lets the method return without an answer, which can then be given in a
        // later pass or never.
        device->registerMethod("Connect").onInterface(DeviceInterface).implementedAs([this](sdbus::Result<>&& result) {
            Calls.push_back("connect");
            // So it is when the brush was linked by ComeUp for another program: the call succeeds
            // and no new signal follows.
            if (Connected) return result.returnResults();
            if (!Refusal.empty()) return result.returnError(sdbus::Error("org.bluez.Error.Failed", Refusal));
            connecting = std::make_unique<sdbus::Result<>>(std::move(result));
            if (AnswersEarly) std::exchange(connecting, nullptr)->returnResults();
            if (IsInReach) answers.push_back([this] { ComeUp(); });
        });
        device->registerMethod("Disconnect").onInterface(DeviceInterface).implementedAs([this] {
            Calls.push_back("disconnect");
            // Ends a Connect that is still open. The central gets an error for it although it was
            // the one to call it off, and is expected to keep quiet about that error.
            if (connecting) connecting->returnError(sdbus::Error("org.bluez.Error.Failed", "aborted"));
            connecting.reset();
            Drop();
        });
        device->finishRegistration();
    }

    void ResolveServices() {
        // The name changes from "Molarix" with the first link and stays so after it, as do the
        // service UUIDs.
        name = "MX-1";
        uuids = {UuidOf("0010"), UuidOf("0020")};
        ServicesResolved = true;
        // Three orders are possible. Normally all services are shown before the signal that they
        // are resolved. With ResolvesEarly they follow DiscoveryTime after it. With ShowsOneEarly
        // in addition, the first characteristic comes before the signal, even before the service
        // that it belongs to.
        if (!ResolvesEarly) ShowServices();
        if (ShowsOneEarly) ShowCharacteristic(Characteristics.begin()->first, Characteristics.begin()->second);
        device->emitPropertiesChangedSignal(DeviceInterface, {"Name", "UUIDs", "ServicesResolved"});
        if (ResolvesEarly) discovery.Start(DiscoveryTime, [this] { ShowServices(); });
    }

    void ShowServices() {
        for (const char* handle : {"0010", "0020"}) {
            auto service = sdbus::createObject(*connection, DevicePath() + "/service" + handle);
            service->registerProperty("UUID").onInterface(ServiceInterface).withGetter([handle] {
                return UuidOf(handle);
            });
            service->finishRegistration();
            service->emitInterfacesAddedSignal({ServiceInterface});
            // The object is on the bus only as long as somebody owns it, so it would vanish at the
            // end of the loop body.
            services.push_back(std::move(service));
        }
        ShowCharacteristics();
    }

    void ShowCharacteristics() {
        for (auto& [path, characteristic] : Characteristics) {
            // Skips what ShowsOneEarly has shown, and what earlier rounds have.
            if (characteristic.Object != nullptr) continue;
            ShowCharacteristic(path, characteristic);
            // One for each pass: it queues itself again until a round finds nothing left to show.
            if (ResolvesEarly) return answers.push_back([this] { ShowCharacteristics(); });
        }
    }

    // AA:BB:CC:00:12:34 becomes /org/bluez/hci1/dev_AA_BB_CC_00_12_34, as colons aren't allowed in
    // object paths.
    static std::string DevicePath() {
        std::string name = Address;
        std::ranges::replace(name, ':', '_');
        return AdapterPath + ("/dev_" + name);
    }

    static std::string UuidOf(const std::string& handle) { return "0000" + handle + "-0000-1000-8000-00805f9b34fb"; }

    static void Hide(std::shared_ptr<sdbus::IObject>& object, const char* interface) {
        // Null is fine here: a link may drop before all of its characteristics have been shown.
        if (object != nullptr) object->emitInterfacesRemovedSignal({interface});
        object.reset();
    }

    // The handlers keep a reference to the entry. It stays valid because a std::map doesn't move
    // its entries.
    void ShowCharacteristic(const std::string& path, FakeCharacteristic& shown) {
        shown.Object = sdbus::createObject(*connection, DevicePath() + '/' + path);
        sdbus::IObject& object = *shown.Object;
        Show(object, CharacteristicInterface, "UUID", shown.Uuid);
        Show(object, CharacteristicInterface, "Value", shown.Value);
        Show(object, CharacteristicInterface, "MTU", shown.Mtu);
        object.registerMethod("ReadValue")
            .onInterface(CharacteristicInterface)
            .implementedAs([this, &shown, path](sdbus::Result<std::vector<std::uint8_t>>&& result, Options) {
                // The signal for the value goes out before the answer to the read. The central has
                // to tell it from a notification, and the first test expects "read 4d5856" without
                // a "notified" line.
                Answer(shown, std::move(result), [this, &shown, path] {
                    Notify(path, shown.Value);
                    return shown.Value;
                });
            });
        object.registerMethod("WriteValue")
            .onInterface(CharacteristicInterface)
            .implementedAs([this, &shown](sdbus::Result<>&& result, std::vector<std::uint8_t> value, Options options) {
                Calls.push_back("write " + options["type"].get<std::string>() + ' ' + ToHex(value));
                Answer(shown, std::move(result), [] {});
            });
        // Nothing is kept of the subscription, and Notify signals with or without one, so it is up
        // to the central to pass on only what was subscribed.
        object.registerMethod("StartNotify")
            .onInterface(CharacteristicInterface)
            .implementedAs([this, &shown](sdbus::Result<>&& result) { Answer(shown, std::move(result), [] {}); });
        object.finishRegistration();
        object.emitInterfacesAddedSignal({CharacteristicInterface});
    }

    template <typename Result, typename Work>
    void Answer(const FakeCharacteristic& characteristic, Result&& result, Work work) {
        // Taken when the call arrives, so a test that changes the refusal afterwards doesn't
        // affect a call under way.
        std::string refusal = characteristic.Refusal;
        // Set from the arrival of an operation to its answer a pass later. A central that sends
        // two at once gets an error for the second, which the tests would see as an extra line.
        if (std::exchange(isBusy, true)) refusal = "org.bluez.Error.InProgress";
        // A std::function must be copyable and a result can only be moved, so it is held by a
        // shared pointer.
        const auto shared = std::make_shared<std::decay_t<Result>>(std::forward<Result>(result));
        answers.push_back([this, shared, work, refusal] {
            isBusy = false;
            if (!refusal.empty()) return shared->returnError(sdbus::Error(refusal, ""));
            // Work that returns something, as for a read, gives the answer its value. A refused
            // operation does no work, so a refused read signals no value.
            if constexpr (std::is_void_v<decltype(work())>) {
                work();
                shared->returnResults();
            } else {
                shared->returnResults(work());
            }
        });
    }

    static constexpr const char* AdapterPath = "/org/bluez/hci1";

    std::string address = Address;
    std::string name = "Molarix";
    std::int16_t rssi = 0;  // of what isn't heard
    std::vector<std::string> uuids;
    // Heard as 5402426f: the key with its low byte first, 54 02, and then the two letters, 42 6f.
    std::map<std::uint16_t, sdbus::Variant> manufacturerData = {{0x0254, std::vector<std::uint8_t>{'B', 'o'}}};
    std::vector<std::function<void()>> answers;
    // Set only while a Connect is unanswered.
    std::unique_ptr<sdbus::Result<>> connecting;
    bool isBusy = false;
    Timer discovery;
    std::unique_ptr<sdbus::IObject> oldAdapter;
    std::unique_ptr<sdbus::IObject> adapter;
    std::unique_ptr<sdbus::IObject> device;
    std::vector<std::shared_ptr<sdbus::IObject>> services;
};

// Writes down what the central says.
class Trace final : public BleListener {
public:
    std::vector<std::string> Lines;

    void OnReady() override { Lines.push_back("ready"); }
    void OnShutDown() override { Lines.push_back("shut down"); }
    void OnError(std::string_view text) override { Lines.push_back("error " + std::string(text)); }
    void OnAdvertisement(const BleAdvertisement& heard) override {
        std::string line = fmt::format("heard {} {} {}", heard.Name, heard.Rssi, ToHex(*heard.Data));
        // The services come last, so a brush that was never linked has a line without them.
        for (const std::string& service : heard.Services) line += ' ' + service;
        Lines.push_back(std::move(line));
    }
    void OnConnected(const std::string&) override { Lines.push_back("connected"); }
    void OnServiceDiscovered(const std::string&, const std::string& uuid) override { Lines.push_back(uuid); }
    void OnCharacteristicDiscovered(const BleCharacteristic& found) override {
        // Two spaces set a characteristic apart from a service, whose line is the bare UUID.
        Lines.push_back("  " + found.Characteristic);
    }
    void OnDisconnected(const std::string&) override { Lines.push_back("disconnected"); }
    void OnRead(const BleCharacteristic&, ByteView value) override { Lines.push_back("read " + ToHex(value)); }
    void OnWritten(const BleCharacteristic&) override { Lines.push_back("written"); }
    void OnSubscribed(const BleCharacteristic&) override { Lines.push_back("subscribed"); }
    void OnNotification(const BleCharacteristic&, ByteView value) override {
        Lines.push_back("notified " + ToHex(value));
    }
    void OnMtuChanged(const std::string&, int mtu) override { Lines.push_back("mtu " + std::to_string(mtu)); }
};

class BluezCentralTest : public testing::Test {
protected:
    const BleCharacteristic modelNumber{Address, "00000010-0000-1000-8000-00805f9b34fb",
                                        "00002a24-0000-1000-8000-00805f9b34fb"};
    const BleCharacteristic command{Address, "00000020-0000-1000-8000-00805f9b34fb",
                                    "5402e629-0200-afb1-e511-542660cd3e69"};

    // The order of the members matters: the bus sets the address that the central uses, the fake
    // hooks into the current loop, and the central is destroyed before all that it talks to.
    PrivateBus bus;
    Loop loop{{.FrameRate = 1000}};
    FakeBluez bluez{bus.Address()};
    Trace trace;
    // Takes the place of the system's folder of radio switches. It is empty except where a test
    // fills it.
    const TemporaryFolder radios;
    BluezCentral central{radios.Path()};

    BluezCentralTest() { central.SetListener(&trace); }
    ~BluezCentralTest() override { central.SetListener(nullptr); }

    // The lines said since the last call, once the expected one has come.
    std::vector<std::string> Until(const std::string& last) {
        // Looks through all the lines since the last call, so one that came before the wait counts
        // as well. The whole line must match.
        const auto hasCome = [this, &last] { return std::ranges::find(trace.Lines, last) != trace.Lines.end(); };
        EXPECT_TRUE(loop.RunUntil(hasCome, 10s)) << "never heard: " << last;
        return std::exchange(trace.Lines, {});
    }
    void UntilCalled(const std::string& call) {
        const auto hasCome = [this, &call] { return std::ranges::find(bluez.Calls, call) != bluez.Calls.end(); };
        EXPECT_TRUE(loop.RunUntil(hasCome, 10s)) << "never called: " << call;
        // Drops the other calls too, so a later wait needs a new call, and a test that compares
        // Calls must do it before the next wait.
        bluez.Calls.clear();
    }
    void ConnectBrush() {
        central.Initialise();
        Until("ready");
        central.Connect(Address);
        // Characteristics are reported in the order of their paths, so with the last one all are
        // known. The "connect" stays in Calls.
        Until("  " + command.Characteristic);
    }
};

TEST_F(BluezCentralTest, TalksToABrushFromTheScanToTheDrop) {
    central.Initialise();
    EXPECT_THAT(Until("ready"), ElementsAre("ready"));

    central.StartScan();
    UntilCalled("scan");
    bluez.Advertise(-50);
    EXPECT_THAT(Until("heard Molarix -50 5402426f"), ElementsAre("heard Molarix -50 5402426f"));
    central.StopScan();
    UntilCalled("stop scan");

    central.Connect(Address);
    EXPECT_THAT(Until("  " + command.Characteristic),
                ElementsAre("connected", modelNumber.Service, "  " + modelNumber.Characteristic, command.Service,
                            "  " + command.Characteristic));

    // All at once: the central lets one begin when the one before has ended.
    central.Read(modelNumber);
    central.Subscribe(command);
    central.Write(command, Bytes{1, 2, 0xff});
    central.RequestMtu(Address, 517);
    // The size is the smaller one of 517 asked for and 247 agreed. Any overlap of operations would
    // put an error in between.
    EXPECT_THAT(Until("mtu 247"), ElementsAre("read 4d5856", "subscribed", "written", "mtu 247"));
    // The scan calls are gone since UntilCalled clears the list.
    EXPECT_THAT(bluez.Calls, ElementsAre("connect", "write request 0102ff"));

    // The same value twice must be told twice, and both before the end of the link.
    bluez.Notify("service0020/char0021", {7});
    bluez.Notify("service0020/char0021", {7});
    bluez.Drop();
    EXPECT_THAT(Until("disconnected"), ElementsAre("notified 07", "notified 07", "disconnected"));
}

TEST_F(BluezCentralTest, TellsWhatBluezOnlyRemembersOnceWhatIsAwakeHasHadItsTime) {
    bluez.Advertise(-60);  // while somebody else seeks: BlueZ may not tell of it again
    central.Initialise();
    Until("ready");

    const SteadyTime start = loop.Now();
    central.StartScan();
    const std::string remembered = "heard Molarix -187 5402426f";
    // The -187 was never advertised: the central puts it in place of the -60 that is only
    // remembered.
    EXPECT_THAT(Until(remembered), ElementsAre(remembered)) << "weaker than whatever is heard: it may sleep by now";
    EXPECT_GE(loop.Now() - start, 4s);

    central.StartScan();
    bluez.Advertise(-50);
    // Longer than the four seconds of the first scan, so the line for a remembered brush would
    // have come by now. What comes instead is a second line with the true -50.
    loop.RunFor(4500ms);
    const std::string awake = "heard Molarix -50 5402426f";
    EXPECT_THAT(trace.Lines, ElementsAre(awake, awake)) << "BlueZ may tell only once of what is awake";
}

TEST_F(BluezCentralTest, SaysWhatWentWrong) {
    ConnectBrush();
    FakeCharacteristic& refusing = bluez.Characteristics.at("service0020/char0021");
    // The expected text is the central's own message, a colon and the error of the bus. The two
    // subscriptions differ only in that error, which decides between the messages.
    const struct {
        std::string refusal;
        std::function<void()> call;
        std::string text;
    } cases[] = {
        {"org.bluez.Error.Failed", [this] { central.Read(command); },
         "error Failed to read characteristic: org.bluez.Error.Failed"},
        {"org.bluez.Error.Failed", [this] { central.Write(command, Bytes{1}); },
         "error Failed to write characteristic: org.bluez.Error.Failed"},
        {"org.bluez.Error.NotSupported", [this] { central.Subscribe(command); },
         "error Failed to get notification descriptor: org.bluez.Error.NotSupported"},
        {"org.bluez.Error.Failed", [this] { central.Subscribe(command); },
         "error Descriptor Write Failed: org.bluez.Error.Failed"},
    };
    for (const auto& [refusal, call, text] : cases) {
        refusing.Refusal = refusal;
        call();
        Until(text);
    }
    central.Subscribe({Address, command.Service, "unknown"});
    loop.RunUntil([this] { return !trace.Lines.empty(); });
    // Only the beginning is compared, as the rest is what the bus says to a call without a valid
    // path.
    EXPECT_THAT(trace.Lines, ElementsAre(StartsWith("error Characteristic not found for Subscribe")));
    trace.Lines.clear();

    bluez.Drop();
    Until("disconnected");
    bluez.Refusal = "br-connection-profile-unavailable";
    central.Connect(Address);
    // Here the error carries a message, which is added after its name. The refusals above had an
    // empty one.
    EXPECT_THAT(Until("disconnected"),
                ElementsAre("error Failed to connect: org.bluez.Error.Failed: br-connection-profile-unavailable",
                            "disconnected"));
}

TEST_F(BluezCentralTest, GoesOnWhenTheAdapterIsSwitchedOffAndOn) {
    ConnectBrush();
    // Left running on purpose: the end of the test expects it to be resumed without another
    // StartScan.
    central.StartScan();
    UntilCalled("scan");

    bluez.SwitchPower(false);
    EXPECT_THAT(Until("error Bluetooth LE Not Enabled"), ElementsAre("disconnected", "error Bluetooth LE Not Enabled"));
    central.Connect(Address);
    EXPECT_THAT(Until("disconnected"), ElementsAre(StartsWith("error Failed to connect"), "disconnected"))
        << "every attempt has an end";

    bluez.SwitchPower(true);
    EXPECT_THAT(Until("ready"), ElementsAre("ready"));
    UntilCalled("scan");
}

TEST_F(BluezCentralTest, AsksAgainWhenAScanIsRefused) {
    central.Initialise();
    Until("ready");
    bluez.ScansToRefuse = 1;
    central.StartScan();
    Until("error Scanning failed: org.bluez.Error.InProgress");
    // The refused scan was recorded too, so it has to go before the wait can prove a second
    // attempt.
    bluez.Calls.clear();
    UntilCalled("scan");
    bluez.Advertise();
    Until("heard Molarix -60 5402426f");
}

TEST_F(BluezCentralTest, SwitchesTheAdapterOn) {
    bluez.SwitchPower(false);
    central.Initialise();
    // The loop hasn't run since Initialise, so the fake can't have answered yet. The central has
    // to remember the wish, and must not report the adapter as off in the meantime.
    central.Enable();
    EXPECT_THAT(Until("ready"), ElementsAre("ready"));
}

TEST_F(BluezCentralTest, TellsARadioThatIsOffFromNone) {
    bluez.TakeAdapterAway();  // as some computers do when it is switched off
    std::filesystem::create_directory(radios.Path() / "rfkill0");
    const auto tell = [this](const char* radio) {
        // The temporary stream closes at the end of the statement, so the file is complete before
        // the central looks at it.
        std::ofstream(radios.Path() / "rfkill0/type") << radio << '\n';
        // A new central for each case, as each is to start from nothing. The one of the fixture is
        // never initialised here and adds no lines.
        BluezCentral fresh(radios.Path());
        fresh.SetListener(&trace);
        fresh.Initialise();
        loop.RunUntil([this] { return !trace.Lines.empty(); }, 10s);
        return std::exchange(trace.Lines, {});
    };
    EXPECT_THAT(tell("wlan"), ElementsAre("error Bluetooth LE Not Found"));
    EXPECT_THAT(tell("bluetooth"), ElementsAre("error Bluetooth LE Not Enabled"));
    // Now an adapter is there, so it decides and no longer the radio, whose file still says
    // bluetooth.
    bluez.ShowOldAdapter({{}});
    EXPECT_THAT(tell("bluetooth"), ElementsAre("error Bluetooth LE Not Found")) << "one without Low Energy";
}

TEST_F(BluezCentralTest, SurvivesARestartOfBluez) {
    ConnectBrush();
    bluez.Vanish();
    EXPECT_THAT(Until("error Bluetooth LE Not Found"), ElementsAre("disconnected", "error Bluetooth LE Not Found"));
    bluez.Return();
    EXPECT_THAT(Until("ready"), ElementsAre("ready"));
}

TEST_F(BluezCentralTest, GivesUpABrushThatDoesNotAnswer) {
    bluez.IsInReach = false;
    central.Initialise();
    Until("ready");
    central.Connect(Address);
    UntilCalled("connect");
    central.Disconnect(Address);
    // The fake answers the open Connect with "aborted", yet no error may show: it was the caller
    // who gave up.
    EXPECT_THAT(Until("disconnected"), ElementsAre("disconnected"));
}

TEST_F(BluezCentralTest, WaitsForADeviceThatConnectsAfterTheAnswer) {
    bluez.AnswersEarly = true;
    ConnectBrush();
    // The early answer without a link must not lead to a second attempt.
    EXPECT_THAT(bluez.Calls, ElementsAre("connect"));
    bluez.Drop();
    Until("disconnected");

    bluez.IsInReach = false;
    central.Connect(Address);
    // The call succeeds but no link follows. BluezLink waits three seconds, calls Disconnect and
    // ends, well within the ten seconds of Until.
    EXPECT_THAT(Until("disconnected"), ElementsAre("disconnected")) << "but not for ever";
    bluez.Calls.clear();
}

TEST_F(BluezCentralTest, WaitsForCharacteristicsThatAreShownLate) {
    bluez.ResolvesEarly = true;
    central.Initialise();
    Until("ready");
    // The first round shows everything after the signal, the second one characteristic before it.
    // A central that took this one for the whole would leave out the other.
    for (const bool showsOneEarly : {false, true}) {
        bluez.ShowsOneEarly = showsOneEarly;
        central.Connect(Address);
        EXPECT_THAT(Until("  " + command.Characteristic),
                    ElementsAre("connected", modelNumber.Service, "  " + modelNumber.Characteristic, command.Service,
                                "  " + command.Characteristic))
            << showsOneEarly;
        central.Disconnect(Address);
        Until("disconnected");
    }
}

TEST_F(BluezCentralTest, TakesAnAdapterThatKnowsLowEnergy) {
    const struct {
        std::optional<std::vector<std::string>> Roles;  // of the first adapter
        const char* Call;
    } cases[] = {
        {{{}}, "scan"},
        {{{"peripheral"}}, "scan"},
        {{{"central", "peripheral"}}, "scan with the old one"},
        {std::nullopt, "scan with the old one"},
    };
    for (const auto& [roles, call] : cases) {
        bluez.ShowOldAdapter(roles);
        BluezCentral fresh(radios.Path());
        fresh.SetListener(&trace);
        fresh.Initialise();
        Until("ready");
        fresh.StartScan();
        // The call tells which adapter was taken, as each of them records its scan under a
        // different text.
        UntilCalled(call);
    }
}

// Another program with a brush, until it is killed.
class OtherProgram {
public:
    explicit OtherProgram(const std::string& address) {
        int ends[2];
        if (pipe(ends) != 0) throw std::runtime_error("no pipe");
        process = fork();
        if (process == 0) {
            // The program holds the brush until it dies, so it must not outlive a test that
            // crashes.
            prctl(PR_SET_PDEATHSIG, SIGKILL);
            const DeviceLock lock(address);
            // Closing is the message: the parent has closed its own end, so its read returns at
            // the end of the pipe, and not before the lock has been tried.
            close(ends[1]);
            while (lock.IsHeld()) pause();
            _exit(1);
        }
        // Without this the read below would wait for ever, as the parent itself would keep the
        // pipe open.
        close(ends[1]);
        char end = 0;
        static_cast<void>(read(ends[0], &end, 1));  // which comes as soon as it has the brush
        close(ends[0]);
    }
    ~OtherProgram() {
        // This leaves the process no chance to clean up, so the brush becomes free by its death
        // alone. The wait makes sure of that before the test goes on.
        kill(process, SIGKILL);
        waitpid(process, nullptr, 0);
    }

private:
    pid_t process;
};

TEST_F(BluezCentralTest, LeavesABrushToTheProgramThatHasLinkedItUntilThatIsKilled) {
    std::optional<OtherProgram> other(Address);
    // The link comes up without a call from the central, as if the other program had made it.
    bluez.ComeUp();
    central.Initialise();
    Until("ready");
    central.StartScan();
    UntilCalled("scan");
    bluez.Advertise();
    loop.RunFor(100ms);
    central.Connect(Address);
    // There is no "heard" line either, although the brush has advertised: one that another program
    // has linked isn't offered.
    EXPECT_THAT(Until("disconnected"),
                ElementsAre("error Failed to connect: another program has linked it", "disconnected"));
    central.StopScan();
    UntilCalled("stop scan");
    // The failed attempt must not cut the link of the other program.
    EXPECT_TRUE(bluez.Connected);

    other.reset();
    const SteadyTime start = loop.Now();
    central.StartScan();
    // The strength is 0 because the end of the scan has reset it. The name and the services are
    // known from the link that is still up.
    const std::string found = "heard MX-1 0 5402426f " + modelNumber.Service + ' ' + command.Service;
    EXPECT_THAT(Until(found), ElementsAre(found)) << "nearer than whatever else is heard";
    // Below the four seconds that a brush which is only remembered has to wait.
    EXPECT_LT(loop.Now() - start, 3s) << "and at once";
    central.Connect(Address);
    // Sends a value each time it is asked, while the central is still finding out the
    // characteristics. If every signal put that off, it would never end.
    const auto isKnown = [this] {
        bluez.Notify("service0020/char0021", {7});  // as it did for the other program
        return std::ranges::find(trace.Lines, "  " + command.Characteristic) != trace.Lines.end();
    };
    EXPECT_TRUE(loop.RunUntil(isKnown, 5s));
    trace.Lines.clear();
    central.StopScan();
    central.StartScan();
    loop.RunFor(100ms);
    EXPECT_THAT(trace.Lines, testing::IsEmpty()) << "our own is no news";
}

TEST_F(BluezCentralTest, GoesOnWhenTheBusClosesTheConnection) {
    ConnectBrush();
    central.StartScan();
    UntilCalled("scan");
    // The fake has to leave the loop before its bus goes.
    bluez.Stop();
    bus.Stop();
    EXPECT_THAT(Until("error Bluetooth LE Not Found"), ElementsAre("disconnected", "error Bluetooth LE Not Found"));
    central.Initialise();
    Until("error Bluetooth LE Not Found");

    // Puts its own address in the environment, so the next attempt of the central finds the new
    // bus.
    const PrivateBus next;
    FakeBluez back(next.Address());
    Until("ready");  // by itself
}

TEST_F(BluezCentralTest, LeavesNoLinkBehind) {
    ConnectBrush();
    central.ShutDown();
    EXPECT_THAT(Until("shut down"), ElementsAre("disconnected", "shut down"));
    EXPECT_FALSE(bluez.Connected);

    bluez.Calls.clear();
    // A central that was shut down can be initialised again.
    ConnectBrush();
    // Taking the listener away must end the link as well, though nobody is told.
    central.SetListener(nullptr);
    UntilCalled("disconnect");
}

// Without the fixture, as no daemon is to run: the address leads nowhere, and the central must
// report that instead of throwing.
TEST(BluezCentral, NeedsNoBusToSaySo) {
    setenv("DBUS_SYSTEM_BUS_ADDRESS", "unix:path=/nonexistent", 1);
    Loop loop;
    Trace trace;
    BluezCentral central("/nonexistent");
    central.SetListener(&trace);
    central.Initialise();
    loop.RunUntil([&trace] { return !trace.Lines.empty(); });
    EXPECT_THAT(trace.Lines, ElementsAre("error Bluetooth LE Not Found"));
}

}  // namespace
}  // namespace Engine
