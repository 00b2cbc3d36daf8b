#pragma once

#include <string_view>

#include "engine/storage/DataFolder.h"
#include "sim/backend/KidsService.h"

namespace Sim {

// The parents' dashboard: it knows phones, lets parents in, and sends mails about forgotten
// passwords.
class Dashboard {
public:
    static constexpr std::string_view Prefix = "/dashboard/";

    static constexpr std::string_view SignUpPath = "/api/authenticate/register";

    Dashboard(Engine::DataFolder& folder, KidsService& kids) : folder(folder), kids(kids) {}

    Engine::HttpResponse Answer(const Call& call);
    // Makes an account for who has filled in the form of one of the games.
    Engine::HttpResponse SignUp(const Call& call);

private:
    Engine::DataFolder& folder;
    KidsService& kids;
};

}  // namespace Sim
