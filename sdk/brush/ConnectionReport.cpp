#include "sdk/brush/ConnectionReport.h"

#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK {

void ConnectionReport::Finish(const std::string& address, Engine::Duration total) {
    Set(ConnectionEvent::Total, total);
    Core::LogContext eventTimes;
    for (const auto& [event, duration] : durations) {
        eventTimes.Add(Engine::EnumName(event), Engine::Milliseconds(duration));
    }
    Core::LogDebug("Connection report available.", {{"deviceAddress", address}, {"eventTimes", eventTimes}});
    durations.clear();
}

}  // namespace Molarix::Mobile::SDK
