/*
 * Receives the SDK's log events through one sink and writes them to the console and to an open
 * file, each by its own level. While fileName is empty, no line reaches a file. Start opens the
 * first file; a lasting loss of focus closes it, the next focus opens another, and a new user or a
 * full file swaps it at once. Each opening also hands over files that earlier runs left. Opening
 * and closing write log lines themselves, so these methods are re-entered and the order of their
 * steps matters.
 */
#include "sdk/core/host/LoggingGateway.h"

#include <fmt/format.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <utility>

#include "engine/core/Encoding.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Text.h"
#include "engine/core/TimeText.h"
#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK::Core {

namespace {

constexpr std::string_view FilePrefix = "BrushSdkLog_";
constexpr std::string_view OpenExtension = ".tmp";
constexpr std::string_view ClosedExtension = ".bin";

std::string PathOf(std::string_view name, std::string_view extension) {
    return fmt::format("{}/{}{}", LoggingGateway::Directory, name, extension);
}

// "const int &Molarix::Mobile::SDK::Core::Battery::Read(int) const" reads "Core.Battery.Read".
std::string CallsiteText(const std::source_location& callsite) {
    std::string text = callsite.function_name();
    // This goes first, since its "(" would end the search below.
    Engine::Replace(text, "(anonymous namespace)::", "");
    Engine::Replace(text, "Molarix::Mobile::SDK::", "");
    // The name stands between its result and its arguments; both may have arguments of their own.
    std::size_t begin = 0;
    std::size_t end = 0;
    // Only a "(" outside angle brackets ends the name, so the one in "std::function<int(int)>" is
    // passed over.
    for (int depth = 0; end < text.size() && (depth > 0 || text[end] != '('); ++end) {
        if (text[end] == '<') ++depth;
        if (text[end] == '>') --depth;
        // In "const int &Core::Read(int)" begin moves to 6, 10 and 11, so the last mark before the
        // name decides.
        if (depth == 0 && std::string_view(" *&").contains(text[end])) begin = end + 1;
    }
    text = text.substr(begin, end - begin);
    Engine::Replace(text, "::", ".");
    return text;
}

std::string ContextText(const LogEvent& event) {
    return event.Context.IsEmpty() ? "" : event.Context.JSON();
}

void WriteToConsole(const LogEvent& event) {
    // A callsite is cut at 45 characters to keep the columns; message and context are padded but
    // not cut.
    const std::string line = fmt::format("BrushSdk | [{:<5}] | [Thread {:>2}] | {:<45.45} | {:<35} | {:<45}\n",
                                         Engine::ToUpper(Engine::EnumName(event.Level)), syscall(SYS_gettid),
                                         CallsiteText(event.Callsite), event.Message, ContextText(event));
    std::fwrite(line.data(), 1, line.size(), event.Level >= LogLevel::Warn ? stderr : stdout);
}

}  // namespace

LoggingGateway::LoggingGateway(Engine::DataFolder& folder, const Engine::Phone& phone,
                               SdkLoggingConfiguration configuration, AppStateTracker& appState,
                               UserInfoProvider& users, Store store)
    : folder(folder),
      phone(phone),
      configuration(configuration),
      store(std::move(store)),
      userId(users.GetUserInfo().UserId) {
    if (configuration.DisableLogging) return;
    // The sink must hear what either target wants, hence the lower level; Write then sorts by
    // target.
    SetLogSink([this](const LogEvent& event) { Write(event); },
               std::min(configuration.TargetConsoleLevel, configuration.TargetLocalFileLevel));
    appState.AppStateChanged.Add(this, &LoggingGateway::OnAppStateChanged);
    users.UserInfoChanged.Add(this, &LoggingGateway::OnUserInfoChanged);
}

LoggingGateway::~LoggingGateway() {
    // The sink holds this and must not outlive it. An open file stays as ".tmp" for the next
    // start.
    if (!configuration.DisableLogging) SetLogSink(nullptr, LogLevel::Off);
}

void LoggingGateway::Start(const AppInfo& startedApp) {
    app = startedApp;
    OpenFile();
}

void LoggingGateway::Write(const LogEvent& event) {
    if (event.Level >= configuration.TargetConsoleLevel) WriteToConsole(event);
    if (event.Level >= configuration.TargetLocalFileLevel && !fileName.empty()) WriteToFile(event);
}

