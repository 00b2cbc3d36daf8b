#pragma once

#include <functional>
#include <source_location>
#include <string>
#include <string_view>

#include "sdk/core/logging/LogContext.h"

namespace Molarix::Mobile::SDK::Core {

enum class LogLevel { Trace, Debug, Info, Warn, Error, Fatal, Off };

struct LogEvent {
    LogLevel Level;
    std::string_view Message;  // a fixed text; what varies is in the context
    const LogContext& Context;
    std::string Exception;
    std::source_location Callsite;
};

// The SDK's one logger. Every component writes through these functions; where the lines go is
// decided by whoever sets the sink. Without a sink nothing is written.
using LogSink = std::function<void(const LogEvent&)>;
void SetLogSink(LogSink sink, LogLevel lowestLevel);

// For lines that come with every packet, whose context is not worth building in vain.
bool IsLogged(LogLevel level);

void LogTrace(std::string_view message, const LogContext& context = {},
              std::source_location callsite = std::source_location::current());
void LogDebug(std::string_view message, const LogContext& context = {},
              std::source_location callsite = std::source_location::current());
void LogWarning(std::string_view message, const LogContext& context = {},
                std::source_location callsite = std::source_location::current());
void LogError(std::string_view message, const LogContext& context = {},
              std::source_location callsite = std::source_location::current());

// For use inside a catch block: the line carries the text of what was caught.
void LogCaught(LogLevel level, std::string_view message, const LogContext& context = {},
               std::source_location callsite = std::source_location::current());

}  // namespace Molarix::Mobile::SDK::Core
