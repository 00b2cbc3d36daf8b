#pragma once

#include <algorithm>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Text.h"
#include "sdk/core/logging/Logger.h"
#include "sdk/persistence/LocalFileGateway.h"
#include "sdk/persistence/Repositories.h"

namespace Molarix::Mobile::SDK::Persistence {

// What a repository says in the log.
struct LineFileTexts {
    std::string_view Loading;
    std::string_view WrongValueCount;
    std::string_view Unreadable;
    std::string_view Saving;
    std::string_view AlreadyExists;
    std::string_view Updating;
    std::string_view DoesNotExist;
};

// Small records that share one text file, a line for each, with separators between the values.
// The file is read once and written whole at every change.
//
// A format names the file and turns a record into values and back:
//
//     struct SeenDeviceFormat {
//         using Record = Core::SeenDevice;
//         static constexpr std::string_view File = "Firmware/SeenDevices.dat";
//         static constexpr char Separator = ',';
//         static constexpr std::size_t ValueCount = 4;
//         static constexpr bool LastLineCounts = false;  // of two about the same brush
//         static constexpr LineFileTexts Texts = {…};
//         static std::vector<std::string> ToValues(const Record& device);
//         static std::optional<Record> FromValues(const std::vector<std::string_view>& values);
//     };
template <typename Format>
class LineFileRepository final : public IRepository<typename Format::Record> {
    using Record = typename Format::Record;

public:
    explicit LineFileRepository(LocalFileGateway gateway) : files(gateway) {
        const Engine::Bytes content = files.Load(Format::File).value_or(Engine::Bytes());
        Core::LogDebug(Format::Texts.Loading, {{"Length", content.size()}});
        for (const std::string_view line : Engine::Split(Engine::ToText(content), '\n')) Read(line);
    }

    std::vector<Record> GetAll() const override { return records; }

    std::vector<std::string> GetIds() const override {
        std::vector<std::string> ids;
        for (const Record& record : records) ids.push_back(record.Id());
        return ids;
    }

    std::optional<Record> GetById(std::string_view id) const override {
        const auto found = std::ranges::find(records, id, &Record::Id);
        return found != records.end() ? std::optional(*found) : std::nullopt;
    }

    void Add(const Record& record) override {
        if (GetById(record.Id())) {
            Core::LogDebug(Format::Texts.AlreadyExists);
        } else {
            Update(record);
        }
    }

    void Update(const Record& record) override {
        std::vector<Record> changed = records;
        if (Put(changed, record)) Core::LogDebug(Format::Texts.Updating);
        Save(std::move(changed));
    }

    void Delete(std::string_view id) override {
        std::vector<Record> changed = records;
        if (std::erase_if(changed, [id](const Record& record) { return record.Id() == id; }) == 0) {
            Core::LogDebug(Format::Texts.DoesNotExist);
        } else {
            Save(std::move(changed));
        }
    }

private:
    // True when it took the place of another.
    static bool Put(std::vector<Record>& all, const Record& record) {
        const auto stored = std::ranges::find(all, record.Id(), &Record::Id);
        if (stored == all.end()) {
            all.push_back(record);
            return false;
        }
        *stored = record;
        return true;
    }

    void Read(std::string_view line) {
        if (line.empty()) return;
        std::vector<std::string_view> values = Engine::Split(line, Format::Separator);
        std::ranges::transform(values, values.begin(), Engine::Trim);
        if (values.size() != Format::ValueCount) {
            Core::LogDebug(Format::Texts.WrongValueCount, {{"line", line}});
            return;
        }
        const std::optional<Record> record = Format::FromValues(values);
        if (!record) {
            Core::LogWarning(Format::Texts.Unreadable, {{"line", line}});
        } else if (Format::LastLineCounts || !GetById(record->Id())) {
            Put(records, *record);
        }
    }

    // Empty for a record that doesn't fit into a line; it is known until the end of the run.
    static std::string ToLine(const Record& record) {
        if (record.Id().empty()) return {};
        std::string line;
        for (const std::string& value : Format::ToValues(record)) {
            if (value.find_first_of(std::string{Format::Separator, '\r', '\n'}) != value.npos) {
                Core::LogWarning("Record not written, a value holds a separator.", {{"Id", record.Id()}});
                return {};
            }
            if (!line.empty()) line += Format::Separator;
            line += value;
        }
        return line + '\n';
    }

    void Save(std::vector<Record> changed) {
        Core::LogDebug(Format::Texts.Saving);
        std::string text;
        for (const Record& record : changed) text += ToLine(record);
        files.Save(Format::File, Engine::ToBytes(text));
        records = std::move(changed);
    }

    LocalFileGateway files;
    std::vector<Record> records;
};

}  // namespace Molarix::Mobile::SDK::Persistence
