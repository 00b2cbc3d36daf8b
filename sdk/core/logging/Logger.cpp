/*
 * Passes log events to the one sink of the process. The functions for the levels wrap their
 * arguments in a LogEvent, and Write hands it on if IsLogged lets it through. The event only
 * refers to the caller's message and context, so a sink that keeps it beyond the call has to copy
 * them.
 */
#include "sdk/core/logging/Logger.h"

#include <exception>
#include <utility>

namespace Molarix::Mobile::SDK::Core {

namespace {

struct Target {
    LogSink Sink;
    LogLevel LowestLevel = LogLevel::Off;
};

// Created on first use, so that code which logs during static initialisation finds it ready.
Target& CurrentTarget() {
    static Target target;
    return target;
}

void Write(const LogEvent& event) {
    if (IsLogged(event.Level)) CurrentTarget().Sink(event);
}

std::string CaughtText() {
    try {
        // Throws the exception being handled once more to learn its type. Outside a catch block
        // this would end the program.
        throw;
    } catch (const std::exception& error) {
        return error.what();
    } catch (...) {
        return "unknown failure";
    }
}

}  // namespace

void SetLogSink(LogSink sink, LogLevel lowestLevel) {
    CurrentTarget() = {std::move(sink), lowestLevel};
}

bool IsLogged(LogLevel level) {
    // Relies on the enum rising with severity: a lowest level of Warn lets Error through and stops
    // Debug.
    return CurrentTarget().Sink != nullptr && level >= CurrentTarget().LowestLevel;
}

void LogTrace(std::string_view message, const LogContext& context, std::source_location callsite) {
    Write({LogLevel::Trace, message, context, {}, callsite});
}

void LogDebug(std::string_view message, const LogContext& context, std::source_location callsite) {
    Write({LogLevel::Debug, message, context, {}, callsite});
}

void LogWarning(std::string_view message, const LogContext& context, std::source_location callsite) {
    Write({LogLevel::Warn, message, context, {}, callsite});
}

void LogError(std::string_view message, const LogContext& context, std::source_location callsite) {
    Write({LogLevel::Error, message, context, {}, callsite});
}

void LogCaught(LogLevel level, std::string_view message, const LogContext& context, std::source_location callsite) {
    Write({level, message, context, CaughtText(), callsite});
}

}  // namespace Molarix::Mobile::SDK::Core
