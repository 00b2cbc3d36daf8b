#pragma once

#include "sdk/persistence/FilePerRecord.h"

namespace Molarix::Mobile::SDK::Persistence {

// The closed log files in the folder "Logs", where the logging gateway leaves them.
class LogFiles final : public FilePerRecord<SdkLog, &SdkLog::Data> {
public:
    using FilePerRecord::FilePerRecord;

private:
    std::vector<StoredFile> List() const override;
    std::filesystem::path NewFile(const SdkLog& log) const override;
};

}  // namespace Molarix::Mobile::SDK::Persistence
