#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <set>
#include <string>

#include "engine/ble/BleCentral.h"
#include "engine/ble/BluezBus.h"
#include "engine/ble/BluezLink.h"
#include "engine/core/Loop.h"
#include "engine/core/Ref.h"

namespace Engine {

// The Bluetooth adapter of this machine, through BlueZ.
//
// It uses the first adapter for Low Energy that is switched on, and goes on by itself when the adapter,
// or BlueZ, goes away and comes back. Devices that another program has linked through it are not there.
class BluezCentral final : public BleCentral, public Tracked {
public:
    // The folder in which the system lists its radios, also those that are switched off.
    explicit BluezCentral(std::filesystem::path radios = "/sys/class/rfkill");
    ~BluezCentral() override;

    void SetListener(BleListener* newListener) override;

    void Enable() override;
    void Initialise() override;
    void ShutDown() override;

    void StartScan() override;
    void StopScan() override { SetScanning(false); }

    void Connect(const std::string& address) override;
    void Disconnect(const std::string& address) override;
    void DisconnectAll() override;
    // The pace of a link is for BlueZ and the brush to agree on.
    void SetHighConnectionPriority(bool) override {}

    void Read(const BleCharacteristic& characteristic) override;
    void Write(const BleCharacteristic& characteristic, ByteView value) override;
    void Subscribe(const BleCharacteristic& characteristic) override;
    void RequestMtu(const std::string& address, int size) override;

private:
    void OnChanged(const std::string& path, const std::string& interface, const BluezBus::Properties& changed);
    void OnLinkEnded(const std::string& address);

    // Tells the listener when the adapter in use has changed, or when it has yet to hear of one.
    void UpdateAdapter();
    std::string FindAdapter(bool isOn) const;
    bool HasHiddenRadio() const;
    bool SwitchOn();
    void FinishShutDown();

    void SetScanning(bool scanning);
    void UpdateDiscovery();
    void ReportKnownDevices();
    void ReportAdvertisement(const std::string& path, const BluezBus::Properties& changed);

    BluezLink* LinkTo(const std::string& address) const;

    std::filesystem::path radios;
    BluezBus bus;
    BleListener* listener = nullptr;
    std::map<std::string, std::unique_ptr<BluezLink>> links;  // by address

    std::string adapter;  // its path; empty while none is on
    bool hasAdapter = false;
    bool isInitialised = false;
    bool isTold = false;  // about the adapter
    bool isShuttingDown = false;
    bool shallSwitchOn = false;

    bool isScanning = false;       // what is asked for
    bool isDiscovering = false;    // what BlueZ was told last
    bool isDiscoveryBusy = false;  // and has not yet answered
    Timer nextTry;                 // after BlueZ has refused

    std::set<std::string> awake;  // the addresses that this scan has heard
    Timer patience;               // with those, before all that BlueZ remembers is told
};

}  // namespace Engine
