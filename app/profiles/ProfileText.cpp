/*
 * Turns the fields of children into text and back, and packs their lines with other records into
 * one text. ProfileWriter and ProfileReader handle single fields, and ReadRecords and WriteRecords
 * the list around them. The marks that end records and parts are not escaped, so WithoutSeparators
 * has to keep them out of texts before they are written.
 */
#include "app/profiles/ProfileText.h"

#include <fmt/chrono.h>
#include <fmt/format.h>

#include "app/shell/Texts.h"
#include "app/shell/TimeTexts.h"
#include "app/shell/WallClock.h"
#include "engine/core/TimeText.h"

namespace App {

namespace {

constexpr std::string_view RecordEnd = "&$!";
constexpr std::string_view PartEnd = "%^*";

// "10/25/2014", with or without a time after it.
std::optional<WallTime> ReadNeutralDate(std::string_view text) {
    const auto parts = Split(text, ' ');
    const auto date = Split(parts[0], '/');
    // The exact lengths tell this form from a phone's own: "1/5/2014" is refused here and left to
    // Format().
    if (date.size() != 3 || date[0].size() != 2 || date[1].size() != 2 || date[2].size() != 4) return std::nullopt;
    const std::string time = parts.size() == 2 ? std::string(parts[1]) : "00:00:00";
    // "10/25/2014 14:30:00" becomes "2014-10-25T14:30:00"; without a time it is midnight.
    return parts.size() > 2 ? std::nullopt : FromWallText(fmt::format("{}-{}-{}T{}", date[2], date[0], date[1], time));
}

template <typename Number>
bool ReadNumber(std::string text, Number& value) {
    // Numbers may have been written with a decimal comma, so "3,5" reads as 3.5. Infinity and NaN
    // are refused, and the value stays as it was.
    std::ranges::replace(text, ',', '.');
    const std::optional<Number> read = ToNumber<Number>(text);
    if (!read || !std::isfinite(*read)) return false;
    value = *read;
    return true;
}

// Two records of a type have different names.
void AddRecord(std::vector<StoredRecord>& records, StoredRecord record) {
    const std::string name = record.Name;
    const auto isTaken = [&](const StoredRecord& other) {
        return other.Type == record.Type && other.Name == record.Name;
    };
    // Counts up from the plain name until one is free: with "Anna" and "Anna#2" taken, the next is
    // "Anna#3".
    for (int count = 2; std::ranges::any_of(records, isTaken); ++count) record.Name = fmt::format("{}#{}", name, count);
    records.push_back(std::move(record));
}

}  // namespace

std::string WithoutSeparators(std::string_view text, const ProfileSigns& signs) {
    std::string clean;
    for (const char letter : text) {
        const bool isSeparator = letter == signs.FieldEnd || letter == signs.EntryEnd || letter == signs.LineEnd;
        if (!isSeparator) clean += letter;
        // Looks at the cleaned text after each letter, since leaving something out can bring a
        // mark together: "&~$!" turns into "&$!" once the "~" is gone. Both marks have three
        // characters, so one length fits both.
        const bool endsRecord = clean.ends_with(RecordEnd) || clean.ends_with(PartEnd);
        if (endsRecord) clean.resize(clean.size() - RecordEnd.size());
        if ((isSeparator || endsRecord) && signs.Substitute) clean += *signs.Substitute;
    }
    return clean;
}

std::string ToProfileDate(WallTime time) {
    return fmt::format("{:%m/%d/%Y %H:%M:%S}", ToCalendar(time));
}

std::optional<WallTime> ReadProfileDate(std::string_view text) {
    const std::optional<WallTime> date = ReadNeutralDate(text);
    return date ? date : Format().Read(text);
}

std::optional<WallTime> FromProfileDate(std::string_view text) {
    return ReadProfileDate(text).transform(TodayAtLatest);
}

void ProfileWriter::Write(float value) const {
    std::string number = fmt::format("{:.7g}", value);
    std::ranges::replace(number, '.', signs.Decimal);
    line += number;
}

bool ProfileReader::Read(std::string_view text, bool& value) {
    // Whatever isn't "true" in some spelling counts as false, even an empty field.
    value = ToLower(text) == "true";
    return true;
}

bool ProfileReader::Read(std::string_view text, int& value) {
    return ReadNumber(std::string(text), value);
}

bool ProfileReader::Read(std::string_view text, float& value) {
    return ReadNumber(std::string(text), value);
}

bool ProfileReader::Read(std::string_view text, WallTime& value) {
    const std::optional<WallTime> date = FromProfileDate(text);
    if (date) value = *date;
    return date.has_value();
}

std::vector<StoredRecord> ReadRecords(std::string_view text) {
    std::vector<StoredRecord> records;
    for (const std::string_view record : Split(text, RecordEnd)) {
        const auto parts = Split(record, PartEnd);
        if (parts.size() < 3) continue;
        // Takes the whole rest, not just parts[2], so a value that contains "%^*" stays complete.
        // In "PROFILE%^*Anna%^*x" it starts at 7 + 4 + 6 = 17.
        const std::size_t value = parts[0].size() + parts[1].size() + 2 * PartEnd.size();
        records.push_back({std::string(parts[0]), std::string(parts[1]), std::string(record.substr(value))});
    }
    return records;
}

std::string WriteRecords(const std::vector<StoredRecord>& others, const std::vector<StoredRecord>& children) {
    const auto isWaiting = [](const StoredRecord& other) { return other.Type == ProfileType; };
    std::vector<StoredRecord> records;
    std::ranges::remove_copy_if(others, std::back_inserter(records), isWaiting);
    // These come before the waiting children and so have first claim to their names: with an Anna
    // in both lists, the waiting one becomes "Anna#2".
    for (const StoredRecord& child : children) AddRecord(records, child);
    for (const StoredRecord& other : others) {
        if (isWaiting(other)) AddRecord(records, other);
    }
    std::string text;
    for (const auto& [type, name, value] : records) {
        if (!text.empty()) text += RecordEnd;
        text.append(type).append(PartEnd).append(name).append(PartEnd).append(value);
    }
    return text;
}

}  // namespace App
