#pragma once

#include "sdk/ble/BleService.h"
#include "sdk/core/device/DeviceStatus.h"

namespace Molarix::Mobile::SDK::Core {
class Peripherals;
}

namespace Molarix::Mobile::SDK {

// Receives the packets that a brush streams about itself, and keeps its current status.
class BleServiceStatus final : public BleService {
public:
    explicit BleServiceStatus(BleGateway& gateway);

    // Only brushes have this service.
    static std::string Uuid() { return FullUuid("2202"); }

    Engine::Event<Core::DeviceStatus> StatusUpdated;

    const Core::DeviceStatus& GetStatus() const { return status; }

    // Takes over what the sensor chain made of a packet.
    void UpdateStatus(const Core::Peripherals& peripherals);

private:
    Core::DeviceStatus status;
};

}  // namespace Molarix::Mobile::SDK
