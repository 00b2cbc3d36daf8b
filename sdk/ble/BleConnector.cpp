/*
 * Follows each address from the request to connect, through the discovery of its services, to the
 * end of the link, driven by the gateway's events. The state is kept in two flags per entry of
 * links: IsConnecting, until the model number is discovered, and IsClosing, until the end is
 * reported. Both at once mean that a new attempt waits for the old link, and OnDisconnected then
 * begins it.
 */
#include "sdk/ble/BleConnector.h"

#include <algorithm>
#include <utility>

#include "engine/core/Loop.h"
#include "sdk/ble/BleGateway.h"
#include "sdk/ble/BleServiceDeviceInfo.h"
#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK {

using Core::LogDebug;
using namespace std::chrono_literals;

namespace {

// After this a closing link counts as ended, even if the gateway has said nothing.
constexpr Engine::Duration LongestEnd = 10s;

// The time since then, which begins again.
Engine::Duration Lap(Engine::SteadyTime& since) {
    // With a request at 0 ms, a link at 300 ms and the model number at 800 ms, the two laps are
    // 300 and 500 ms.
    const Engine::SteadyTime now = Engine::Loop::Current().Now();
    return now - std::exchange(since, now);
}

}  // namespace

BleConnector::BleConnector(BleGateway& gateway) : gateway(gateway) {
    gateway.Connected.Add(this, &BleConnector::OnConnected);
    gateway.ServiceDiscovered.Add(this, &BleConnector::OnServiceDiscovered);
    gateway.CharacteristicDiscovered.Add(this, &BleConnector::OnCharacteristicDiscovered);
    gateway.Disconnected.Add(this, &BleConnector::OnDisconnected);
}

bool BleConnector::IsConnecting() const {
    return std::ranges::any_of(links, [](const auto& entry) { return entry.second.IsConnecting; });
}

void BleConnector::Connect(const std::string& address) {
    LogDebug("Connecting to a BLE device.", {{"address", address}});
    // Reuses the entry of a link that is still closing. Since starts now, so the time reported
    // later includes the wait for the old end.
    Link& link = links[address];
    link.Since = Engine::Loop::Current().Now();
    link.IsConnecting = true;
    if (!link.IsClosing) gateway.ConnectToDevice(address);
}

void BleConnector::Disconnect(const std::string& address) {
    if (const auto link = links.find(address); link != links.end()) Close(address, link->second);
    gateway.DisconnectDevice(address);
}

// Marks the links and starts their timers, but does not itself ask the gateway to disconnect.
void BleConnector::GiveUpAll() {
    for (auto& [address, link] : links) Close(address, link);
}

void BleConnector::Close(const std::string& address, Link& link) {
    link.IsConnecting = false;
    // A second call still withdraws a waiting attempt, but does not start the timer afresh.
    if (std::exchange(link.IsClosing, true)) return;
    link.Patience.Start(LongestEnd, [this, address] {
        Core::LogWarning("Nobody has told of the end of a link.", {{"address", address}});
        OnDisconnected(address);
    });
}

void BleConnector::OnConnected(const std::string& address) {
    const auto link = links.find(address);
    if (link == links.end() || link->second.IsClosing) return;
    const Engine::Duration connectedIn = Lap(link->second.Since);
    LogDebug("Device connected.", {{"Address", address}, {"connectedInMs", Engine::Milliseconds(connectedIn)}});
    HardwareConnected.Raise(address, connectedIn);
}

void BleConnector::OnServiceDiscovered(const std::string& address, const std::string& service) {
    LogDebug("Service discovered.", {{"Address", address}, {"ServiceUuid", service}});
}

void BleConnector::OnCharacteristicDiscovered(const Engine::BleCharacteristic& characteristic) {
    const auto& [address, service, uuid] = characteristic;
    LogDebug("Characteristic discovered.",
             {{"Address", address}, {"ServiceUuid", service}, {"CharacteristicUuid", uuid}});
    // Other characteristics are merely logged.
    if (uuid != BleServiceDeviceInfo::ModelNumberUuid) return;
    const auto link = links.find(address);
    if (link == links.end() || !link->second.IsConnecting || link->second.IsClosing) return;
    const Engine::Duration discoveredIn = Lap(link->second.Since);
    LogDebug("Services discovered.",
             {{"Address", address}, {"servicesDiscoveredInMs", Engine::Milliseconds(discoveredIn)}});
    // Cleared before the event, so that handlers see the attempt as over and a repeated discovery
    // raises nothing.
    link->second.IsConnecting = false;
    Connected.Raise(address, discoveredIn);
}

void BleConnector::OnDisconnected(const std::string& address) {
    LogDebug("Device disconnected.", {{"Address", address}});
    const auto link = links.find(address);
    const bool connectAgain = link != links.end() && link->second.IsClosing && link->second.IsConnecting;
    if (connectAgain) {
        link->second.IsClosing = false;
        // Otherwise the old link's timer would end the new attempt.
        link->second.Patience.Stop();
        gateway.ConnectToDevice(address);
        return;
    }
    // Removed before the event, so that a handler that connects again starts with a fresh entry.
    if (link != links.end()) links.erase(link);
    Disconnected.Raise(address);
}

}  // namespace Molarix::Mobile::SDK
