#pragma once

#include <array>
#include <chrono>
#include <string>

namespace Molarix::Mobile::SDK {

enum class ConnectionEvent { Scanning, Connecting, ServicesDiscovery, ReadingDeviceInfo, PreReadyTask, Total };

// How long each phase of a connection took, logged when the brush is ready.
class ConnectionReport {
public:
    void Set(ConnectionEvent event, std::chrono::milliseconds duration) {
        durations[static_cast<std::size_t>(event)] = duration;
    }
    // Writes the report and begins a new one.
    void Finish(const std::string& address, std::chrono::milliseconds total);

private:
    static constexpr std::chrono::milliseconds Unknown{-1};
    using Durations = std::array<std::chrono::milliseconds, 6>;
    static constexpr Durations None{Unknown, Unknown, Unknown, Unknown, Unknown, Unknown};

    Durations durations = None;
};

}  // namespace Molarix::Mobile::SDK
