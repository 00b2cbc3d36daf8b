#pragma once

#include <functional>
#include <set>
#include <string>
#include <string_view>

#include "engine/storage/DataFolder.h"
#include "sim/backend/Route.h"

namespace Sim {

// The parents' dashboard: it knows phones, and sends mails about forgotten passwords.
class Dashboard {
public:
    static constexpr std::string_view Prefix = "/dashboard/";

    // Tells whether there is an account with that address.
    using Directory = std::function<bool(std::string_view email)>;
    Dashboard(Engine::DataFolder& folder, Directory isKnown) : folder(folder), isKnown(std::move(isKnown)) {}

    Engine::HttpResponse Answer(const Call& call);

private:
    Engine::DataFolder& folder;
    Directory isKnown;
};

}  // namespace Sim
