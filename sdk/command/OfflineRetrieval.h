#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Gate.h"
#include "sdk/ble/BleService.h"
#include "sdk/command/ServiceComLowLevel.h"
#include "sdk/core/device/DeviceConfiguration.h"
#include "sdk/core/logging/LogContext.h"
#include "sdk/session/OfflineSessions.h"

namespace Molarix::Mobile::SDK {

// Reads back what a brush has recorded while no phone was connected.
//
// The brush forgets its sessions only when all of them are stored here: whatever fails on the
// way, the next attempt finds them again. Cancelled commands throw, as all commands do.
class OfflineRetrieval {
public:
    // Keeps the sessions for good; false if one of them could not be kept.
    using Store = std::function<Engine::Task<bool>(std::vector<BrushingSession> sessions)>;

    OfflineRetrieval(const BleService& brush, ServiceComLowLevel& commands) : brush(brush), commands(commands) {}

    const OfflineSessionsStatus& GetStatus() const { return status; }

    void SetBrush(const Core::DeviceConfiguration& newConfiguration, std::string newSerialNumber);
    // Of the sessions to come, in seconds.
    void SetTargetDuration(int seconds) { targetDuration = seconds; }

    Engine::Task<> CheckAvailability(Engine::CancelToken token);
    // Does nothing while another one is under way.
    Engine::Task<> Retrieve(Store store, Engine::CancelToken token);

private:
    Engine::Task<bool> FindSessions(Engine::CancelToken token);
    Engine::Task<std::optional<OfflineMemory>> ReadMemory(Engine::CancelToken token);
    Engine::Task<std::optional<Engine::Bytes>> ReadImage(int length, Engine::CancelToken token);
    std::vector<BrushingSession> ReadSessions(const OfflineMemory& recorded) const;
    Engine::Task<> FinishRetrieval(Engine::CancelToken token);
    Engine::Task<bool> ClearMemory(Engine::CancelToken token);
    Engine::Task<> SetClock(Engine::CancelToken token);

    Core::LogContext AddressContext() const { return {{"deviceAddress", brush.DeviceAddress()}}; }

    const BleService& brush;
    ServiceComLowLevel& commands;
    const Core::DeviceConfiguration* configuration = nullptr;
    std::string serialNumber;
    int targetDuration = 0;
    OfflineSessionsStatus status;
    Engine::Gate oneAtATime;
};

}  // namespace Molarix::Mobile::SDK
