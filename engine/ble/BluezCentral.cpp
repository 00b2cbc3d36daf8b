/*
 * Drives one adapter through the mirror in BluezBus and reports to the listener. Changes on the
 * bus arrive in UpdateAdapter, which picks the adapter and tells of its coming and going, or in
 * OnChanged, which passes device changes to the scan and to the link that owns the path. Scanning
 * keeps what is wanted apart from what BlueZ was told last, and UpdateDiscovery brings the two
 * together one request at a time. Each connection is a BluezLink in the map of links, to which the
 * GATT calls are forwarded, and ShutDown is complete when that map is empty.
 */
#include "engine/ble/BluezCentral.h"

#include <algorithm>
#include <fstream>
#include <ranges>
#include <utility>
#include <vector>

#include "engine/ble/DeviceLock.h"
#include "engine/core/Loop.h"
#include "engine/core/Text.h"

namespace Engine {

namespace {

constexpr const char* AdapterInterface = "org.bluez.Adapter1";
constexpr const char* DeviceInterface = "org.bluez.Device1";

constexpr int RssiOfLinked = 0;            // it isn't heard, but stronger than whatever is
constexpr int WeaknessOfRemembered = 127;  // it may sleep by now, so whatever is heard goes first

// Longer than somebody insists on the device that he had last (3 s), as that may be the one that sleeps; and
// shorter than a scan (6 s).
constexpr Duration BeforeRemembered = std::chrono::seconds(4);
// The pause before a refused scan is asked for again.
constexpr Duration BetweenRefusals = std::chrono::seconds(1);

// Manufacturer data as it was on the air: the company id, little-endian, and its bytes.
std::optional<Bytes> FirstRecord(const BluezBus::ManufacturerData& data) {
    if (data.empty()) return std::nullopt;
    // The map is sorted, so of several records the one with the lowest company id is told. Company
    // 0x0102 with the byte 05 becomes 02 01 05.
    const auto& [company, bytes] = *data.begin();
    return ByteWriter().Little(company).Append(bytes).Take();
}

// A null device gives empty fields, and an Rssi of 0 stands for a device that BlueZ has no signal
// strength for. Callers rely on both to pass over objects that aren't devices.
BleAdvertisement Describe(const BluezBus::Properties* device) {
    BleAdvertisement shown{PropertyOf<std::string>(device, "Address"), PropertyOf<std::string>(device, "Name"),
                           PropertyOf<int>(device, "RSSI"),
                           FirstRecord(PropertyOf<BluezBus::ManufacturerData>(device, "ManufacturerData")),
                           PropertyOf<BluezBus::Texts>(device, "UUIDs")};
    std::ranges::transform(shown.Services, shown.Services.begin(), ToLower);
    return shown;
}

// An old adapter may know no Low Energy; an old BlueZ doesn't say which.
bool KnowsLowEnergy(const BluezBus::Properties& adapter) {
    const auto roles = PropertyOf<BluezBus::Texts>(&adapter, "Roles");
    return !adapter.contains("Roles") || std::ranges::find(roles, "central") != roles.end();
}

}  // namespace

BluezCentral::BluezCentral(std::filesystem::path radios) : radios(std::move(radios)) {
    bus.Reloaded.Add(this, &BluezCentral::UpdateAdapter);
    bus.Changed.Add(this, &BluezCentral::OnChanged);
}

BluezCentral::~BluezCentral() = default;

void BluezCentral::SetListener(BleListener* newListener) {
    // The links were made with a reference to the old listener, so they must not outlive it.
    links.clear();
    listener = newListener;
}

void BluezCentral::Initialise() {
    isInitialised = true;
    // Makes UpdateAdapter report again even if the adapter is the same as before.
    isTold = false;
    bus.Open();
}

void BluezCentral::Enable() {
    // Before Initialise the wish is merely remembered; UpdateAdapter acts on it once the bus is
    // loaded.
    shallSwitchOn = true;
    if (isInitialised) bus.Open();
}

void BluezCentral::ShutDown() {
    isInitialised = false;
    isShuttingDown = true;
    SetScanning(false);
    DisconnectAll();
    // Needed when there are no links, as then no ending link would call FinishShutDown. Posting it
    // keeps OnShutDown from being heard inside this call.
    Loop::Current().Post([central = Ref<BluezCentral>(this)] {
        if (central) central->FinishShutDown();
    });
}

void BluezCentral::FinishShutDown() {
    // Called after each link that ends as well, but goes on only when a shutdown is pending and
    // the last link has gone.
    if (!isShuttingDown || !links.empty()) return;
    isShuttingDown = false;
    if (listener != nullptr) listener->OnShutDown();
    // UpdateAdapter does nothing during a shutdown. If Initialise was called meanwhile, this makes
    // up for it.
    UpdateAdapter();
}

void BluezCentral::UpdateAdapter() {
    if (!isInitialised || isShuttingDown || !bus.IsLoaded() || listener == nullptr) return;
    std::string found = FindAdapter(true);
    // The wish is used up by one attempt. When a request was sent, nothing is told yet: success
    // comes back as a change of the adapter, and failure through the handler in SwitchOn, and
    // either leads here again.
    if (found.empty() && std::exchange(shallSwitchOn, false) && SwitchOn()) return;
    shallSwitchOn = false;

    const bool hasChanged = adapter != found;
    const bool canBeOn = !found.empty() || !FindAdapter(false).empty() || HasHiddenRadio();
    // The adapter in use may stay empty while the reason changes. If a switched-off adapter is
    // plugged in after NotFound was told, this lets NotEnabled follow.
    if (std::exchange(hasAdapter, canBeOn) != canBeOn) isTold = false;
    if (!hasChanged && isTold) return;
    isTold = true;
    if (hasChanged) {
        adapter = std::move(found);
        // The new adapter has been asked for nothing yet; a scan that is still wanted is started
        // on it by UpdateDiscovery below.
        isDiscovering = false;
        const auto addresses = links | std::views::keys;
        // The addresses are copied and the links cleared before anybody is told, so a listener
        // that connects again at once isn't turned away by the old entry.
        const std::vector<std::string> dropped(addresses.begin(), addresses.end());
        links.clear();
        for (const std::string& address : dropped) listener->OnDisconnected(address);
    }
    if (adapter.empty()) {
        listener->OnError(bus.IsRefused() ? BleErrorText::NotAuthorized
                          : hasAdapter    ? BleErrorText::NotEnabled
                                          : BleErrorText::NotFound);
    } else {
        listener->OnReady();
        UpdateDiscovery();
    }
}

// The adapter in use comes first.
std::string BluezCentral::FindAdapter(bool isOn) const {
    const auto suits = [this, isOn](const std::string& path) {
        const BluezBus::Properties* properties = bus.Find(path, AdapterInterface);
        return properties != nullptr && KnowsLowEnergy(*properties) && PropertyOf<bool>(properties, "Powered") == isOn;
    };
    // Staying with the current adapter keeps its links when a second one is switched on. An empty
    // path is not found on the bus and so doesn't suit.
    if (suits(adapter)) return adapter;
    const auto paths = bus.GetObjects() | std::views::keys;
    const auto found = std::ranges::find_if(paths, suits);
    return found != paths.end() ? *found : std::string();
}

// Some computers take the whole adapter off the bus when its radio is switched off.
bool BluezCentral::HasHiddenRadio() const {
    const auto isAdapter = [](const auto& object) { return object.second.contains(AdapterInterface); };
    if (std::ranges::any_of(bus.GetObjects(), isAdapter)) return false;
    // With an error code a missing folder gives an empty listing instead of an exception.
    std::error_code none;
    return std::ranges::any_of(std::filesystem::directory_iterator(radios, none), [](const auto& radio) {
        std::string type;
        std::getline(std::ifstream(radio.path() / "type"), type);
        return type == "bluetooth";
    });
}

// Tells whether a request was sent, not whether the adapter is on.
bool BluezCentral::SwitchOn() {
    const std::string off = FindAdapter(false);
    if (off.empty()) return false;
    bus.Call(
        off, "org.freedesktop.DBus.Properties", "Set",
        [central = Ref<BluezCentral>(this)](const std::string& error, const BluezBus::Value&) {
            if (central && !error.empty()) central->UpdateAdapter();
        },
        std::string(AdapterInterface), std::string("Powered"), sdbus::Variant(true));
    return true;
}

void BluezCentral::OnChanged(const std::string& path, const std::string& interface,
                             const BluezBus::Properties& changed) {
    if (interface == AdapterInterface) return UpdateAdapter();
    // Comes before the search for the link, because a listener may connect or disconnect when it
    // hears the advertisement.
    if (interface == DeviceInterface && isScanning) ReportAdvertisement(path, changed);
    const auto link = std::ranges::find_if(links, [&path](const auto& entry) { return entry.second->Owns(path); });
    if (link != links.end()) link->second->OnChanged(path, interface, changed);
}

void BluezCentral::StartScan() {
    awake.clear();
    // Two reports are planned: the one posted below can tell just the linked devices, as this
    // timer is still running; the one after four seconds adds those that BlueZ remembers.
    patience.Start(BeforeRemembered, [this] { ReportKnownDevices(); });
    SetScanning(isInitialised);
    Loop::Current().Post([central = Ref<BluezCentral>(this)] {
        if (central) central->ReportKnownDevices();
    });
}

// What is linked does not advertise: BlueZ keeps the links of a program that was killed, and those that
// somebody has made in the settings of the desktop. What was heard there, it may not tell again for a while;
// so that is told later, and once more if it has been heard by then.
void BluezCentral::ReportKnownDevices() {
    // Nothing is lost by returning while BlueZ is busy, as its answer to the start calls this
    // again.
    if (!isScanning || !isDiscovering || isDiscoveryBusy) return;
    const auto keys = bus.GetObjects() | std::views::keys;
    const std::vector<std::string> paths(keys.begin(), keys.end());  // a listener may change them
    for (const std::string& path : paths) {
        const BluezBus::Properties* device = bus.Find(path, DeviceInterface);
        const bool isLinked = PropertyOf<bool>(device, "Connected");
        BleAdvertisement known = Describe(device);
        // The slash matters: without it the adapter hci1 would also claim the devices of hci10.
        if (!path.starts_with(adapter + '/')) continue;
        if (!isLinked && (known.Rssi == 0 || patience.IsRunning())) continue;
        if (DeviceLock::IsTaken(known.Address)) continue;
        // A remembered -60 is told as -187, below whatever is really heard. A device that this
        // scan has heard keeps its own value.
        if (!awake.contains(known.Address)) known.Rssi -= WeaknessOfRemembered;
        if (isLinked) known.Rssi = RssiOfLinked;
        if (isLinked && !known.Data) known.Data.emplace();
        // Asked in each round, since the listener may be taken away while it hears of a device.
        if (listener == nullptr) return;
        listener->OnAdvertisement(known);
    }
}

void BluezCentral::SetScanning(bool scanning) {
    isScanning = scanning;
    UpdateDiscovery();
}

// BlueZ refuses to start while it is still stopping, so it is told one thing at a time.
void BluezCentral::UpdateDiscovery() {
    // A wish that changes while a request is open waits for the answer. If the scan is stopped
    // during StartDiscovery, the answer finds the two flags different and sends StopDiscovery.
    if (adapter.empty() || isDiscoveryBusy || isDiscovering == isScanning) return;
    nextTry.Stop();
    isDiscovering = isScanning;
    isDiscoveryBusy = true;
    const auto onAnswer = [central = Ref<BluezCentral>(this)](const std::string& error, const BluezBus::Value&) {
        if (!central) return;
        central->isDiscoveryBusy = false;
        // A refused stop is not repeated: the scan counts as ended, and UpdateDiscovery goes on
        // from there.
        if (error.empty() || !central->isDiscovering) {
            central->UpdateDiscovery();
            return central->ReportKnownDevices();
        }
        // Without this the flags would be equal and the next try would do nothing. If the scan has
        // been stopped by then, they are equal and it rightly ends there.
        central->isDiscovering = false;
        central->nextTry.Start(BetweenRefusals, [central] { central->UpdateDiscovery(); });
        if (central->listener != nullptr) central->listener->OnError("Scanning failed: " + error);
    };
    if (isScanning) {
        // Every advertisement counts, also one that says nothing new.
        const std::map<std::string, sdbus::Variant> filter = {{"Transport", std::string("le")},
                                                              {"DuplicateData", true}};
        // Sent without a handler, so discovery is started even if BlueZ doesn't accept the filter.
        bus.Call(adapter, AdapterInterface, "SetDiscoveryFilter", {}, filter);
    }
    bus.Call(adapter, AdapterInterface, isScanning ? "StartDiscovery" : "StopDiscovery", onAnswer);
}

void BluezCentral::ReportAdvertisement(const std::string& path, const BluezBus::Properties& changed) {
    // These two properties mark an advertisement; a change of the name or the connection alone
    // does not. The description is taken from the mirror, as the change holds just the new values.
    if (!changed.contains("RSSI") && !changed.contains("ManufacturerData")) return;
    const BluezBus::Properties* device = bus.Find(path, DeviceInterface);
    const BleAdvertisement heard = Describe(device);
    if (heard.Rssi == 0 || !path.starts_with(adapter + '/') || listener == nullptr) return;  // not heard at present
    awake.insert(heard.Address);
    // A device with a link here is told without asking the lock; others are left out while the
    // lock is taken.
    if (links.contains(heard.Address) || !DeviceLock::IsTaken(heard.Address)) listener->OnAdvertisement(heard);
}

void BluezCentral::Connect(const std::string& address) {
    if (listener == nullptr || links.contains(address)) return;
    auto link = std::make_unique<BluezLink>(bus, *listener, isInitialised ? adapter : "", address);
    link->Ended.Add(this, &BluezCentral::OnLinkEnded);
    links.emplace(address, std::move(link));
}

void BluezCentral::OnLinkEnded(const std::string& address) {
    links.erase(address);
    listener->OnDisconnected(address);
    // The last link to end completes a shutdown that waits for it.
    FinishShutDown();
}

void BluezCentral::Disconnect(const std::string& address) {
    if (BluezLink* link = LinkTo(address)) link->Disconnect();
}

void BluezCentral::DisconnectAll() {
    for (const auto& link : links | std::views::values) link->Disconnect();
}

void BluezCentral::Read(const BleCharacteristic& characteristic) {
    if (BluezLink* link = LinkTo(characteristic.Address)) link->Read(characteristic);
}

void BluezCentral::Write(const BleCharacteristic& characteristic, ByteView value) {
    if (BluezLink* link = LinkTo(characteristic.Address)) link->Write(characteristic, value);
}

void BluezCentral::Subscribe(const BleCharacteristic& characteristic) {
    if (BluezLink* link = LinkTo(characteristic.Address)) link->Subscribe(characteristic);
}

void BluezCentral::RequestMtu(const std::string& address, int size) {
    if (BluezLink* link = LinkTo(address)) link->RequestMtu(size);
}

// Gives null for an address without a link, and the calls above then do nothing and report
// nothing.
BluezLink* BluezCentral::LinkTo(const std::string& address) const {
    const auto link = links.find(address);
    return link != links.end() ? link->second.get() : nullptr;
}

}  // namespace Engine
