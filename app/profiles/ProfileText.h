#pragma once

#include <algorithm>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "app/shell/Namespace.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"

// How children are kept as text: a line of fields for each, and lines in a list of records.
//
// A profile names its fields once, in stored order; writer and reader visit them:
//
//     static void ForEachField(auto& child, const auto& visit) {
//         visit(Capitals(child.Alive));
//         visit(child.Name);
//         visit(Digits(child.brushMonth));
//     }
namespace App {

// "TRUE" and "FALSE" instead of "True" and "False".
template <typename Flag>
struct Capitals {
    explicit Capitals(Flag& flag) : Value(flag) {}
    Flag& Value;
};

// A list without separators: one digit for each entry.
template <typename List>
struct Digits {
    explicit Digits(List& list) : Values(list) {}
    List& Values;
};

struct ProfileSigns {
    char FieldEnd = '~';
    char EntryEnd = '`';  // in lists
    char LineEnd = '~';   // after each profile, where no records tell them apart
    char Decimal = '.';
    // In place of separators in a text; they are left out without it.
    std::optional<char> Substitute = {};
};

// Without anything that separates fields, entries or records.
std::string WithoutSeparators(std::string_view text, const ProfileSigns& signs);

// A date and time as all regions read it, "10/25/2014 14:30:00". Dates that were written in the
// phone's own form are read too.
std::string ToProfileDate(WallTime time);
std::optional<WallTime> ReadProfileDate(std::string_view text);
// The same, but what is still to come counts as now.
std::optional<WallTime> FromProfileDate(std::string_view text);

class ProfileWriter {
public:
    explicit ProfileWriter(const ProfileSigns& signs) : signs(signs) {}

    template <typename T>
    void operator()(const T& value) const {
        if (!std::exchange(isFirst, false)) line += signs.FieldEnd;
        Write(value);
    }
    std::string Line() const { return line; }

private:
    void Write(bool value) const { line += value ? "True" : "False"; }
    void Write(int value) const { line += std::to_string(value); }
    void Write(float value) const;
    void Write(const std::string& value) const { line += WithoutSeparators(value, signs); }
    void Write(WallTime value) const { line += ToProfileDate(value); }
    template <typename Flag>
    void Write(const Capitals<Flag>& flag) const {
        line += flag.Value ? "TRUE" : "FALSE";
    }
    template <typename List>
    void Write(const Digits<List>& list) const {
        for (const int value : list.Values) line += static_cast<char>('0' + std::clamp(value, 0, 9));
    }
    template <typename T>
    void Write(const std::vector<T>& values) const {
        for (std::size_t i = 0; i < values.size(); ++i) {
            if (i > 0) line += signs.EntryEnd;
            Write(values[i]);
        }
    }

    const ProfileSigns signs;
    mutable std::string line;
    mutable bool isFirst = true;
};

// What is missing or cannot be read stays as it was.
class ProfileReader {
public:
    ProfileReader(std::string_view line, const ProfileSigns& signs)
        : signs(signs), fields(Split(line, signs.FieldEnd)) {}
    // Fields that a line lacks read as this one.
    ProfileReader(std::string_view line, const ProfileSigns& signs, std::string_view missing, std::size_t count)
        : ProfileReader(line, signs) {
        fields.resize(std::max(fields.size(), count), missing);
    }

    std::size_t Count() const { return fields.size(); }

    template <typename T>
    void operator()(T&& value) const {
        if (next < fields.size()) Read(fields[next++], value);
    }

private:
    static bool Read(std::string_view text, bool& value);
    static bool Read(std::string_view text, int& value);
    static bool Read(std::string_view text, float& value);
    static bool Read(std::string_view text, std::string& value) {
        value = text;
        return true;
    }
    static bool Read(std::string_view text, WallTime& value);
    static bool Read(std::string_view text, const Capitals<bool>& flag) {
        flag.Value = text == "TRUE";
        return true;
    }
    template <typename List>
    static bool Read(std::string_view text, const Digits<List>& list) {
        if (text.empty() || !std::ranges::all_of(text, [](char digit) { return digit >= '0' && digit <= '9'; })) {
            return false;
        }
        list.Values.clear();
        for (const char digit : text) list.Values.push_back(static_cast<typename List::value_type>(digit - '0'));
        return true;
    }
    // A list with an entry that cannot be read stays as it was.
    template <typename T>
    bool Read(std::string_view text, std::vector<T>& values) const {
        std::vector<T> read;
        for (const std::string_view entry :
             text.empty() ? std::vector<std::string_view>() : Split(text, signs.EntryEnd)) {
            if (!Read(entry, read.emplace_back())) return false;
        }
        if (std::is_same_v<T, std::string> || !read.empty()) values = std::move(read);
        return true;
    }

    const ProfileSigns signs;
    std::vector<std::string_view> fields;
    mutable std::size_t next = 0;
};

inline constexpr std::string_view ProfileType = "PROFILE";

// One of a list of records, as the phone keeps them in one text.
struct StoredRecord {
    std::string Type;
    std::string Name;
    std::string Value;
};
// Leaves out what is no record.
std::vector<StoredRecord> ReadRecords(std::string_view text);
// Each under a name of its own: the second Anna becomes "Anna#2". Children among the others, who have found no place,
// come last, so that they take nobody else's at the next start.
std::string WriteRecords(const std::vector<StoredRecord>& others, const std::vector<StoredRecord>& children);

}  // namespace App
