#pragma once

#include <deque>
#include <functional>
#include <map>
#include <string>

#include "engine/ble/BleCentral.h"
#include "engine/ble/BluezBus.h"
#include "engine/ble/DeviceLock.h"
#include "engine/core/Event.h"
#include "engine/core/Loop.h"
#include "engine/core/Ref.h"

namespace Engine {

// One link to a device, from the attempt to connect it until it is closed or drops.
//
// A link that is destroyed earlier disconnects its device: linked, it would not advertise and
// be lost to every later scan. One to a device that another program has linked ends by itself.
class BluezLink final : public Tracked {
public:
    BluezLink(BluezBus& bus, BleListener& listener, const std::string& adapter, std::string address);
    ~BluezLink();

    // The address; raised as the last thing, so that a handler may destroy the link.
    Event<std::string> Ended;

    void Disconnect();

    void Read(const BleCharacteristic& characteristic);
    void Write(const BleCharacteristic& characteristic, ByteView value);
    void Subscribe(const BleCharacteristic& characteristic);
    void RequestMtu(int size);

    // Whether the object on the bus is this link's device or belongs to it.
    bool Owns(std::string_view object) const { return object.starts_with(path); }
    void OnChanged(const std::string& object, const std::string& interface, const BluezBus::Properties& changed);

private:
    struct Characteristic {
        BleCharacteristic Id;
        bool IsSubscribed = false;
    };

    bool IsConnected() const;
    void CallDevice(const char* method);
    void Update();
    bool IsChangeAwaited() const;
    void GiveUp();
    void End() { Ended.Raise(std::string(address)); }
    bool AreServicesResolved() const;
    void Settle();
    void ReportServices();
    std::string PathOf(const BleCharacteristic& characteristic) const;  // empty when there is none

    // Operations run one after the other. Each makes one call; the handler of its answer, given
    // to Last, also lets the next one begin.
    void Enqueue(std::function<void()> operation);
    BluezBus::AnswerHandler Last(BluezBus::AnswerHandler handler);

    BluezBus& bus;
    BleListener& listener;
    std::string address;
    DeviceLock lock;
    std::string path;
    int openCalls = 0;
    bool isRefused = false;  // by the last call
    Timer change;            // until the device has to show what the last call came to
    bool isClosing = false;
    bool isUp = false;
    bool isDiscovered = false;
    Timer settling;                                         // since the last characteristic was shown
    std::map<std::string, Characteristic> characteristics;  // by path
    std::deque<std::function<void()>> operations;
};

}  // namespace Engine
