#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/ble/BleCentral.h"
#include "engine/core/Loop.h"
#include "engine/core/Ref.h"
#include "sim/brush/Air.h"
#include "sim/brush/Link.h"
#include "sim/brush/SimBrush.h"
#include "sim/brush/Stranger.h"

namespace Sim {

// A Bluetooth adapter in a world of simulated brushes and strangers.
//
//     Sim::SimCentral central;
//     Sim::SimBrush& brush = central.AddBrush({.Model = Sim::Model::Kestrel});
//     brush.Hand().BrushTeeth();
//
// All runs on the loop's clock and from its seed, so that a run repeats. An adapter that is
// switched on again says that it is ready to whoever had initialised it.
class SimCentral final : public Engine::BleCentral, public Engine::Tracked {
public:
    SimCentral();
    ~SimCentral() override;

    SimBrush& AddBrush(BrushOptions options = {});
    Stranger& AddStranger(StrangerOptions options = {});
    // People with their things, and some who send whatever might hurt a careless phone.
    void AddCrowd(int count);

    // What changes everything that is said: see Weather, and Air::Said for a single message.
    Air& GetAir() { return air; }
    void SetWeather(const Weather& weather) { air.Weather = weather; }

    // What a person does in the phone's settings.
    void SwitchOff();
    void SwitchOn();
    void SetAllowed(bool allowed) { isAllowed = allowed; }
    // By a switch that no app can move.
    void SetBlocked(bool blocked);
    // As with one that is plugged into a computer.
    void PullOut();
    void PlugIn();

    bool IsScanning() const { return isScanning; }

    void SetListener(Engine::BleListener* listener) override { air.Listener = listener; }
    void Enable() override { SwitchOn(); }
    void Initialise() override;
    void ShutDown() override;
    void StartScan() override;
    void StopScan() override { isScanning = false; }
    void Connect(const std::string& address) override;
    void Disconnect(const std::string& address) override;
    void DisconnectAll() override;
    void SetHighConnectionPriority(bool high) override;
    void Read(const Engine::BleCharacteristic& characteristic) override;
    void Write(const Engine::BleCharacteristic& characteristic, ByteView value) override;
    void Subscribe(const Engine::BleCharacteristic& characteristic) override;
    void RequestMtu(const std::string& address, int size) override;

private:
    // A peripheral and when it advertises next.
    struct Station {
        std::unique_ptr<Peripheral> Owner;
        Engine::Timer Advertising;
    };

    template <typename T>
    T& Add(std::unique_ptr<T> peripheral);
    std::string NewAddress();
    void AdvertiseLater(Station& station, Duration delay);
    void Advertise(Station& station);

    bool IsUsable();
    Link* FindLink(const std::string& address) const;
    void Tell(void (Engine::BleListener::*what)());
    void TellError(std::string_view text);
    void TellOff();
    void Ask(Transmission request);
    void OnLinkEnded(Link& link);

    Air air;
    std::vector<std::unique_ptr<Station>> stations;
    std::vector<std::unique_ptr<Link>> links;
    Duration interval = Link::NormalInterval;
    InOrder news;  // of the adapter itself
    bool isAllowed = true;
    bool isBlocked = false;
    bool isThere = true;
    bool isOn = true;
    bool isInitialised = false;
    bool isScanning = false;
};

}  // namespace Sim
