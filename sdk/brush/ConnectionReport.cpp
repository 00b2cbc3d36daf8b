#include "sdk/brush/ConnectionReport.h"

#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK {

void ConnectionReport::Finish(const std::string& address, std::chrono::milliseconds total) {
    Set(ConnectionEvent::Total, total);
    Core::LogContext eventTimes;
    for (std::size_t event = 0; event < durations.size(); ++event) {
        if (durations[event] == Unknown) continue;
        eventTimes.Add(Engine::EnumName(static_cast<ConnectionEvent>(event)), durations[event].count());
    }
    Core::LogDebug("Connection report available.", {{"deviceAddress", address}, {"eventTimes", eventTimes}});
    durations = None;
}

}  // namespace Molarix::Mobile::SDK
