/*
 * Carries one link to a device from the Connect call in the constructor to its end, by calls to
 * BlueZ and by what BlueZ shows of its objects. Answers and property changes both lead to Update,
 * which decides from the current state whether the link is up, still awaited or over. When the
 * services have settled they are reported once, and the paths of the characteristics are kept for
 * the operations. Reads, writes, subscriptions and size requests wait in a queue in which only the
 * front one is under way.
 */
#include "engine/ble/BluezLink.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "engine/core/Text.h"

namespace Engine {

namespace {

constexpr const char* DeviceInterface = "org.bluez.Device1";
constexpr const char* ServiceInterface = "org.bluez.GattService1";
constexpr const char* CharacteristicInterface = "org.bluez.GattCharacteristic1";

// The least that Bluetooth LE guarantees, used when BlueZ tells no size.
constexpr int SmallestMtu = 23;
// How long the device may take to change after the last open call has been answered.
constexpr Duration ChangeTime = std::chrono::seconds(3);
constexpr Duration SettlingTime = std::chrono::milliseconds(200);

using Options = std::map<std::string, sdbus::Variant>;

std::string WithDetails(std::string_view text, const std::string& details) {
    return std::string(text) + ": " + details;
}

std::string DevicePath(const std::string& adapter, std::string address) {
    std::ranges::replace(address, ':', '_');
    return adapter + "/dev_" + address;
}

}  // namespace

// What isn't ours is sought where nothing is, so that every attempt ends in the same way.
BluezLink::BluezLink(BluezBus& bus, BleListener& listener, const std::string& adapter, std::string address)
    : bus(bus),
      listener(listener),
      address(std::move(address)),
      lock(this->address),
      path(DevicePath(lock.IsHeld() ? adapter : "", this->address)) {
    // If another program holds the lock, the path is "/dev_AA_BB_..." without an adapter. The call
    // fails there, and no later Disconnect can reach the device of that program.
    CallDevice("Connect");
}

BluezLink::~BluezLink() {
    // Also while a connection is only under way, as it could otherwise come up with nobody left to
    // end it.
    if (openCalls > 0 || change.IsRunning() || IsConnected()) bus.Call(path, DeviceInterface, "Disconnect", {});
}

void BluezLink::Disconnect() {
    // Set before the call, so that an open Connect which fails because of it is not reported as an
    // error.
    isClosing = true;
    CallDevice("Disconnect");
}

bool BluezLink::IsConnected() const {
    return PropertyOf<bool>(bus.Find(path, DeviceInterface), "Connected");
}

void BluezLink::CallDevice(const char* method) {
    // There can be two: a Disconnect may be sent while the Connect is still open. Only the last
    // answer starts the timer.
    ++openCalls;
    change.Stop();
    bus.Call(path, DeviceInterface, method,
             [link = Ref<BluezLink>(this)](const std::string& error, const BluezBus::Value&) {
                 // The link may have been destroyed before the answer comes.
                 if (!link) return;
                 --link->openCalls;
                 link->isRefused = !error.empty();
                 if (link->isRefused && !link->isClosing) {
                     const std::string& reason = link->lock.IsHeld() ? error : "another program has linked it";
                     link->listener.OnError(WithDetails(BleErrorText::ConnectFailed, reason));
                 }
                 // Must come before Update, which ends the link unless this timer runs or a
                 // refusal makes waiting pointless.
                 if (link->openCalls == 0) link->change.Start(ChangeTime, [link] { link->GiveUp(); });
                 link->Update();
             });
}

// While a call is open the device may yet connect, so the link ends only after it.
void BluezLink::Update() {
    if (isClosing || !IsConnected()) {
        if (openCalls == 0 && !IsChangeAwaited()) End();
        return;
    }
    change.Stop();
    // Told once for each link, however often the device changes.
    if (!std::exchange(isUp, true)) listener.OnConnected(address);
    // A timer that runs is left alone, or frequent changes of the device would put the report off
    // again and again.
    if (!settling.IsRunning()) Settle();
}

// BlueZ answers a call before it shows what has become of the device.
bool BluezLink::IsChangeAwaited() const {
    // Opening waits until the link has been up, closing until it is down. A link that was up and
    // drops is therefore not waited for and ends at once.
    return change.IsRunning() && !isRefused && (isClosing ? IsConnected() : !isUp);
}

void BluezLink::GiveUp() {
    // The first time it gives up connecting and asks for a Disconnect. If that changes nothing
    // either, the second time ends the link even if the device still shows as connected.
    isClosing ? End() : Disconnect();
}

bool BluezLink::AreServicesResolved() const {
    return PropertyOf<bool>(bus.Find(path, DeviceInterface), "ServicesResolved");
}

// BlueZ may call the services resolved before it shows all of them, and then shows one after the other.
void BluezLink::Settle() {
    if (!isDiscovered && AreServicesResolved()) settling.Start(SettlingTime, [this] { ReportServices(); });
}

// An object lies below the one that it belongs to: a characteristic below its service, and that
// below its device.
void BluezLink::ReportServices() {
    // The link may have dropped while the timer ran.
    if (!AreServicesResolved()) return;
    const std::string below = path + '/';
    // The objects are sorted by path, so all that lie below the device follow one another from
    // here, and the first with another beginning ends them.
    const auto objects = std::ranges::subrange(bus.GetObjects().lower_bound(below), bus.GetObjects().end()) |
                         std::views::take_while([&below](const auto& each) { return each.first.starts_with(below); });
    // Without a single characteristic the link stays undiscovered, and the next one that shows up
    // starts the timer again.
    isDiscovered =
        std::ranges::any_of(objects, [](const auto& each) { return each.second.contains(CharacteristicInterface); });
    if (!isDiscovered) return;

    // A path sorts before the longer ones that begin with it, so service0010 comes before
    // service0010/char0011 and this holds the right service for each characteristic.
    std::string service;
    for (const std::string& objectPath : objects | std::views::keys) {
        if (const auto* properties = bus.Find(objectPath, ServiceInterface)) {
            // BlueZ may show capitals, while comparing with the caller's UUIDs needs one form.
            service = ToLower(PropertyOf<std::string>(properties, "UUID"));
            listener.OnServiceDiscovered(address, service);
        } else if (const auto* properties = bus.Find(objectPath, CharacteristicInterface)) {
            const BleCharacteristic id{address, service, ToLower(PropertyOf<std::string>(properties, "UUID"))};
            characteristics[objectPath].Id = id;
            listener.OnCharacteristicDiscovered(id);
        }
    }
}

void BluezLink::OnChanged(const std::string& object, const std::string& interface,
                          const BluezBus::Properties& changed) {
    if (object == path && interface == DeviceInterface) return Update();
    // A UUID among the changes means that the characteristic has just been shown. Mere values must
    // not put the report off.
    if (interface == CharacteristicInterface && changed.contains("UUID")) return Settle();
    const auto found = characteristics.find(object);
    const auto value = changed.find("Value");
    // A value that was only read shows up here too.
    if (found == characteristics.end() || !found->second.IsSubscribed || value == changed.end()) return;
    if (const Bytes* bytes = std::get_if<Bytes>(&value->second)) listener.OnNotification(found->second.Id, *bytes);
}

void BluezLink::Read(const BleCharacteristic& characteristic) {
    Enqueue([this, characteristic] {
        bus.Call(PathOf(characteristic), CharacteristicInterface, "ReadValue",
                 Last([this, characteristic](const std::string& error, const BluezBus::Value& value) {
                     // An error brings no bytes, so this tells failure from success. An empty
                     // value is still a value.
                     const Bytes* bytes = std::get_if<Bytes>(&value);
                     if (bytes == nullptr) return listener.OnError(WithDetails(BleErrorText::ReadFailed, error));
                     listener.OnRead(characteristic, *bytes);
                 }),
                 Options());
    });
}

void BluezLink::Write(const BleCharacteristic& characteristic, ByteView value) {
    // The caller's bytes may be gone by the time the operation gets its turn, so they are copied.
    Enqueue([this, characteristic, value = Copy(value)] {
        bus.Call(PathOf(characteristic), CharacteristicInterface, "WriteValue",
                 Last([this, characteristic](const std::string& error, const BluezBus::Value&) {
                     if (!error.empty()) return listener.OnError(WithDetails(BleErrorText::WriteFailed, error));
                     listener.OnWritten(characteristic);
                 }),
                 value, Options{{"type", std::string("request")}});
    });
}

void BluezLink::Subscribe(const BleCharacteristic& characteristic) {
    Enqueue([this, characteristic] {
        const std::string subscribed = PathOf(characteristic);
        // Marked before the call, as a first value may arrive before the answer. An unknown
        // characteristic has no path, and an entry for it would end up in the map under an empty
        // one.
        if (!subscribed.empty()) characteristics[subscribed].IsSubscribed = true;
        bus.Call(subscribed, CharacteristicInterface, "StartNotify",
                 Last([this, characteristic, subscribed](const std::string& error, const BluezBus::Value&) {
                     // BlueZ renews the subscriptions of an earlier link by itself.
                     if (error.empty() || error.starts_with("org.bluez.Error.InProgress")) {
                         return listener.OnSubscribed(characteristic);
                     }
                     const std::string_view text = subscribed.empty() ? BleErrorText::NotFoundForSubscribe
                                                   : error.starts_with("org.bluez.Error.NotSupported")
                                                       ? BleErrorText::SubscribeFailed
                                                       : BleErrorText::DescriptorWriteFailed;
                     listener.OnError(WithDetails(text, error));
                 }));
    });
}

// BlueZ agrees with the device on the largest size by itself, so the answer is known already.
void BluezLink::RequestMtu(int size) {
    Enqueue([this, size] {
        // Any characteristic will do, as the size belongs to the link.
        const std::string any = characteristics.empty() ? std::string() : characteristics.begin()->first;
        bus.Call(any, "org.freedesktop.DBus.Properties", "Get",
                 Last([this, size](const std::string&, const BluezBus::Value& value) {
                     const int* agreed = std::get_if<int>(&value);
                     // Asked for 517 with 247 agreed it tells 247, and without an answer 23.
                     listener.OnMtuChanged(address, std::min(size, agreed != nullptr ? *agreed : SmallestMtu));
                 }),
                 std::string(CharacteristicInterface), std::string("MTU"));
    });
}

// Called when an operation begins, not when it is queued. For an unknown characteristic the path
// is empty and the call fails, which still moves the queue on.
std::string BluezLink::PathOf(const BleCharacteristic& characteristic) const {
    const auto found = std::ranges::find_if(
        characteristics, [&characteristic](const auto& entry) { return entry.second.Id == characteristic; });
    return found != characteristics.end() ? found->first : std::string();
}

void BluezLink::Enqueue(std::function<void()> operation) {
    operations.push_back(std::move(operation));
    // The operation stays in front until it is answered, so a size of one means that nothing else
    // is under way.
    if (operations.size() == 1) operations.front()();
}

// Each operation must pass its answer through this exactly once, or the queue would stop or skip
// one.
BluezBus::AnswerHandler BluezLink::Last(BluezBus::AnswerHandler handler) {
    return [link = Ref<BluezLink>(this), handler = std::move(handler)](const std::string& error,
                                                                       const BluezBus::Value& value) {
        if (!link) return;
        link->operations.pop_front();
        if (!link->operations.empty()) link->operations.front()();
        // Comes last, since the listener may let go of the link in response and nothing here
        // touches it afterwards.
        handler(error, value);
    };
}

}  // namespace Engine
