#pragma once

#include <deque>
#include <functional>
#include <set>
#include <string>
#include <vector>

#include "engine/core/Loop.h"
#include "sim/brush/Air.h"
#include "sim/brush/InOrder.h"

namespace Sim {

// The phone's connection to one address, from the first try to its end.
//
// The phone asks one thing at a time, in the order of the calls; whatever the peripheral
// sends, answers and notifications alike, arrives in the order in which it was sent.
class Link {
public:
    static constexpr Duration FastInterval = 15ms;
    static constexpr Duration NormalInterval = 50ms;

    // Without a peripheral it tries in vain. The function is called once, when all is over.
    Link(Air& air, std::string address, Peripheral* peripheral, std::function<void(Link&)> ended);
    ~Link();

    const std::string& GetAddress() const { return address; }
    bool IsUp() const { return peripheral != nullptr && peripheral->link == this; }
    bool HasEnded() const { return hasEnded; }

    void Ask(Transmission request);
    void SetInterval(Duration between) { interval = between; }
    Duration GetInterval() const { return interval; }
    int GetMtu() const { return mtu; }

    // The phone lets go, or the signal is gone; the phone hears no more of what was said.
    void Break();

    // From the peripheral. When it hangs up, the phone still hears what was said before.
    void HangUp();
    void Notify(const std::string& uuid, Bytes value);

private:
    void TryToConnect();
    void ReportConnection();
    void Supervise();

    void SendRequest();
    void HandToPeripheral();
    void Perform(Transmission& request);
    void Report(const Transmission& answer);

    void End(Duration after);
    Duration TravelTime();
    const Characteristic* Find(const Engine::BleCharacteristic& which) const;

    Air& air;
    std::string address;
    Peripheral* peripheral;
    std::function<void(Link&)> ended;

    bool hasEnded = false;
    Duration interval = NormalInterval;
    int mtu = 23;
    Duration silence{};  // since the other side was last heard
    std::vector<Characteristic> characteristics;
    std::set<std::string> subscribed;

    std::deque<Transmission> requests;
    Engine::Timer toPeripheral;
    InOrder toPhone;
    Engine::Timer supervision;
};

}  // namespace Sim
