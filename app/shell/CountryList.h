#pragma once

#include <map>
#include <string>
#include <vector>

#include "app/shell/Localization.h"
#include "engine/core/Task.h"
#include "engine/net/Json.h"
#include "engine/scene/SingleInstance.h"

namespace App {

struct CountryDetail {
    std::string name;  // in English
    std::string alpha2Code;
    std::map<std::string, std::string> translations;  // by language, such as "de"

    // A language without a name of its own says it in English.
    const std::string& GetName(ELanguage language) const;
};
JSON_RECORD(CountryDetail, name, alpha2Code, translations)

// The countries of the world, for forms that ask for an address. A public service names them when
// the app starts; without its answer there are none in this run.
class CountryList final : public SingleInstance<CountryList> {
public:
    const std::vector<CountryDetail>& GetCountries() const { return countries; }

private:
    void OnFirstCreated() override { StartRoutine(Download()); }
    Task<> Download();

    std::vector<CountryDetail> countries;
};

}  // namespace App
