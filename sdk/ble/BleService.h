#pragma once

#include <string>
#include <string_view>

#include "engine/ble/BleCentral.h"
#include "engine/core/Event.h"
#include "engine/core/Ref.h"

namespace Molarix::Mobile::SDK {

class BleGateway;

// One GATT service of one brush.
//
// Picks out of the gateway's events, which speak of all brushes, those of its own address and
// service. One characteristic, the read characteristic, is special: its notifications are
// received, and only writes to it are confirmed.
class BleService : public Engine::Tracked {
public:
    Engine::Event<> NotificationsEnabled;
    Engine::Event<Engine::ByteView> NotificationReceived;
    Engine::Event<std::string, Engine::ByteView> CharacteristicRead;  // any characteristic of the service
    Engine::Event<> CharacteristicWritten;

    // The 128-bit UUID of a service or characteristic of the brush's own design, from its four
    // hexadecimal digits.
    static std::string FullUuid(std::string_view shortId);

    const std::string& DeviceAddress() const { return channel.Address; }
    const std::string& ServiceUuid() const { return channel.Service; }
    const std::string& ReadUuid() const { return channel.Characteristic; }
    void SetAddress(std::string address) { channel.Address = std::move(address); }

    void EnableNotifications();
    void ReadCharacteristic(const std::string& characteristicUuid);
    void WriteCharacteristic(const std::string& characteristicUuid, Engine::ByteView data);

protected:
    explicit BleService(BleGateway& gateway);
    ~BleService() = default;

    void SetServiceUuid(std::string uuid) { channel.Service = std::move(uuid); }
    void SetReadUuid(std::string uuid) { channel.Characteristic = std::move(uuid); }

    BleGateway& gateway;

private:
    void OnNotificationsEnabled(const Engine::BleCharacteristic& characteristic);
    void OnNotificationReceived(const Engine::BleCharacteristic& characteristic, Engine::ByteView data);
    void OnCharacteristicRead(const Engine::BleCharacteristic& characteristic, Engine::ByteView data);
    void OnCharacteristicWritten(const Engine::BleCharacteristic& characteristic);

    Engine::BleCharacteristic channel;
};

}  // namespace Molarix::Mobile::SDK
