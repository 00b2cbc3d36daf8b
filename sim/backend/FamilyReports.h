#pragma once

#include <optional>
#include <string_view>

#include "sim/backend/Family.h"
#include "sim/backend/Route.h"

namespace Sim {

// What the kids' app tells the parents: how often, how long and where each child has brushed, by
// day, week and month.
class FamilyReports {
public:
    // Nothing when it isn't asked.
    std::optional<Engine::HttpResponse> Answer(Family& family, const Call& call, std::string_view path);

private:
    static const Route<FamilyReports, Family> Routes[];

    Engine::HttpResponse ReportWeek(Family& family, const Call&, const Names& names);
    Engine::HttpResponse ReportTimes(Family& family, const Call& call, const Names& names);
    Engine::HttpResponse ReportMonth(Family& family, const Call& call, const Names& names);
    Engine::HttpResponse ReportSurfaces(Family& family, const Call& call, const Names& names);
};

}  // namespace Sim
