/*
 * Puts itself in as the log sink while it lives: warnings and worse go to stderr, and each line,
 * while recording is on, into the text and on to the listeners of Recorded.
 */
#include "app/shell/LogRecord.h"

#include <fmt/format.h>

#include <cstdio>

#include "engine/core/Build.h"
#include "engine/core/EnumName.h"

namespace App {

namespace {

LogRecord* current = nullptr;

}  // namespace

LogRecord::LogRecord() : isRecording(!IsProductionBuild()) {
    current = this;
    SetLogSink([this](LogLevel level, std::string_view line) { Take(level, line); });
}

LogRecord::~LogRecord() {
    current = nullptr;
    SetLogSink({});
}

LogRecord& LogRecord::Current() {
    return *current;
}

void LogRecord::SetRecording(bool shouldRecord) {
    isRecording = shouldRecord;
    if (!isRecording) Clear();
}

void LogRecord::Take(LogLevel level, std::string_view line) {
    // Where that is a file on a full disk, it is lost; fmt::print would throw.
    if (level >= LogLevel::Warning) std::fputs(fmt::format("{}: {}\n", EnumName(level), line).c_str(), stderr);
    if (!isRecording) return;
    text.append(line).append("\n");
    // Cuts after the first line break from the middle on, so whole lines remain. There is one,
    // since the text ends with it.
    if (text.size() > MostBytes) text.erase(0, text.find('\n', text.size() / 2) + 1);
    Recorded.Raise(level, std::string(line));
}

}  // namespace App
