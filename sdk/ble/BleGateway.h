#pragma once

#include <string>
#include <string_view>

#include "engine/ble/BleCentral.h"
#include "engine/core/Event.h"
#include "engine/core/Ref.h"
#include "engine/device/Phone.h"
#include "sdk/ble/BleConnector.h"
#include "sdk/ble/BleInterfaceState.h"
#include "sdk/ble/BleScanner.h"

namespace Molarix::Mobile::SDK {

enum class BleErrorType {
    Unknown,
    PermissionDenied,
    BluetoothOff,
    CharacteristicReadError,
    CharacteristicWriteError,
    CharacteristicNotFoundError,
    NotificationEnablingError,
};

// The SDK's one door to Bluetooth.
//
// Every operation returns at once; what comes of it is raised later as an event, or never.
// The gateway knows no brushes: its events speak of all of them, and whoever listens picks out
// its own by address and UUID. Time-outs and retries are the listeners' business.
class BleGateway final : public Engine::Tracked, Engine::BleListener {
public:
    BleGateway(Engine::BleCentral& central, Engine::Phone& phone, Core::AppStateTracker& appState);
    ~BleGateway();

    Engine::Event<> Initialised;
    Engine::Event<> Deinitialised;
    Engine::Event<Engine::BleAdvertisement> AdvertisementReceived;
    Engine::Event<std::string> Connected;  // the address, as for the next one
    Engine::Event<std::string> Disconnected;
    Engine::Event<std::string, std::string> ServiceDiscovered;  // address and service
    Engine::Event<Engine::BleCharacteristic> CharacteristicDiscovered;
    Engine::Event<Engine::BleCharacteristic, Engine::ByteView> CharacteristicRead;
    Engine::Event<Engine::BleCharacteristic> CharacteristicWritten;
    Engine::Event<Engine::BleCharacteristic> NotificationsEnabled;
    Engine::Event<Engine::BleCharacteristic, Engine::ByteView> NotificationReceived;
    Engine::Event<std::string, int> MtuChanged;  // address and negotiated size
    Engine::Event<BleErrorType> Error;

    BleInterfaceState GetInterfaceState() const;
    bool HasAdapter() const { return hasAdapter; }  // as far as is known
    BleScanner& GetScanner() { return scanner; }
    BleConnector& GetConnector() { return connector; }
    const BleConnector& GetConnector() const { return connector; }

    void Enable() { central.Enable(); }  // switches the adapter on
    // Without the phone's permissions the interface is Off; the user is asked for them once, and
    // the answer counts at the next call.
    void Initialise();
    void Deinitialise();

    void StartScan();
    void StopScan();

    void ConnectToDevice(const std::string& address);
    void DisconnectDevice(const std::string& address);
    void DisconnectAll();
    void SetConnectionPriority(bool high);

    void ReadCharacteristic(const Engine::BleCharacteristic& characteristic) { central.Read(characteristic); }
    void WriteCharacteristic(const Engine::BleCharacteristic& characteristic, Engine::ByteView data) {
        central.Write(characteristic, data);
    }
    void EnableCharacteristicNotifications(const Engine::BleCharacteristic& characteristic) {
        central.Subscribe(characteristic);
    }
    void RequestMtuChange(const std::string& address, int size);

private:
    void OnReady() override;
    void OnShutDown() override;
    void OnError(std::string_view text) override;
    void OnAdvertisement(const Engine::BleAdvertisement& advertisement) override;
    void OnConnected(const std::string& address) override;
    void OnServiceDiscovered(const std::string& address, const std::string& service) override;
    void OnCharacteristicDiscovered(const Engine::BleCharacteristic& characteristic) override;
    void OnDisconnected(const std::string& address) override;
    void OnRead(const Engine::BleCharacteristic& characteristic, Engine::ByteView value) override;
    void OnWritten(const Engine::BleCharacteristic& characteristic) override;
    void OnSubscribed(const Engine::BleCharacteristic& characteristic) override;
    void OnNotification(const Engine::BleCharacteristic& characteristic, Engine::ByteView value) override;
    void OnMtuChanged(const std::string& address, int mtu) override;

    BleErrorType HandleError(std::string_view text);
    bool HasPermissions();
    void OnPermissionAnswered(const std::string& name, Engine::Permission answer);

    Engine::BleCentral& central;
    Engine::Phone& phone;
    bool hasAskedForPermissions = false;
    BleInterfaceState state = BleInterfaceState::None;
    bool hasAdapter = true;
    BleScanner scanner;
    BleConnector connector;
};

}  // namespace Molarix::Mobile::SDK
