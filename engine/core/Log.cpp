/*
 * Hands messages to one sink shared by the whole program, which is the console until SetLogSink
 * replaces it; an empty sink brings the console back.
 */
#include "engine/core/Log.h"

#include <cstdio>
#include <exception>
#include <string>
#include <utility>

namespace Engine {

namespace {

void WriteToConsole(LogLevel level, std::string_view text) {
    if (level < LogLevel::Warning) return;
    std::fprintf(stderr, "%s: %.*s\n", level == LogLevel::Error ? "error" : "warning", static_cast<int>(text.size()),
                 text.data());
}

LogSink& Sink() {
    static LogSink sink = WriteToConsole;
    return sink;
}

}  // namespace

void SetLogSink(LogSink sink) {
    Sink() = sink ? std::move(sink) : WriteToConsole;
}

void Log(LogLevel level, std::string_view text) {
    Sink()(level, text);
}

void LogCaught(std::string_view place) {
    try {
        // Throws the exception in hand again to learn its type; with none in hand this would end
        // the program.
        throw;
    } catch (const std::exception& error) {
        Log(LogLevel::Error, std::string(place) + ": " + error.what());
    } catch (...) {
        Log(LogLevel::Error, std::string(place) + ": unknown failure");
    }
}

}  // namespace Engine
