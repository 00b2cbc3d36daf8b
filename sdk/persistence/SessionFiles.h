#pragma once

#include "sdk/persistence/FilePerRecord.h"

namespace Molarix::Mobile::SDK::Persistence {

// Each session is a file: "sensorsData/session_ID_TIME.bin" if it was recorded online,
// "offline/offlineSession_ID_TIME.bin" if by the brush alone.
class SessionFiles final : public FilePerRecord<StoredSession, &StoredSession::RawSessionData> {
public:
    // Also puts in order what a run left behind that ended while it was writing.
    explicit SessionFiles(LocalFileGateway files);

    // The partner edition keeps the files of uploaded sessions, under a name that no call here
    // finds any more. One that went on after its upload is there once, as a whole.
    void RenameUploadedSession(const StoredSession& session);

private:
    std::vector<StoredFile> List() const override;
    std::filesystem::path NewFile(const StoredSession& session) const override;
};

}  // namespace Molarix::Mobile::SDK::Persistence
