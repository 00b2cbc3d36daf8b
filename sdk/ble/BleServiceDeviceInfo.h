#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Time.h"
#include "sdk/ble/BleService.h"
#include "sdk/core/device/DeviceInfo.h"

namespace Molarix::Mobile::SDK {

// Reads who a brush is from its Device Information service.
//
// A pass reads four characteristics one after the other. It has no time-out: a read that is
// never answered keeps it waiting until it is stopped, and then nothing is raised.
class BleServiceDeviceInfo final : public BleService {
public:
    // The first characteristic that a pass reads.
    static constexpr std::string_view ModelNumberUuid = "00002a24-0000-1000-8000-00805f9b34fb";

    // The identity, and how long the pass took. A brush may leave its serial number empty.
    Engine::Event<Core::DeviceInfo, Engine::Duration> DeviceInfoRead;

    explicit BleServiceDeviceInfo(BleGateway& gateway);

    const Core::DeviceInfo& GetDeviceInfo() const { return deviceInfo; }

    // Starts a pass, in place of one that is under way.
    void ReadDeviceInfo();
    void StopPendingTasks();

private:
    Engine::Duration EndPass();
    void OnCharacteristicRead(const std::string& characteristicUuid, Engine::ByteView data);
    void SetDeviceInfoValue(std::size_t field, std::string text);

    Core::DeviceInfo deviceInfo;
    std::optional<std::size_t> awaited;  // the field whose answer the pass waits for
    Engine::SteadyTime startTime{};
};

}  // namespace Molarix::Mobile::SDK
