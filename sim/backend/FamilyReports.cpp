/*
 * Answers the report calls of a family without changing it. Each handler reads from the path how
 * many weeks or months to go back, turns that into a Period counted from Now, collects one owner's
 * brushings with BrushingsOf and lets BrushingReport work out the figures. The weekly summary
 * covers all children and unclaimed brushes, while the other reports cover the one named by
 * "profile" in the call.
 */
#include "sim/backend/FamilyReports.h"

#include <algorithm>
#include <set>
#include <utility>

#include "sim/backend/BrushingReport.h"
#include "sim/backend/Clock.h"

namespace Sim {

using Engine::HttpResponse;
using Kind = Engine::HttpRequest::Kind;

struct SummaryReply {
    struct Child {
        std::string name;
        std::chrono::seconds average_brushing_time{};
        int times_brushed = 0;
        std::vector<DayOfBrushing> daily_frequencies;
    };
    std::vector<Child> profiles;
    Engine::WallTime start_date;
    Engine::WallTime end_date;
};
JSON_RECORD(SummaryReply::Child, name, average_brushing_time, times_brushed, daily_frequencies)
JSON_RECORD(SummaryReply, profiles, start_date, end_date)

struct TimesReply {
    std::vector<TimesOfDay> days;
    Engine::WallTime start_date;
    Engine::WallTime end_date;
    int max_target_duration = 0;
};
JSON_RECORD(TimesReply, days, start_date, end_date, max_target_duration)

struct MonthReply {
    std::vector<DayOfBrushing> days;
    Engine::WallTime start_date;
    Engine::WallTime end_date;
};
JSON_RECORD(MonthReply, days, start_date, end_date)

struct SurfacesReply {
    int total = 0;
    int left = 0;
    int right = 0;
    int up = 0;
    int down = 0;
    Engine::WallTime start_date;
    Engine::WallTime end_date;
};
JSON_RECORD(SurfacesReply, total, left, right, up, down, start_date, end_date)

namespace {

// Bounds the date arithmetic for both units: 1200 months are 100 years, 1200 weeks about 23.
constexpr int MostStepsBack = 1200;

// The owner is a child's id or an offline name, compared exactly. Pieces are joined over the whole
// history, before a period is applied, so that a brushing sent in parts is counted once.
// JoinPieces also drops what stays under 30 seconds.
std::vector<FiledBrushing> BrushingsOf(const Family& family, std::string_view owner) {
    std::vector<FiledBrushing> brushings;
    std::ranges::copy_if(family.brushings, std::back_inserter(brushings),
                         [owner](const FiledBrushing& brushing) { return brushing.profile == owner; });
    return JoinPieces(std::move(brushings));
}

// Text that is no number becomes -1, which the handlers refuse together with real negative
// numbers.
int Number(const std::string& text) {
    return Engine::ToNumber<int>(text).value_or(-1);
}

}  // namespace

const Route<FamilyReports, Family> FamilyReports::Routes[] = {
    {Kind::Get, "report/summary/week/*", &FamilyReports::ReportWeek},
    {Kind::Get, "report/durations/week/*", &FamilyReports::ReportTimes},
    {Kind::Get, "report/frequencies/month/*", &FamilyReports::ReportMonth},
    {Kind::Get, "report/surfaces/*/*", &FamilyReports::ReportSurfaces},
};

std::optional<HttpResponse> FamilyReports::Answer(Family& family, const Call& call, std::string_view path) {
    return Follow(Routes, path, *this, family, call);
}

HttpResponse FamilyReports::ReportWeek(Family& family, const Call&, const Names& names) {
    const int weeksBack = Number(names[0]);
    if (weeksBack < 0 || weeksBack > MostStepsBack) return Refuse(400, "No such week");
    const Period week = Period::Week(Now(), weeksBack);
    SummaryReply reply{.start_date = week.start, .end_date = week.end};
    // Adds a profile even when the owner has no brushings, so a child who hasn't brushed still
    // appears in the summary.
    const auto add = [&](const std::string& name, std::vector<FiledBrushing> brushings) {
        const BrushingReport report(std::move(brushings), week);
        reply.profiles.push_back({name, report.AverageTime(), report.TimesBrushed(), report.Days()});
    };
    for (const Child& child : family.children) add(child.name, BrushingsOf(family, child.id));
    // A set, because many brushings can share one brush: each gets a single entry, in sorted
    // order.
    std::set<std::string> unclaimed;
    for (const FiledBrushing& brushing : family.brushings) {
        if (IsOfflineName(brushing.profile)) unclaimed.insert(brushing.profile);
    }
    // An unclaimed brush has no child's name, so its offline name serves as both the label and the
    // owner.
    for (const std::string& brush : unclaimed) add(brush, BrushingsOf(family, brush));
    return Reply(reply);
}

HttpResponse FamilyReports::ReportTimes(Family& family, const Call& call, const Names& names) {
    const int weeksBack = Number(names[0]);
    if (weeksBack < 0 || weeksBack > MostStepsBack) return Refuse(400, "No such week");
    const Period week = Period::Week(Now(), weeksBack);
    const BrushingReport report(BrushingsOf(family, family.OwnerNamed(call.Ask("profile"))), week);
    // Without brushings in the week there is no wanted time to take from them, so the family's own
    // target is reported.
    const int longest = report.TimesBrushed() > 0 ? report.LongestWantedSeconds() : family.target_duration;
    return Reply(TimesReply{report.Times(), week.start, week.end, longest});
}

HttpResponse FamilyReports::ReportMonth(Family& family, const Call& call, const Names& names) {
    const int monthsBack = Number(names[0]);
    if (monthsBack < 0 || monthsBack > MostStepsBack) return Refuse(400, "No such month");
    const Period month = Period::Month(Now(), monthsBack);
    const BrushingReport report(BrushingsOf(family, family.OwnerNamed(call.Ask("profile"))), month);
    return Reply(MonthReply{report.Days(), month.start, month.end});
}

HttpResponse FamilyReports::ReportSurfaces(Family& family, const Call& call, const Names& names) {
    // The path holds the unit first and the number second: "report/surfaces/month/2" gives "month"
    // and 2.
    const int stepsBack = Number(names[1]);
    const bool isWeek = names[0] == "week";
    // The unit is checked here because below everything but "week" is treated as a month.
    if (stepsBack < 0 || stepsBack > MostStepsBack || (!isWeek && names[0] != "month"))
        return Refuse(400, "No such time");
    const Period period = isWeek ? Period::Week(Now(), stepsBack) : Period::Month(Now(), stepsBack);
    const BrushingReport report(BrushingsOf(family, family.OwnerNamed(call.Ask("profile"))), period);
    // Bound by position, so these names must stay in the order of the members that Surfaces
    // returns.
    const auto [total, left, right, up, down] = report.Surfaces();
    return Reply(SurfacesReply{total, left, right, up, down, period.start, period.end});
}

}  // namespace Sim
