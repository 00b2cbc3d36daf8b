#pragma once

#include "engine/ble/BleCentral.h"
#include "engine/core/Event.h"
#include "engine/core/Random.h"
#include "sim/brush/Peripheral.h"

namespace Sim {

// What the air does to the talk between phone and peripherals. Shares run from 0, never, to 1,
// always.
struct Weather {
    // Of the notifications: the answers to commands, and the status packets.
    float Lost = 0;
    float Late = 0;
    float Doubled = 0;
    float Cut = 0;  // arrive without their end
    Duration MostLateness = 500ms;

    float Unconfirmed = 0;     // of the writes: done, but the phone is never told
    float Failing = 0;         // of what the phone asks for: ends in an error
    float Slowness = 1;        // how many times longer everything takes
    Duration Discovery{};      // the least that a phone takes to find out what a peripheral offers
    float DropsPerMinute = 0;  // of each connection

    // A bathroom with thick walls: a bit of everything.
    static Weather Bad() {
        return {.Lost = 0.02f, .Late = 0.05f, .Doubled = 0.02f, .Cut = 0.01f, .Unconfirmed = 0.01f, .Slowness = 2};
    }
};

// One thing that is said between phone and peripheral.
struct Transmission {
    enum class Subject { Read, Write, Subscribe, Mtu, Notification };

    Subject About = Subject::Notification;
    bool IsFromPeripheral = true;  // else it is the phone asking
    Engine::BleCharacteristic Characteristic;
    Bytes Value = {};
    int Mtu = 0;

    bool HasFailed = false;  // an answer that is an error
    bool IsLost = false;
    int Copies = 1;
    Duration Lateness{};
};

// What a central says when something of this kind has failed.
std::string_view FailureText(Transmission::Subject about);

// The air between a phone and everything nearby.
class Air {
public:
    Sim::Weather Weather;

    // Raised for all that is said before it is on its way: handlers may write it down, and
    // change it.
    Engine::Event<Transmission&> Said;

    Engine::BleListener* Listener = nullptr;
    Engine::Random Random;

    explicit Air(std::uint64_t seed) : Random(seed) {}

    void Carry(Transmission& transmission);

    // Whether one try gets through at this signal.
    bool Reaches(int rssi);

private:
    void Spoil(Transmission& notification);
};

}  // namespace Sim
