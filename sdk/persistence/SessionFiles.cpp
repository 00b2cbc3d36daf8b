#include "sdk/persistence/SessionFiles.h"

#include <fmt/format.h>

#include <string>

#include "engine/core/Loop.h"
#include "engine/core/Text.h"
#include "engine/core/TimeText.h"

namespace Molarix::Mobile::SDK::Persistence {

namespace {

struct Place {
    SessionType Type;
    std::string_view Directory;
    std::string_view Prefix;
};
constexpr Place Places[] = {
    {SessionType::Online, "sensorsData", "session"},
    {SessionType::Offline, "offline", "offlineSession"},
};

const std::string UploadedPrefix = "uploaded_";

// Earlier versions called the files of online sessions ".dat".
bool IsSession(const std::filesystem::path& name, SessionType type) {
    return name.extension() == ".bin" || (name.extension() == ".dat" && type == SessionType::Online);
}

// Earlier versions wrote a session as ".tmp" and gave it its name afterwards.
void FinishInterrupted(LocalFileGateway& files, const std::filesystem::path& file) {
    const std::optional<Engine::Bytes> content = files.Load(file);
    if (!content) return;
    std::filesystem::path finished = file;
    finished.replace_extension(".bin");
    try {
        if (Engine::Gunzip(*content)) {
            files.Rename(file, finished);
        } else {
            files.Delete(file);
        }
    } catch (const Engine::FileError&) {
        // It is in the log, and the next start tries again.
    }
}

}  // namespace

SessionFiles::SessionFiles(LocalFileGateway files) : FilePerRecord(files) {
    for (const Place& place : Places) {
        files.DeleteUnfinished(place.Directory);
        for (const std::filesystem::path name : files.List(place.Directory)) {
            if (name.extension() == ".tmp") FinishInterrupted(files, place.Directory / name);
        }
    }
}

void SessionFiles::RenameUploadedSession(const StoredSession& session) {
    const Place& place = Places[session.Type == SessionType::Online ? 0 : 1];
    const std::string earlier =
        LocalFileGateway::GetSafeName(fmt::format("{}{}_{}_", UploadedPrefix, place.Prefix, session.Id));
    for (const std::string& name : files.List(place.Directory)) {
        if (name.starts_with(earlier)) files.Delete(std::filesystem::path(place.Directory) / name);
    }
    Add(session);
    for (const StoredFile& stored : List()) {
        if (stored.Head.Id != session.Id) continue;
        std::filesystem::path uploaded = stored.Path;
        uploaded.replace_filename(UploadedPrefix + stored.Path.filename().native());
        files.Rename(stored.Path, uploaded);
    }
}

std::vector<SessionFiles::StoredFile> SessionFiles::List() const {
    std::vector<StoredFile> sessions;
    for (const Place& place : Places) {
        for (const std::string& name : files.List(place.Directory)) {
            if (!IsSession(name, place.Type) || name.starts_with('.') || name.starts_with(UploadedPrefix)) continue;
            const std::string stem = std::filesystem::path(name).stem();
            const std::vector<std::string_view> parts = Engine::Split(stem, '_');
            if (parts.size() < 2) continue;
            sessions.push_back(
                {std::filesystem::path(place.Directory) / name, {std::string(parts[1]), place.Type, {}}});
        }
    }
    return sessions;
}

std::filesystem::path SessionFiles::NewFile(const StoredSession& session) const {
    const Place& place = Places[session.Type == SessionType::Online ? 0 : 1];
    const std::string name =
        fmt::format("{}_{}_{}.bin", place.Prefix, session.Id, Engine::ToFileNameText(Engine::Loop::Current().UtcNow()));
    return std::filesystem::path(place.Directory) / LocalFileGateway::GetSafeName(name);
}

}  // namespace Molarix::Mobile::SDK::Persistence
