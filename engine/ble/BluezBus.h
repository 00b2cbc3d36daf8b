#pragma once

#include <sdbus-c++/sdbus-c++.h>

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <thread>
#include <variant>
#include <vector>

#include "engine/core/Bytes.h"
#include "engine/core/Event.h"
#include "engine/core/Loop.h"
#include "engine/core/Ref.h"
#include "engine/core/Task.h"

namespace Engine {

// A mirror of the objects by which BlueZ, the system's Bluetooth service, shows its adapters,
// devices and their characteristics, and the way to call their methods.
//
// The bus is read on a thread of its own, which does nothing but turn messages into plain
// values. These are posted to the main thread in the order in which they came, answers and
// changes alike. When the bus closes the connection, all objects are gone until it is back.
class BluezBus final : public Tracked {
public:
    using Texts = std::vector<std::string>;
    using ManufacturerData = std::map<std::uint16_t, Bytes>;  // by company id
    using Value = std::variant<std::monostate, bool, int, std::string, Texts, Bytes, ManufacturerData>;
    using Properties = std::map<std::string, Value, std::less<>>;
    using Interfaces = std::map<std::string, Properties, std::less<>>;
    using Objects = std::map<std::string, Interfaces, std::less<>>;

    // The value is that of the call's first result. The error is empty after a success; else its name
    // comes first, and then what BlueZ says of it.
    using AnswerHandler = std::function<void(const std::string& error, const Value& value)>;

    BluezBus();
    ~BluezBus();

    // The objects have been read afresh, or are all gone because the service is.
    Event<> Reloaded;
    // Path, interface and the properties with a new value; one that has none any more is empty.
    Event<std::string, std::string, Properties> Changed;

    // Does nothing when the bus is open. Reloaded follows in any case.
    void Open();
    bool IsLoaded() const { return isLoaded; }
    bool IsRefused() const { return isRefused; }  // the system denies us the service

    const Objects& GetObjects() const { return objects; }
    const Properties* Find(std::string_view path, std::string_view interface) const;

    // The answer comes later, also when the call cannot even be sent. Without a handler nobody
    // hears it.
    template <typename... Args>
    void Call(const std::string& path, const char* interface, const char* method, AnswerHandler handler,
              const Args&... args) {
        const int number = ++lastCall;
        calls.emplace(number, std::move(handler));
        try {
            sdbus::IProxy& object = ProxyOf(path);
            sdbus::MethodCall call = object.createMethodCall(interface, method);
            static_cast<void>((call << ... << args));
            Send(object, call, number);
        } catch (const sdbus::Error& error) {
            PostAnswer(home, number, TextOf(error), {});
        }
    }

private:
    // The way from the bus's thread back to the main one, where alone the pointer is touched.
    struct Home {
        Engine::Loop& Loop;
        BluezBus* Bus;
    };
    static void Post(const std::shared_ptr<Home>& home, std::function<void(BluezBus&)> function);
    static std::string TextOf(const sdbus::Error& error);
    static void PostAnswer(const std::shared_ptr<Home>& home, int number, std::string error, Value value);
    static void Read(const std::shared_ptr<Home>& home, sdbus::IConnection& connection);
    static void OnSignal(const std::shared_ptr<Home>& home, sdbus::Message& signal);

    sdbus::IProxy& ProxyOf(const std::string& path);
    void Send(sdbus::IProxy& object, const sdbus::MethodCall& call, int number);
    void Close();
    Task<> OpenAgain();
    void Load();
    void Replace(Objects loaded);
    void Add(const std::string& path, Interfaces added);
    void Remove(const std::string& path, const std::string& interface);
    void Change(const std::string& path, const std::string& interface, const Properties& changed);

    std::shared_ptr<Home> home;
    std::unique_ptr<sdbus::IConnection> connection;
    std::thread reader;
    std::map<std::string, std::unique_ptr<sdbus::IProxy>> proxies;
    std::map<int, AnswerHandler> calls;
    int lastCall = 0;
    Objects objects;
    bool isLoaded = false;
    bool isRefused = false;
    bool hasWarned = false;
    TaskScope tasks;
};

// The property's value, or the type's empty one when it has none of that type.
template <typename T>
T PropertyOf(const BluezBus::Properties* properties, std::string_view name) {
    if (properties == nullptr) return {};
    const auto found = properties->find(name);
    const T* value = found != properties->end() ? std::get_if<T>(&found->second) : nullptr;
    return value != nullptr ? *value : T();
}

}  // namespace Engine
