#pragma once

#include <map>
#include <string>

#include "engine/ble/BleCentral.h"
#include "engine/core/Event.h"
#include "engine/core/Loop.h"
#include "engine/core/Ref.h"

namespace Molarix::Mobile::SDK {

class BleGateway;

// Connects brushes by address and tells when a link can be used, which is when the services
// have been discovered as far as the brush's model number.
//
// An address is connected once at a time: a Connect that follows a Disconnect begins when the
// old link has ended, and that end is not reported, so that nobody takes it for a failure of
// the new attempt. An adapter that never tells of the end is not waited for.
class BleConnector final : public Engine::Tracked {
public:
    explicit BleConnector(BleGateway& gateway);

    // The address, and the time since the connect request or since the link came up.
    Engine::Event<std::string, Engine::Duration> HardwareConnected;
    Engine::Event<std::string, Engine::Duration> Connected;
    Engine::Event<std::string> Disconnected;

    // Whether any address is on its way to Connected.
    bool IsConnecting() const;

    void Connect(const std::string& address);
    void Disconnect(const std::string& address);
    // Every link is being ended; no attempt goes on.
    void GiveUpAll();

private:
    struct Link {
        Engine::SteadyTime Since;
        bool IsConnecting = true;
        bool IsClosing = false;
        Engine::Timer Patience;  // with the old link
    };

    void Close(const std::string& address, Link& link);
    void OnConnected(const std::string& address);
    void OnServiceDiscovered(const std::string& address, const std::string& service);
    void OnCharacteristicDiscovered(const Engine::BleCharacteristic& characteristic);
    void OnDisconnected(const std::string& address);

    BleGateway& gateway;
    std::map<std::string, Link> links;
};

}  // namespace Molarix::Mobile::SDK
