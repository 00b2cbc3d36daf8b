#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/ble/BleCentral.h"
#include "engine/core/Bytes.h"
#include "engine/core/Time.h"

namespace Sim {

using Engine::Byte;
using Engine::Bytes;
using Engine::ByteView;
using Engine::Duration;
using namespace std::chrono_literals;

class Link;

// A characteristic as its peripheral offers it. What it has no function for, it refuses.
struct Characteristic {
    std::string Service;
    std::string Uuid;
    std::function<std::optional<Bytes>()> Read = {};
    std::function<bool(ByteView)> Write = {};  // false refuses the value
    bool Notifies = false;
};

// Something that advertises nearby and may be connected to, by one phone at a time.
class Peripheral {
public:
    struct Announcement {
        std::string Name;
        std::optional<Bytes> Data;
    };

    // How strongly the phone hears it, in dBm: well at -60, badly from -90 on, and not at all
    // from OutOfReach on.
    static constexpr int OutOfReach = -105;

    Peripheral(std::string address, int rssi) : Rssi(rssi), address(std::move(address)) {}
    Peripheral(const Peripheral&) = delete;
    Peripheral& operator=(const Peripheral&) = delete;
    virtual ~Peripheral() = default;

    int Rssi;
    int LargestMtu = 23;

    const std::string& GetAddress() const { return address; }
    bool IsConnected() const { return link != nullptr; }

    // What it says of itself just now; nothing while it is silent.
    virtual std::optional<Announcement> Announce() const = 0;
    virtual std::vector<Characteristic> Describe() = 0;

    // Reaches the phone only where it has subscribed.
    void Notify(const std::string& uuid, Bytes value);
    // The time between two meetings on the air; a phone grants what it is asked for.
    void RequestInterval(Duration interval);
    Duration GetInterval() const;
    int GetMtu() const;
    void HangUp();

protected:
    virtual void OnConnected() {}
    virtual void OnDisconnected() {}

private:
    friend class Link;

    std::string address;
    Link* link = nullptr;
};

}  // namespace Sim