// Nobody's work ends because a log line could not be written.
void LoggingGateway::WriteToFile(const LogEvent& event) {
    const std::string line = LogContext{{"Timestamp", Engine::ToIsoText(Engine::Loop::Current().LocalNow())},
                                        {"Level", event.Level},
                                        {"Callsite", CallsiteText(event.Callsite)},
                                        {"Message", event.Message},
                                        {"SessionId", sessionId},
                                        {"Context", ContextText(event)},
                                        {"Exception", event.Exception}}
                                 .JSON() +
                             "\n";
    try {
        folder.Append(PathOf(fileName, OpenExtension), line);
        fileSize += line.size();
    } catch (const Engine::FileError&) {
        if (!std::exchange(hasFailed, true)) Engine::LogCaught("SDK log");
    }
    // Checked after the write, so a file can pass 2097152 bytes by its last line.
    if (fileSize > MaxLogSize) OpenFile();
}

void LoggingGateway::OpenFile() {
    if (configuration.DisableLogging || configuration.TargetLocalFileLevel == LogLevel::Off) return;
    CloseFile();
    // Left files go before the new one is begun, because the sweep takes whatever ends in ".tmp",
    // an open file too.
    HandOverLeftFiles();
    openedAt = std::max(Engine::Loop::Current().UtcNow(), openedAt + Engine::Ticks(1));  // no two of one name
    fileName = std::string(FilePrefix) + Engine::ToFileNameText(openedAt);
    fileSize = 0;
    hasFailed = false;
    const Engine::PhoneDescription& description = phone.Description();
    // fileName is set by now, so this becomes the new file's first line if the file's level admits
    // it.
    LogDebug("Creating new log file.", {{"AppName", description.ProductName},
                                        {"AppId", app.AppId},
                                        {"AppVersion", description.AppVersion},
                                        {"BrushSdkVersion", app.BrushSdkVersion},
                                        {"DeviceModel", description.DeviceModel},
                                        {"OperatingSystem", description.OperatingSystem},
                                        {"UserId", userId}});
}

void LoggingGateway::CloseFile() {
    if (fileName.empty()) return;
    // The next log line still goes into this file; with the old size it would be found full again
    // and call OpenFile without end.
    fileSize = 0;
    LogDebug("Removing local file target.", {{"filePath", PathOf(fileName, OpenExtension)}});
    // The name is emptied before the hand-over, so that nothing logged meanwhile is appended to
    // this file.
    HandOver(std::exchange(fileName, {}));
}

// The packed log becomes ".bin" in one step, and only then the ".tmp" goes: a full disk or a
// kill leaves a whole log in one form or both.
void LoggingGateway::HandOver(const std::string& name) {
    try {
        const std::string open = PathOf(name, OpenExtension);
        const Engine::Bytes content = folder.Read(open);
        // The store gets the content unpacked. Without one, a name that already has its ".bin" was
        // packed before but not deleted, so only the delete is made up for.
        if (store) {
            store(name, content);
        } else if (const std::string closed = PathOf(name, ClosedExtension); !folder.Exists(closed)) {
            folder.Write(closed, Engine::Gzip(content));
        }
        // Reached only when neither the store nor the write threw; otherwise the ".tmp" stays and
        // is offered again at the next opening.
        folder.Delete(open);
    } catch (...) {
        Engine::LogCaught("Closed SDK log");
    }
}

void LoggingGateway::HandOverLeftFiles() {
    for (const std::string& file : folder.List(Directory)) {
        if (!file.ends_with(OpenExtension)) continue;
        if (file.starts_with("ZEDudaZaz")) {  // what an early release left behind
            folder.Delete(fmt::format("{}/{}", Directory, file));
        } else {
            HandOver(file.substr(0, file.size() - OpenExtension.size()));
        }
    }
}

void LoggingGateway::OnAppStateChanged(const AppStateChange& change) {
    if (change.AppState == AppState::Defocused) CloseFile();
    if (change.AppState == AppState::Quitting) {  // the open file is handed over at the next start
        fileName.clear();
        SetLogSink(nullptr, LogLevel::Off);
    }
    if (change.AppState == AppState::Focused && fileName.empty()) OpenFile();
}

void LoggingGateway::OnUserInfoChanged(const DeviceHandle&, const UserInfo& user) {
    if (user.UserId == userId) return;
    const bool wasOpen = !fileName.empty();
    // The old user's file is closed before userId changes. With no file open only userId changes,
    // and the next file begins with it.
    CloseFile();
    userId = user.UserId;
    if (wasOpen) OpenFile();
}

}  // namespace Molarix::Mobile::SDK::Core
