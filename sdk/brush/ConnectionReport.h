#pragma once

#include <map>
#include <string>

#include "engine/core/Time.h"

namespace Molarix::Mobile::SDK {

enum class ConnectionEvent { Scanning, Connecting, ServicesDiscovery, ReadingDeviceInfo, PreReadyTask, Total };

// How long each phase of a connection took, logged when the brush is ready.
class ConnectionReport {
public:
    void Set(ConnectionEvent event, Engine::Duration duration) { durations[event] = duration; }
    // Writes the report and begins a new one.
    void Finish(const std::string& address, Engine::Duration total);

private:
    std::map<ConnectionEvent, Engine::Duration> durations;
};

}  // namespace Molarix::Mobile::SDK
