#pragma once

#include <algorithm>
#include <filesystem>
#include <map>
#include <string>
#include <utility>

#include "engine/net/Json.h"
#include "engine/storage/DataFolder.h"
#include "engine/storage/FileError.h"

namespace Sim {

// What a service keeps of somebody: one readable file for each, named after the id. Other programs
// may write them too.
template <typename Record>
class Records {
public:
    Records(Engine::DataFolder& folder, std::string name) : folder(folder), name(std::move(name)) { Refresh(); }

    // Reads what has changed on the disk.
    void Refresh() {
        for (const std::string& file : folder.List(name)) {
            const std::string id = file.substr(0, file.find('.'));
            if (std::exchange(written[id], WrittenAt(id)) == written[id]) continue;
            std::optional<Record> record = Engine::FromJson<Record>(folder.ReadText(name + "/" + file));
            if (record) records.insert_or_assign(id, *std::move(record));
        }
    }

    Record* Get(const std::string& id) {
        const auto found = records.find(id);
        return found != records.end() ? &found->second : nullptr;
    }
    template <typename Condition>
    Record* Find(Condition condition) {
        const auto found = std::ranges::find_if(records, [&](const auto& entry) { return condition(entry.second); });
        return found != records.end() ? &found->second : nullptr;
    }
    Record& Add(Record record) {
        const std::string id = record.id;
        return records.insert_or_assign(id, std::move(record)).first->second;
    }
    // What could not be written has not happened: then the disk's state counts again.
    void Save(const Record& record) {
        const std::string id = record.id;
        try {
            folder.Write(name + "/" + id + ".json", Engine::ToJson(record));
        } catch (const Engine::FileError&) {
            written.erase(id);
            records.erase(id);
            throw;
        }
        written[id] = WrittenAt(id);
    }

    auto begin() { return records.begin(); }
    auto end() { return records.end(); }

private:
    std::filesystem::file_time_type WrittenAt(const std::string& id) const {
        return std::filesystem::last_write_time(folder.PathOf(name + "/" + id + ".json"));
    }

    Engine::DataFolder& folder;
    std::string name;
    std::map<std::string, Record> records;
    std::map<std::string, std::filesystem::file_time_type> written;
};

}  // namespace Sim
