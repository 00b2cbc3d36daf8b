#pragma once

#include <algorithm>
#include <map>
#include <string>
#include <utility>

#include "engine/net/Json.h"
#include "engine/storage/DataFolder.h"

namespace Sim {

// What a service keeps of somebody: one readable file for each, named after the id.
template <typename Record>
class Records {
public:
    Records(Engine::DataFolder& folder, std::string name) : folder(folder), name(std::move(name)) {
        for (const std::string& file : folder.List(this->name)) {
            std::optional<Record> record = Engine::FromJson<Record>(folder.ReadText(this->name + "/" + file));
            if (record) records.emplace(file.substr(0, file.find('.')), *std::move(record));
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
    void Save(const Record& record) { folder.Write(name + "/" + record.id + ".json", Engine::ToJson(record)); }

    auto begin() { return records.begin(); }
    auto end() { return records.end(); }

private:
    Engine::DataFolder& folder;
    std::string name;
    std::map<std::string, Record> records;
};

}  // namespace Sim
