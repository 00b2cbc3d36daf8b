#pragma once

#include <optional>
#include <string_view>

#include "sim/backend/Accounts.h"
#include "sim/backend/Adult.h"
#include "sim/backend/Route.h"

namespace Sim {

// What the adults' app tells its user about the brushings: each of them, how often, how long and where, the
// days in a row, and how all that compares with everybody else's.
class AdultReports {
public:
    explicit AdultReports(const Accounts<Adult>& everybody) : everybody(everybody) {}

    // Nothing when it isn't asked.
    std::optional<Engine::HttpResponse> Answer(Adult& adult, const Call& call, std::string_view path);

private:
    static const Route<AdultReports, Adult> Routes[];

    Engine::HttpResponse GetBrushings(Adult& adult, const Call& call, const Names&);
    Engine::HttpResponse Report(Adult& adult, const Call& call, const Names&);
    Engine::HttpResponse GetStreak(Adult& adult, const Call&, const Names&);
    Engine::HttpResponse Compare(Adult& adult, const Call&, const Names&);
    Engine::HttpResponse Advise(Adult& adult, const Call&, const Names&);

    const Accounts<Adult>& everybody;
};

}  // namespace Sim
