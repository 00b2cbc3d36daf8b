/*
 * Cuts brush serial numbers out of the saved text "GameData", whose separators depend on the
 * edition. FindBrushes splits the text into profiles and hands each one to Collect, which appends
 * what it finds to one shared list, so a brush used by several children appears once, in the order
 * first met.
 */
#include "app/shell/SavedBrushes.h"

#include <algorithm>

#include "app/shell/AppStartHook.h"
#include "app/shell/Services.h"
#include "engine/core/Text.h"
#include "engine/storage/Settings.h"

namespace App {

namespace {

constexpr std::string_view PlaceholderId = "123456789";
constexpr int MostProfiles = 6;

// One profile's fields, and where among them the brushes stand.
void Collect(std::string_view profile, char fieldEnd, std::size_t field, char brushEnd, std::vector<std::string>& ids) {
    const std::vector<std::string_view> fields = Split(profile, fieldEnd);
    if (field >= fields.size()) return;
    for (const std::string_view id : Split(fields[field], brushEnd)) {
        // The views point into gameData, so each id is copied into a string of its own.
        if (id.starts_with("MX") && std::ranges::find(ids, id) == ids.end()) ids.emplace_back(id);
    }
}

}  // namespace

std::vector<std::string> FindBrushes(std::string_view gameData, AppType edition) {
    std::vector<std::string> ids;
    switch (edition) {
        case AppType::GLIMMORA:
        case AppType::MAGIC:
            for (const std::string_view profile : Split(gameData, '^')) Collect(profile, '&', 2, '%', ids);
            break;
        case AppType::SKY:
        case AppType::DANCE:
        case AppType::MOLARIXAPP: {
            const std::size_t field = edition == AppType::MOLARIXAPP ? 4 : 2;
            int profiles = 0;
            for (const std::string_view record : Split(gameData, "&$!")) {
                const std::vector<std::string_view> parts = Split(record, "%^*");  // type, name, value
                // The size is tested first because parts[0] and parts[2] are read afterwards; the
                // counter moves only for PROFILE records, so other records don't use up the six.
                if (parts.size() < 3 || parts[0] != "PROFILE" || ++profiles > MostProfiles) continue;
                Collect(parts[2], '~', field, '`', ids);
            }
            break;
        }
        case AppType::PAINT:
            // Leaves before the placeholder is added: here the list is empty.
            return {};
        default:
            break;
    }
    if (ids.empty()) ids.emplace_back(PlaceholderId);
    return ids;
}

std::vector<std::string> GetMolarixSavedIDs() {
    return FindBrushes(Services::Current().Settings.Get("GameData", ""), AppStartHook::Current().GetCurrentApp());
}

}  // namespace App
