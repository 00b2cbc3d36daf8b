#pragma once

#include <array>
#include <map>
#include <string>
#include <string_view>

#include "app/shell/Namespace.h"
#include "engine/scene/SingleInstance.h"
#include "engine/storage/Resources.h"

namespace App {

// The languages in the order of the tables' columns. The last one is for looking at pages: every
// text in it is marked and long.
enum class ELanguage { en, de, fr, es, ru, nl, pl, ja, ko, it, uk, hr, hu, debug };
inline constexpr std::size_t LanguageCount = 14;

// The one that the phone speaks, or the closest that the app knows.
ELanguage PhoneLanguage();

// All texts of the app by their keys, from tables that are edited as spreadsheets: a row for each
// key, a column for each language. Rows that cannot be used are left out with a warning, and a
// text that is missing in a language shows in English.
class StringTable {
public:
    // Of two rows with one key the first counts.
    void Add(std::string_view csv, std::string_view name);

    // Takes over what it doesn't have itself.
    void Complete(const StringTable& other) { rows.insert(other.rows.begin(), other.rows.end()); }

    // Nothing when there is no such key.
    const std::string* Find(std::string_view key, ELanguage language) const;
    bool IsEmpty() const { return rows.empty(); }

private:
    using Row = std::array<std::string, LanguageCount>;

    std::map<std::string, Row, std::less<>> rows;
};

// The language of the moment and the texts in it. Pages ask with Text and Key; those who show
// texts of another kind listen to the Vocabulary.
class Localization final : public SingleInstance<Localization> {
public:
    // Speaks the phone's language until somebody chooses another one.
    Localization();

    ELanguage GetLanguage() const { return language; }
    void SwitchLanguage(ELanguage language);

    std::string GetLocalization(std::string_view key) const { return GetLocalization(key, language); }
    std::string GetLocalization(std::string_view key, ELanguage language) const;

    // Takes texts from newer tables; what they lack stays as it is. False when there are none.
    bool UseTables(const Resources& resources);

    // Shows the keys in place of the texts, outside production builds.
    void DisplayKeys(bool show);

private:
    // Everything on the screen follows.
    void TellAll();

    StringTable table;
    ELanguage language;
    bool displaysKeys = false;
};

}  // namespace App
