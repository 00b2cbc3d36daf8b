#pragma once

#include <functional>
#include <string_view>

namespace Engine {

enum class LogLevel { Trace, Debug, Information, Warning, Error };

// Where the engine says what went wrong. Without a sink, warnings and errors go to the
// standard error stream.
using LogSink = std::function<void(LogLevel, std::string_view)>;

void SetLogSink(LogSink sink);
void Log(LogLevel level, std::string_view text);

// For use inside a catch block: logs what was caught, as an error of the named place.
void LogCaught(std::string_view place);

}  // namespace Engine
