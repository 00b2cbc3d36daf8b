/*
 * Narrows the gateway's events, which reach every service object, to those that match one stored
 * channel of address, service and characteristic. Requests go the other way, with the channel's
 * address and service filled in. A derived class sets the UUIDs, and the address has to be set
 * before a request or an event can match.
 */
#include "sdk/ble/BleService.h"

#include <fmt/format.h>

#include "engine/core/Text.h"
#include "sdk/ble/BleGateway.h"

namespace Molarix::Mobile::SDK {

BleService::BleService(BleGateway& gateway) : gateway(gateway) {
    gateway.NotificationsEnabled.Add(this, &BleService::OnNotificationsEnabled);
    gateway.NotificationReceived.Add(this, &BleService::OnNotificationReceived);
    gateway.CharacteristicRead.Add(this, &BleService::OnCharacteristicRead);
    gateway.CharacteristicWritten.Add(this, &BleService::OnCharacteristicWritten);
}

// Lower case makes both spellings give one string, as UUIDs are compared as text. E628 becomes
// 5402e628-0200-afb1-e511-542660cd3e69; exactly four digits are needed to fill the first group.
std::string BleService::FullUuid(std::string_view shortId) {
    return fmt::format("5402{}-0200-afb1-e511-542660cd3e69", Engine::ToLower(shortId));
}

void BleService::EnableNotifications() {
    gateway.EnableCharacteristicNotifications(channel);
}

void BleService::ReadCharacteristic(const std::string& characteristicUuid) {
    gateway.ReadCharacteristic({channel.Address, channel.Service, characteristicUuid});
}

void BleService::WriteCharacteristic(const std::string& characteristicUuid, Engine::ByteView data) {
    gateway.WriteCharacteristic({channel.Address, channel.Service, characteristicUuid}, data);
}

void BleService::OnNotificationsEnabled(const Engine::BleCharacteristic& characteristic) {
    if (characteristic == channel) NotificationsEnabled.Raise();
}

void BleService::OnNotificationReceived(const Engine::BleCharacteristic& characteristic, Engine::ByteView data) {
    if (characteristic == channel) NotificationReceived.Raise(data);
}

// Compares only address and service and passes the characteristic on, since a service may read
// several.
void BleService::OnCharacteristicRead(const Engine::BleCharacteristic& characteristic, Engine::ByteView data) {
    if (characteristic.Address != channel.Address || characteristic.Service != channel.Service) return;
    CharacteristicRead.Raise(characteristic.Characteristic, data);
}

void BleService::OnCharacteristicWritten(const Engine::BleCharacteristic& characteristic) {
    if (characteristic == channel) CharacteristicWritten.Raise();
}

}  // namespace Molarix::Mobile::SDK
