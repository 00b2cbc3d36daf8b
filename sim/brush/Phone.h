/*
 * Lets a test act as the phone in plain steps. Each call goes to the central, and the methods that
 * wait run the loop, during which the listener's functions write down what arrives. Events gather
 * in News and values in lists of their own until a test takes them. Nothing comes in unless the
 * loop runs.
 */
#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "engine/core/Encoding.h"
#include "engine/core/Loop.h"
#include "sim/brush/SimCentral.h"

namespace Sim {

// For this room's tests: a phone that does just what it is told, and writes down what it hears.
class Phone final : public Engine::BleListener {
public:
    explicit Phone(SimCentral& central) : central(central) {
        // The listener is set before Initialise, so that it cannot miss OnReady. The central has
        // to outlive the phone, which signs off in its destructor.
        central.SetListener(this);
        central.Initialise();
        Wait(1s);
    }
    ~Phone() { central.SetListener(nullptr); }

    std::vector<std::string> News;
    std::vector<Engine::BleAdvertisement> Advertisements;
    std::vector<Engine::BleCharacteristic> Found;
    std::vector<Bytes> Notifications;
    int Mtu = 23;

    void Wait(Duration time) { Engine::Loop::Current().RunFor(time); }
    // What has happened since the last look.
    std::vector<std::string> TakeNews() { return std::exchange(News, {}); }
    std::vector<Bytes> TakeNotifications() { return std::exchange(Notifications, {}); }

    void Connect(const Peripheral& peripheral) {
        central.SetHighConnectionPriority(true);
        central.Connect(peripheral.GetAddress());
        // A link tells all its characteristics in one go, so the first one found means that the
        // list is complete. After 10 s it gives up silently, and Found stays empty.
        Engine::Loop::Current().RunUntil([this] { return !Found.empty(); }, 10s);
    }
    void Subscribe(const std::string& uuid) {
        // Whether it worked is in News, as "subscribed" or as an error.
        central.Subscribe(Find(uuid));
        Wait(100ms);
    }
    std::string Read(const std::string& uuid) {
        central.Read(Find(uuid));
        Wait(500ms);
        // Empty when the read failed or took longer than the wait; taking the text out keeps it
        // from passing for the next answer.
        return std::exchange(lastRead, {});
    }
    // Does not wait, so several writes can be lined up before the loop runs.
    void Write(const std::string& uuid, ByteView value) { central.Write(Find(uuid), value); }

    // Writes hexadecimal digits and gives back what the peripheral says to that.
    std::vector<std::string> Tell(const std::string& uuid, std::string_view request, Duration patience = 300ms) {
        // Older notifications would otherwise count as answers. Those that follow count whatever
        // characteristic they come from.
        Notifications.clear();
        // The request must be valid hexadecimal, as the value is taken without a check.
        Write(uuid, Engine::FromHex(request).value());
        Wait(patience);
        std::vector<std::string> answers;
        for (const Bytes& answer : TakeNotifications()) answers.push_back(Engine::ToHex(answer));
        return answers;
    }

    void OnReady() override { News.push_back("ready"); }
    void OnShutDown() override { News.push_back("shut down"); }
    void OnError(std::string_view text) override { News.push_back("error: " + std::string(text)); }
    void OnAdvertisement(const Engine::BleAdvertisement& heard) override { Advertisements.push_back(heard); }
    void OnConnected(const std::string&) override { News.push_back("connected"); }
    void OnServiceDiscovered(const std::string&, const std::string&) override {}
    void OnCharacteristicDiscovered(const Engine::BleCharacteristic& found) override { Found.push_back(found); }
    void OnDisconnected(const std::string&) override {
        News.push_back("disconnected");
        // Makes the next Connect wait for a new discovery instead of being content with the old
        // list.
        Found.clear();
    }
    void OnRead(const Engine::BleCharacteristic&, ByteView value) override { lastRead = Engine::ToText(value); }
    void OnWritten(const Engine::BleCharacteristic&) override { News.push_back("written"); }
    void OnSubscribed(const Engine::BleCharacteristic&) override { News.push_back("subscribed"); }
    void OnNotification(const Engine::BleCharacteristic&, ByteView value) override {
        // Copied, because the view is only good for the length of the call.
        Notifications.push_back(Engine::Copy(value));
    }
    void OnMtuChanged(const std::string&, int mtu) override { Mtu = mtu; }

private:
    Engine::BleCharacteristic Find(const std::string& uuid) const {
        const auto found = std::ranges::find(Found, uuid, &Engine::BleCharacteristic::Characteristic);
        // What was not found is still asked for, without address and service, so that tests can
        // try it.
        return found != Found.end() ? *found : Engine::BleCharacteristic{{}, {}, uuid};
    }

    SimCentral& central;
    std::string lastRead;
};

}  // namespace Sim
