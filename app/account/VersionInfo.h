/*
 * Holds the news of the latest app version as plain data, nested from the whole answer through the
 * platform to one language. A JSON_RECORD under each struct repeats its members, so a new field
 * belongs in both places.
 */
#pragma once

#include <string>

#include "app/shell/Namespace.h"
#include "engine/core/Time.h"
#include "engine/net/Json.h"

namespace App {

// The newest version of the app, as people of one language are told of it.
struct PopupVersionLocalisation {
    std::string latest_version_id;
    WallTime latest_version_release_date;
    std::string latest_version_release_notes;
    // Stays false for a language without an entry, so a blank record forces nobody.
    bool is_update_mandatory = false;
};
JSON_RECORD(PopupVersionLocalisation, latest_version_id, latest_version_release_date, latest_version_release_notes,
            is_update_mandatory)

struct PopupVersionPlatformGoogle {
    PopupVersionLocalisation EN;
    PopupVersionLocalisation DE;
    PopupVersionLocalisation FR;
    PopupVersionLocalisation IT;
    PopupVersionLocalisation RU;
    PopupVersionLocalisation JA;
    PopupVersionLocalisation KO;
    // Lies beside the languages, not inside them: one value for everybody.
    std::string latest_mandatory_version;
    std::string latest_mandatory_version_release_notes;
};
JSON_RECORD(PopupVersionPlatformGoogle, EN, DE, FR, IT, RU, JA, KO, latest_mandatory_version,
            latest_mandatory_version_release_notes)

struct PopupVersionInfo {
    PopupVersionPlatformGoogle google;
};
JSON_RECORD(PopupVersionInfo, google)

}  // namespace App
