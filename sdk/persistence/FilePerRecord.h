#pragma once

#include <algorithm>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Encoding.h"
#include "sdk/core/logging/Logger.h"
#include "sdk/persistence/LocalFileGateway.h"
#include "sdk/persistence/Repositories.h"

namespace Molarix::Mobile::SDK::Persistence {

// Records of which each has a gzip file of its own. The file's name says which record it is;
// Content is the member that the file holds.
template <typename Record, Engine::Bytes Record::* Content>
class FilePerRecord : public IRepository<Record> {
public:
    explicit FilePerRecord(LocalFileGateway files) : files(files) {}

    std::vector<Record> GetAll() const override {
        std::vector<Record> records;
        for (const StoredFile& stored : List()) {
            if (std::optional<Record> record = Load(stored)) records.push_back(*std::move(record));
        }
        return records;
    }

    std::vector<std::string> GetIds() const override {
        std::vector<std::string> ids;
        for (StoredFile& stored : List()) ids.push_back(std::move(stored.Head.Id));
        return ids;
    }

    std::optional<Record> GetById(std::string_view id) const override {
        const std::optional<StoredFile> stored = Find(id);
        return stored ? Load(*stored) : std::nullopt;
    }

    void Add(const Record& record) override {
        if (!GetById(record.Id)) Update(record);
    }

    void Update(const Record& record) override {
        const std::optional<StoredFile> stored = Find(record.Id);
        const bool isPacked = !stored || stored->IsPacked;
        files.Save(stored ? stored->Path : NewFile(record), isPacked ? Engine::Gzip(record.*Content) : record.*Content);
    }

    void Delete(std::string_view id) override {
        for (const StoredFile& stored : List()) {
            if (stored.Head.Id == id) files.Delete(stored.Path);
        }
    }

protected:
    struct StoredFile {
        std::filesystem::path Path;
        Record Head;  // what the name tells of the record
        bool IsPacked = true;
    };

    virtual std::vector<StoredFile> List() const = 0;
    virtual std::filesystem::path NewFile(const Record& record) const = 0;

    std::optional<StoredFile> Find(std::string_view id) const {
        std::vector<StoredFile> all = List();
        const auto found = std::ranges::find(all, id, [](const StoredFile& stored) { return stored.Head.Id; });
        return found != all.end() ? std::optional(std::move(*found)) : std::nullopt;
    }

    LocalFileGateway files;

private:
    std::optional<Record> Load(const StoredFile& stored) const {
        std::optional<Engine::Bytes> content = files.Load(stored.Path);
        if (!content) return std::nullopt;
        if (stored.IsPacked) content = Engine::Gunzip(*content);
        if (!content) {
            Core::LogWarning("Stored file is damaged, skipping it.", {{"path", stored.Path.native()}});
            return std::nullopt;
        }
        Record record = stored.Head;
        record.*Content = *std::move(content);
        return record;
    }
};

}  // namespace Molarix::Mobile::SDK::Persistence
