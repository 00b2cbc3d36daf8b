/*
 * Reads the texts from CSV tables and finds them by key and language. UseTables builds a whole new
 * table before it replaces the old one, and the language comes from the settings or else from the
 * phone. After a change TellAll gives the vocabulary a new lookup, through which Text finds its
 * words.
 */
#include "app/shell/Localization.h"

#include <algorithm>
#include <utility>

#include "app/shell/Services.h"
#include "app/shell/Texts.h"
#include "engine/core/Build.h"
#include "engine/core/Csv.h"
#include "engine/core/EnumName.h"
#include "engine/core/Text.h"
#include "engine/device/Phone.h"
#include "engine/storage/Settings.h"
#include "engine/ui/Wording.h"

namespace App {

namespace {

constexpr std::string_view LanguageIndexKey = "LanguageIndex";

bool IsKey(std::string_view text) {
    const auto isLetter = [](char c) { return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z'); };
    return text.size() > 1 && text[0] == '_' && isLetter(text[1]);
}

// Lines break where they have to, and only there.
std::string Flatten(std::string text) {
    std::ranges::replace_if(text, [](char c) { return c == '\n' || c == '\r'; }, ' ');
    Replace(text, "\u2019", "'");
    return text;
}

}  // namespace

void StringTable::Add(std::string_view csv, std::string_view name) {
    const auto lines = ReadCsv(csv);
    for (std::size_t i = 1; i < lines.size(); ++i) {  // the first one holds the languages
        const auto& cells = lines[i];
        Row row;
        // A line holds its key and at most one cell for each language. Missing cells stay empty.
        // Of two lines with the same key the first one counts, also across files, since they all
        // fill the same rows.
        if (!IsKey(cells[0]) || cells.size() > row.size() + 1 || rows.contains(cells[0])) {
            Log(LogLevel::Warning,
                std::string(name) + ": " + cells[0] + " is no key, is there twice or has too many cells");
            continue;
        }
        std::transform(cells.begin() + 1, cells.end(), row.begin(), Flatten);
        rows.emplace(cells[0], std::move(row));
    }
}

const std::string* StringTable::Find(std::string_view key, ELanguage language) const {
    const auto row = rows.find(key);
    if (row == rows.end()) return nullptr;
    const std::string& text = row->second[static_cast<std::size_t>(language)];
    // An empty cell is replaced by the one in the first column; only an unknown key gives nullptr.
    // The pointer leads into the table and must not be kept beyond its replacement.
    return text.empty() ? &row->second[0] : &text;
}

ELanguage PhoneLanguage() {
    const std::string& spoken = Services::Current().Phone.Description().Language;
    // The loop ends before debug, so no phone can choose that one. "sr" becomes hr, and a language
    // that is not known at all becomes en.
    for (int i = 0; i < static_cast<int>(ELanguage::debug); ++i) {
        if (EnumName(static_cast<ELanguage>(i)) == spoken) return static_cast<ELanguage>(i);
    }
    const bool isUnderstoodAsCroatian = spoken == "sr" || spoken == "bs" || spoken == "sh";
    return isUnderstoodAsCroatian ? ELanguage::hr : ELanguage::en;
}

Localization::Localization() {
    Settings& settings = Services::Current().Settings;
    const int index = settings.Get(LanguageIndexKey, -1);
    // Without a stored choice the index is -1 and the phone decides. The result is stored at once,
    // so a later change of the phone's language no longer matters.
    const bool isKnown = index >= 0 && index < static_cast<int>(LanguageCount);
    language = isKnown ? static_cast<ELanguage>(index) : PhoneLanguage();
    settings.Set(LanguageIndexKey, static_cast<int>(language));
    UseTables(Services::Current().Resources);
}

void Localization::SwitchLanguage(ELanguage next) {
    Services::Current().Settings.Set(LanguageIndexKey, static_cast<int>(next));
    // The choice is stored in any case, but the others are told only if it is a new one.
    if (std::exchange(language, next) != next) TellAll();
}

std::string Localization::GetLocalization(std::string_view key, ELanguage inLanguage) const {
    // While keys are displayed each text counts as not found, and the key itself comes back.
    const std::string* text = displaysKeys ? nullptr : table.Find(key, inLanguage);
    return text ? *text : std::string(key);
}

bool Localization::UseTables(const Resources& resources) {
    StringTable newer;
    for (const std::string& name : resources.List("texts", ".csv")) {
        if (const auto csv = resources.ReadText(name)) newer.Add(*csv, name);
    }
    if (newer.IsEmpty()) return false;
    // Needs the old table, so it has to come before the move that replaces it.
    newer.Complete(table);
    table = std::move(newer);
    TellAll();
    return true;
}

void Localization::DisplayKeys(bool show) {
    // In a production build the keys stay hidden whatever is asked for.
    displaysKeys = show && !IsProductionBuild();
    TellAll();
}

void Localization::TellAll() {
    // The lookup can outlive this object; it then returns the key instead of reaching for the
    // table.
    Vocabulary::Current().Use(
        [texts = Ref(this)](std::string_view key) { return texts ? texts->GetLocalization(key) : std::string(key); });
}

std::string Text(std::string_view key) {
    return Vocabulary::Current().Find(key);
}

std::string Text(std::string_view key, std::string_view placeholder, std::string_view value) {
    std::string text = Text(key);
    Replace(text, placeholder, value);
    return text;
}

RegionalFormat Format() {
    const Localization* texts = Localization::Instance();
    // Language and region are independent: German texts on a phone from Switzerland keep the Swiss
    // region.
    return RegionalFormat(EnumName(texts ? texts->GetLanguage() : ELanguage::en),
                          Services::Current().Phone.Description().Region);
}

}  // namespace App
