/*
 * Fetches the countries from the backend when the list is first created and picks a country's name
 * for a language; a failed request leaves the list empty.
 */
#include "app/shell/CountryList.h"

#include "app/shell/AppStartHook.h"
#include "app/shell/MXDebug.h"
#include "app/shell/Services.h"
#include "engine/core/EnumName.h"
#include "engine/core/Text.h"
#include "engine/net/HttpClient.h"

namespace App {

const std::string& CountryDetail::GetName(ELanguage language) const {
    const auto translation = translations.find(std::string(EnumName(language)));
    const bool isKnown = language != ELanguage::en && translation != translations.end();
    // Trim serves the test alone: a translation of mere blanks counts as missing, but a usable one
    // is returned untrimmed, as a reference into this record.
    return isKnown && !Trim(translation->second).empty() ? translation->second : name;
}

Task<> CountryList::Download() {
    if (!AppStartHook::Current().HasInternetConnection()) co_return;
    const Services& services = Services::Current();
    try {
        const HttpResponse response = co_await services.Network.Send(
            {.Url = services.BackendUrl + "/countries/v2/all?fields=name,alpha2Code,translations;",
             .Headers = {{"Content-Type", "application/json"}},
             .Timeout = 15s});
        // Whole division lets 200 to 299 through.
        if (response.Status / 100 != 2) co_return;
        // A body that can't be read as countries yields an empty list instead of an error.
        countries = FromJson<std::vector<CountryDetail>>(response.Body).value_or(std::vector<CountryDetail>());
    } catch (const HttpError& error) {
        MXDebug::LogWarning(std::string("No countries: ") + error.what());
    }
}

}  // namespace App
