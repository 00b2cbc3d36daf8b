/*
 * Turns the D-Bus traffic of BlueZ into plain maps on the main thread. Open connects, adds the
 * signal matches, starts the reader thread and asks for the whole object tree with Load. Signals
 * and answers are decoded on the reader and travel through Post to the main loop, where Replace,
 * Add, Remove and Change update the mirror before they raise Reloaded or Changed. The reader's
 * callbacks hold the shared Home and not the bus, so what arrives after the bus is gone is
 * dropped. A lost connection leads to Close, which fails the open calls and starts OpenAgain.
 */
#include "engine/ble/BluezBus.h"

#include <utility>

#include "engine/core/Log.h"
#include "engine/core/Waits.h"

namespace Engine {

namespace {

using Variants = std::map<std::string, sdbus::Variant>;

constexpr const char* Service = "org.bluez";
constexpr const char* ObjectManager = "org.freedesktop.DBus.ObjectManager";

// Chooses by the D-Bus signature. Both 16-bit types become int, so PropertyOf<int> reads a signed
// RSSI of -60 as well as an unsigned number. A type that isn't listed gives the empty value, which
// PropertyOf treats like a missing property.
BluezBus::Value Decode(const sdbus::Variant& variant) {
    const std::string type = variant.peekValueType();
    if (type == "b") return variant.get<bool>();
    if (type == "n") return int(variant.get<std::int16_t>());
    if (type == "q") return int(variant.get<std::uint16_t>());
    if (type == "s") return variant.get<std::string>();
    if (type == "o") return std::string(variant.get<sdbus::ObjectPath>());
    if (type == "as") return variant.get<BluezBus::Texts>();
    if (type == "ay") return variant.get<Bytes>();
    if (type == "a{qv}") {
        BluezBus::ManufacturerData data;
        for (const auto& [company, bytes] : variant.get<std::map<std::uint16_t, sdbus::Variant>>()) {
            // The values are variants themselves; an entry that holds something other than bytes
            // is left out, and the rest are kept.
            if (bytes.peekValueType() == "ay") data.emplace(company, bytes.get<Bytes>());
        }
        return data;
    }
    return {};
}

BluezBus::Properties Decode(const Variants& variants) {
    BluezBus::Properties properties;
    for (const auto& [name, variant] : variants) properties.emplace(name, Decode(variant));
    return properties;
}

BluezBus::Interfaces Decode(const std::map<std::string, Variants>& all) {
    BluezBus::Interfaces interfaces;
    for (const auto& [name, variants] : all) interfaces.emplace(name, Decode(variants));
    return interfaces;
}

// Knows two kinds of result: a variant, which is unpacked, and a plain array of bytes, for which
// peekType gives "a" with the contents "y". An answer without a result, or with another type,
// counts as a success with an empty value.
BluezBus::Value DecodeResult(sdbus::Message& answer) {
    if (answer.isEmpty()) return {};
    std::string type;
    std::string contents;
    answer.peekType(type, contents);
    if (type == "v") {
        sdbus::Variant variant;
        answer >> variant;
        return Decode(variant);
    }
    if (type != "a" || contents != "y") return {};
    Bytes bytes;
    answer >> bytes;
    return bytes;
}

}  // namespace

BluezBus::BluezBus() : home(std::make_shared<Home>(Loop::Current(), this)) {}

BluezBus::~BluezBus() {
    // Comes first, so that functions already waiting in the loop find no bus. The reader must have
    // ended before the members go, as it works on the connection, and a thread that is still
    // joinable must not be destroyed.
    home->Bus = nullptr;
    if (connection == nullptr) return;
    connection->leaveEventLoop();
    reader.join();
}

void BluezBus::Open() {
    // Even here Reloaded is raised through the loop, so a caller doesn't hear it from inside its
    // own call.
    if (connection != nullptr) return Post(home, [](BluezBus& bus) { bus.Reloaded.Raise(); });
    try {
        auto opened = sdbus::createSystemBusConnection();
        const auto onSignal = [home = home](sdbus::Message& signal) {
            try {
                OnSignal(home, signal);
            } catch (const std::exception&) {
                LogCaught("Bluetooth service");
            }
        };
        // The matches are in place before Load asks for the objects; a change made between the two
        // would otherwise be missed.
        opened->addMatch("type='signal',sender='org.bluez'", onSignal, sdbus::floating_slot);
        opened->addMatch("type='signal',sender='org.freedesktop.DBus',member='NameOwnerChanged',arg0='org.bluez'",
                         onSignal, sdbus::floating_slot);
        connection = std::move(opened);
        // The thread borrows the connection as a bare pointer. Close and the destructor both join
        // it before the connection is released.
        reader = std::thread([home = home, connection = connection.get()] { Read(home, *connection); });
        Load();
    } catch (const sdbus::Error& error) {
        // OpenAgain comes through here every five seconds while there is no bus, so the warning is
        // logged once.
        if (!std::exchange(hasWarned, true)) Log(LogLevel::Warning, "No system bus: " + error.getMessage());
        // An empty load still sets isLoaded and raises Reloaded, which tells the listeners that
        // the waiting is over.
        Post(home, [](BluezBus& bus) { bus.Replace({}); });
    }
}

void BluezBus::Read(const std::shared_ptr<Home>& home, sdbus::IConnection& connection) {
    try {
        connection.enterEventLoop();
    } catch (const std::exception&) {
        // A normal return follows leaveEventLoop and needs nothing more; an exception means that
        // the connection is lost. Close joins this very thread, so it has to run on the main one.
        Post(home, [](BluezBus& bus) { bus.Close(); });
    }
}

void BluezBus::Close() {
    Log(LogLevel::Warning, "The system bus has closed its connection: Bluetooth is off.");
    reader.join();
    proxies.clear();
    connection.reset();
    // The handlers are taken out first, since one of them may make a new call and so add to the
    // map during the loop. The mirror is emptied before they run, so they already find the objects
    // gone.
    const std::map<int, AnswerHandler> unanswered = std::exchange(calls, {});
    Replace({});
    for (const auto& [number, handler] : unanswered) {
        if (handler != nullptr) handler("org.freedesktop.DBus.Error.Disconnected", {});
    }
    tasks.Start(OpenAgain());
}

Task<> BluezBus::OpenAgain() {
    // Waits before each attempt. Open sets the connection when it succeeds, which ends the loop.
    while (connection == nullptr) {
        co_await Delay(std::chrono::seconds(5));
        Open();
    }
}

const BluezBus::Properties* BluezBus::Find(std::string_view path, std::string_view interface) const {
    const auto object = objects.find(path);
    if (object == objects.end()) return nullptr;
    const auto found = object->second.find(interface);
    return found != object->second.end() ? &found->second : nullptr;
}

void BluezBus::Post(const std::shared_ptr<Home>& home, std::function<void(BluezBus&)> function) {
    home->Loop.Post([home, function = std::move(function)] {
        // The check is made when the function runs, not when it is posted, as the bus may be
        // destroyed in between.
        if (home->Bus != nullptr) function(*home->Bus);
    });
}

std::string BluezBus::TextOf(const sdbus::Error& error) {
    return error.getMessage().empty() ? error.getName() : error.getName() + ": " + error.getMessage();
}

void BluezBus::PostAnswer(const std::shared_ptr<Home>& home, int number, std::string error, Value value) {
    Post(home, [number, error = std::move(error), value = std::move(value)](BluezBus& bus) {
        // Taking the entry out before the handler runs means that a call is answered once. An
        // answer that arrives after Close has failed its call finds no number and is ignored.
        const auto call = bus.calls.extract(number);
        if (!call.empty() && call.mapped() != nullptr) call.mapped()(error, value);
    });
}

sdbus::IProxy& BluezBus::ProxyOf(const std::string& path) {
    // Call catches this and posts it as the answer, so a call made while the bus is closed fails
    // in the same way as one that BlueZ refuses.
    if (connection == nullptr) throw sdbus::Error("org.freedesktop.DBus.Error.Disconnected", "");
    std::unique_ptr<sdbus::IProxy>& proxy = proxies[path];
    if (proxy == nullptr) proxy = sdbus::createProxy(*connection, Service, path);
    return *proxy;
}

void BluezBus::Send(sdbus::IProxy& object, const sdbus::MethodCall& call, int number) {
    // BlueZ looks for a device that does not answer for up to forty seconds.
    constexpr std::chrono::seconds timeout{60};
    object.callMethod(
        call,
        [home = home, number](sdbus::MethodReply& answer, const sdbus::Error* error) {
            if (error != nullptr) return PostAnswer(home, number, TextOf(*error), {});
            try {
                PostAnswer(home, number, {}, DecodeResult(answer));
            } catch (const std::exception& failure) {
                PostAnswer(home, number, failure.what(), {});
            }
        },
        timeout);
}

void BluezBus::OnSignal(const std::shared_ptr<Home>& home, sdbus::Message& signal) {
    const std::string member = signal.getMemberName();
    if (member == "PropertiesChanged") {
        std::string interface;
        Variants changed;
        std::vector<std::string> invalidated;
        signal >> interface >> changed >> invalidated;
        Properties properties = Decode(changed);
        // An invalidated property is present with an empty value, which overwrites the old one in
        // Change and also shows listeners that it has gone.
        for (const std::string& name : invalidated) properties[name] = {};
        Post(home, [path = signal.getPath(), interface, properties = std::move(properties)](BluezBus& bus) {
            bus.Change(path, interface, properties);
        });
    } else if (member == "InterfacesAdded") {
        sdbus::ObjectPath path;
        std::map<std::string, Variants> added;
        signal >> path >> added;
        Post(home, [path, interfaces = Decode(added)](BluezBus& bus) { bus.Add(path, interfaces); });
    } else if (member == "InterfacesRemoved") {
        sdbus::ObjectPath path;
        std::vector<std::string> removed;
        signal >> path >> removed;
        Post(home, [path, removed](BluezBus& bus) {
            for (const std::string& interface : removed) bus.Remove(path, interface);
        });
    } else if (member == "NameOwnerChanged") {
        std::string name;
        std::string before;
        std::string owner;
        signal >> name >> before >> owner;
        // An empty new owner means that the service has left the bus. With an owner it has started
        // or been replaced, and its objects are read afresh.
        Post(home, [isGone = owner.empty()](BluezBus& bus) { isGone ? bus.Replace({}) : bus.Load(); });
    }
}

void BluezBus::Load() {
    sdbus::IProxy& root = ProxyOf("/");
    root.callMethod(root.createMethodCall(ObjectManager, "GetManagedObjects"),
                    [home = home](sdbus::MethodReply& answer, const sdbus::Error* error) {
                        std::map<sdbus::ObjectPath, std::map<std::string, Variants>> all;
                        // After an error the map stays empty and is posted all the same, so a
                        // refusal or a missing service also ends in Reloaded.
                        if (error == nullptr) answer >> all;
                        Objects objects;
                        for (const auto& [path, interfaces] : all) objects.emplace(path, Decode(interfaces));
                        const bool isRefused =
                            error != nullptr && error->getName() == "org.freedesktop.DBus.Error.AccessDenied";
                        Post(home, [objects = std::move(objects), isRefused](BluezBus& bus) {
                            bus.isRefused = isRefused;
                            bus.Replace(objects);
                        });
                    });
}

void BluezBus::Replace(Objects loaded) {
    objects = std::move(loaded);
    // Set for an empty load too: it means that the question has been answered, not that there are
    // objects.
    isLoaded = true;
    Reloaded.Raise();
}

void BluezBus::Add(const std::string& path, Interfaces added) {
    for (auto& [interface, properties] : added) {
        objects[path][interface] = properties;
        Changed.Raise(path, interface, properties);
    }
}

void BluezBus::Remove(const std::string& path, const std::string& interface) {
    const auto object = objects.find(path);
    if (object == objects.end()) return;
    object->second.erase(interface);
    // An object without interfaces is dropped, so the mirror keeps no empty paths. Listeners then
    // get the interface with no properties at all, and Find no longer knows it.
    if (object->second.empty()) objects.erase(object);
    Changed.Raise(path, interface, {});
}

void BluezBus::Change(const std::string& path, const std::string& interface, const Properties& changed) {
    const auto object = objects.find(path);
    // A change to an object that isn't mirrored is dropped without an event. Otherwise the values
    // are merged, as a signal carries just the properties that changed.
    if (object == objects.end()) return;
    Properties& properties = object->second[interface];
    for (const auto& [name, value] : changed) properties.insert_or_assign(name, value);
    Changed.Raise(path, interface, changed);
}

}  // namespace Engine
