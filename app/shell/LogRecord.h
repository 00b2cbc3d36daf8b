#pragma once

#include <string>

#include "app/shell/Namespace.h"
#include "engine/core/Event.h"
#include "engine/core/Log.h"

namespace App {

// Keeps what the program logs, for testers to read and to send. Production builds keep nothing.
class LogRecord {
public:
    LogRecord();
    ~LogRecord();
    LogRecord(const LogRecord&) = delete;
    LogRecord& operator=(const LogRecord&) = delete;

    static LogRecord& Current();

    // Switching it off forgets what there is.
    void SetRecording(bool shouldRecord);
    bool IsRecording() const { return isRecording; }
    const std::string& GetText() const { return text; }
    void Clear() { text.clear(); }
    // Each line as it is recorded. Whoever hears it logs nothing.
    Event<LogLevel, std::string> Recorded;

private:
    static constexpr std::size_t MostBytes = std::size_t(1) << 20;  // the oldest lines go first

    void Take(LogLevel level, std::string_view line);

    bool isRecording;
    std::string text;
};

}  // namespace App
