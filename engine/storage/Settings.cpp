/*
 * Holds the settings in a map and turns them to and from a text of one escaped line per value.
 * Construction loads the file if there is one, and from then on the getters look only in the map.
 * Setting and deleting alter the map and raise the changed flag. Save writes the whole text anew
 * and lowers the flag once the write has gone through.
 */
#include "engine/storage/Settings.h"

#include <algorithm>
#include <optional>
#include <type_traits>

#include "engine/core/Log.h"
#include "engine/core/Text.h"

namespace Engine {

namespace {

// The file holds one value a line: its kind, key and value, with tabs between them.
constexpr std::string_view Escaped = "\\\t\n";
// In the same order as Escaped: a position found in one is used as the index into the other.
constexpr std::string_view Letters = "\\tn";

void AppendEscaped(std::string& line, std::string_view text) {
    for (const char letter : text) {
        const std::size_t found = Escaped.find(letter);
        if (found == std::string_view::npos) {
            line += letter;
        } else {
            // A tab is at index 1 of Escaped, so it becomes a backslash and "t". No raw tab or
            // line end is left to be taken for a separator.
            line += {'\\', Letters[found]};
        }
    }
}

std::string Unescape(std::string_view text) {
    std::string plain;
    for (std::size_t i = 0; i < text.size(); ++i) {
        // A backslash at the very end stands for itself. Before a letter that is not in Letters
        // the backslash is dropped and the letter kept.
        const bool escapes = text[i] == '\\' && i + 1 < text.size();
        const std::size_t found = escapes ? Letters.find(text[++i]) : std::string_view::npos;
        plain += found == std::string_view::npos ? text[i] : Escaped[found];
    }
    return plain;
}

std::string_view TakeUpTo(std::string_view& text, char separator) {
    // Without a separator the length is npos: substr then takes the whole text, and the rest
    // becomes empty.
    const std::size_t length = text.find(separator);
    const std::string_view taken = text.substr(0, length);
    text.remove_prefix(length == std::string_view::npos ? text.size() : length + 1);
    return taken;
}

}  // namespace

Settings::Settings(DataFolder& folder, std::string_view fileName) : folder(folder), fileName(fileName) {
    if (!current) current = this;
    if (folder.Exists(fileName)) Load(folder.ReadText(fileName));
}

// A line without its end is damaged: half a value could pass for a whole one.
void Settings::Load(std::string_view text) {
    // From "int\tcoins\t3\ntext\tsave\tMia" this keeps coins and drops save.
    while (text.contains('\n')) {
        std::string_view value = TakeUpTo(text, '\n');
        const std::string_view kind = TakeUpTo(value, '\t');
        // Split first and unescape afterwards; the other way round, a tab inside a key would end
        // it early.
        const std::string key = Unescape(TakeUpTo(value, '\t'));
        if (kind == "text") values[key] = Unescape(value);
        if (kind == "int") {
            // A number that cannot be read leaves no entry, so the key reads as its default.
            if (const auto number = ToNumber<std::int32_t>(value)) values[key] = *number;
        }
        if (kind == "float") {
            if (const auto number = ToNumber<float>(value)) values[key] = *number;
        }
    }
}

std::string Settings::Written() const {
    std::string text;
    for (const auto& [key, value] : values) {
        // The order must match the alternatives of Value, since index() picks the word.
        constexpr std::string_view kinds[] = {"int", "float", "text"};
        text.append(kinds[value.index()]).append("\t");
        AppendEscaped(text, key);
        text += '\t';
        std::visit(
            [&text](const auto& content) {
                if constexpr (std::is_same_v<decltype(content), const std::string&>) {
                    AppendEscaped(text, content);
                } else {
                    // to_chars without a precision writes the shortest digits that read back as
                    // the same float, and 32 characters hold these as well as any 32-bit integer.
                    char digits[32];
                    text.append(digits, std::to_chars(digits, std::end(digits), content).ptr);
                }
            },
            value);
        text += '\n';
    }
    return text;
}

template <typename T>
T Settings::Find(std::string_view key, T otherwise) const {
    const auto found = values.find(key);
    // get_if gives null when the value is of another kind, which then counts as missing.
    const T* value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
    return value != nullptr ? *value : otherwise;
}

std::int32_t Settings::Get(std::string_view key, std::int32_t otherwise) const {
    return Find(key, otherwise);
}

float Settings::Get(std::string_view key, float otherwise) const {
    return Find(key, otherwise);
}

std::string Settings::Get(std::string_view key, std::string_view otherwise) const {
    return Find(key, std::string(otherwise));
}

void Settings::Put(std::string_view key, Value value) {
    const auto found = values.find(key);
    // An equal value leaves the flag alone, so that Save has nothing to write. The same number as
    // another kind is a change: 3 and 3.0f do not compare equal.
    if (found != values.end() && found->second == value) return;
    values.insert_or_assign(std::string(key), std::move(value));
    changed = true;
}

void Settings::Delete(std::string_view key) {
    const auto found = values.find(key);
    if (found == values.end()) return;
    values.erase(found);
    changed = true;
}

void Settings::DeleteAll(std::span<const std::string_view> except) {
    const std::size_t deleted = std::erase_if(values, [except](const auto& value) {
        // The exceptions are beginnings of keys: "Lang" keeps "LanguageIndex". With an empty list
        // none_of is true, and everything goes.
        return std::ranges::none_of(except, [&](std::string_view start) { return value.first.starts_with(start); });
    });
    changed = changed || deleted > 0;
}

bool Settings::Save() {
    if (!changed) return true;
    try {
        folder.Write(fileName, Written());
        // Reached only when Write has not thrown. A FileError is caught here because the
        // destructor saves too, and an exception leaving it would end the program.
        changed = false;
    } catch (const FileError& error) {
        Log(LogLevel::Error, error.what());
    }
    return !changed;
}

}  // namespace Engine
