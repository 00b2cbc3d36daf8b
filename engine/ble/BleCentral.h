#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Bytes.h"

namespace Engine {

struct BleAdvertisement {
    std::string Address;
    std::string Name;
    int Rssi = 0;
    // Manufacturer data: the company id, little-endian, followed by its bytes.
    std::optional<Bytes> Data;
    std::vector<std::string> Services = {};  // as far as they are known
};

// One characteristic of one peripheral. UUIDs, here and elsewhere, are lower-case texts of 36 characters.
struct BleCharacteristic {
    std::string Address;
    std::string Service;
    std::string Characteristic;

    bool operator==(const BleCharacteristic&) const = default;
};

// Hears what the central has to say, on the main thread, in the order in which it happened and
// never from inside a call of the central.
//
// OnReady comes when the central may be used: after Initialise, and again whenever the adapter
// is switched on or comes back by itself. When it is switched off, every link is reported as
// disconnected and then the error NotEnabled; when there is none at all, NotFound.
class BleListener {
public:
    virtual void OnReady() = 0;
    virtual void OnShutDown() = 0;
    virtual void OnError(std::string_view text) = 0;
    virtual void OnAdvertisement(const BleAdvertisement& advertisement) = 0;
    virtual void OnConnected(const std::string& address) = 0;
    virtual void OnServiceDiscovered(const std::string& address, const std::string& service) = 0;
    virtual void OnCharacteristicDiscovered(const BleCharacteristic& characteristic) = 0;
    virtual void OnDisconnected(const std::string& address) = 0;
    virtual void OnRead(const BleCharacteristic& characteristic, ByteView value) = 0;
    virtual void OnWritten(const BleCharacteristic& characteristic) = 0;
    virtual void OnSubscribed(const BleCharacteristic& characteristic) = 0;
    virtual void OnNotification(const BleCharacteristic& characteristic, ByteView value) = 0;
    virtual void OnMtuChanged(const std::string& address, int mtu) = 0;

protected:
    ~BleListener() = default;
};

// The texts with which a central reports what went wrong; some are followed by details.
namespace BleErrorText {
inline constexpr std::string_view NotEnabled = "Bluetooth LE Not Enabled";
inline constexpr std::string_view NotFound = "Bluetooth LE Not Found";
inline constexpr std::string_view NotAuthorized = "Bluetooth LE Not Authorized";
inline constexpr std::string_view ConnectFailed = "Failed to connect";
inline constexpr std::string_view ReadFailed = "Failed to read characteristic";
inline constexpr std::string_view WriteFailed = "Failed to write characteristic";
inline constexpr std::string_view SubscribeFailed = "Failed to get notification descriptor";
inline constexpr std::string_view DescriptorWriteFailed = "Descriptor Write Failed";
inline constexpr std::string_view NotFoundForSubscribe = "Characteristic not found for Subscribe";
}  // namespace BleErrorText

// A Bluetooth LE central: a real adapter or simulated brushes.
//
// Every call returns at once; what comes of it is heard by the listener, or never. GATT
// operations of one link run one after the other in the order of the calls.
//
// Every Connect ends in one OnDisconnected: when the attempt fails or is given up by
// Disconnect, when the link drops, whether or not anybody asked for it, and when the central
// shuts down. Until then another Connect to the same address changes nothing.
class BleCentral {
public:
    virtual ~BleCentral() = default;

    // The listener must outlive the central or be taken away with nullptr.
    virtual void SetListener(BleListener* listener) = 0;

    virtual void Enable() = 0;  // switches the adapter on
    virtual void Initialise() = 0;
    virtual void ShutDown() = 0;

    virtual void StartScan() = 0;
    virtual void StopScan() = 0;

    virtual void Connect(const std::string& address) = 0;
    virtual void Disconnect(const std::string& address) = 0;
    virtual void DisconnectAll() = 0;
    virtual void SetHighConnectionPriority(bool high) = 0;

    virtual void Read(const BleCharacteristic& characteristic) = 0;
    virtual void Write(const BleCharacteristic& characteristic, ByteView value) = 0;  // with response
    virtual void Subscribe(const BleCharacteristic& characteristic) = 0;
    virtual void RequestMtu(const std::string& address, int size) = 0;
};

}  // namespace Engine
