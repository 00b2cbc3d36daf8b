/*
 * Wraps reading, writing, deleting and moving in a data folder with log messages. A failed read
 * ends here as an empty result, while a failed change goes through Attempt, which logs it and lets
 * the error reach the caller.
 */
#include "sdk/persistence/LocalFileGateway.h"

#include <algorithm>

#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK::Persistence {

namespace {

// Only a FileError gets the failure message; another exception passes through without one. The
// bare throw hands on the caught exception itself, so callers can still ask it for details.
template <typename Action>
void Attempt(std::string_view doing, std::string_view failure, const Core::LogContext& context, Action action) {
    Core::LogDebug(doing, context);
    try {
        action();
    } catch (const Engine::FileError&) {
        Core::LogCaught(Core::LogLevel::Error, failure, context);
        throw;
    }
}

}  // namespace

// "A+1/2.bin" becomes "A_1_2.bin". Different names can end up as one: "a:b" and "a?b" both give
// "a_b".
std::string LocalFileGateway::GetSafeName(std::string_view name) {
    std::string safe(name);
    std::ranges::replace_if(safe, [](char letter) { return std::string_view("+:\"<>|/\\?!*%").contains(letter); }, '_');
    return safe;
}

std::optional<Engine::Bytes> LocalFileGateway::Load(const std::filesystem::path& file) const {
    Core::LogContext context{{"path", file.native()}};
    Core::LogDebug("Loading file.", context);
    try {
        Engine::Bytes content = folder.Read(file);
        Core::LogDebug("File loaded.", context.Add("Length", content.size()));
        return content;
    } catch (const Engine::FileError& error) {
        // A missing file is an ordinary case and no error in the log. The caller gets the same
        // empty result either way and can't tell the two apart.
        if (!error.IsNotFound()) {
            Core::LogCaught(Core::LogLevel::Error, "Error during file reading.", context);
        }
        return std::nullopt;
    }
}

void LocalFileGateway::Save(const std::filesystem::path& file, Engine::ByteView content) {
    Attempt("Saving file.", "Error during file saving.", {{"path", file.native()}},
            [&] { folder.Write(file, content); });
}

void LocalFileGateway::Delete(const std::filesystem::path& file) {
    Attempt("Removing file.", "Error during file deleting.", {{"path", file.native()}}, [&] { folder.Delete(file); });
}

void LocalFileGateway::Rename(const std::filesystem::path& file, const std::filesystem::path& newFile) {
    Attempt("Renaming file.", "Error during file renaming.", {{"path", file.native()}, {"newPath", newFile.native()}},
            [&] { folder.Move(file, newFile); });
}

}  // namespace Molarix::Mobile::SDK::Persistence
