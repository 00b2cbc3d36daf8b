/*
 * Turns an answer of the backend into a report, or takes the text kept in a file when the answer
 * is of no use. Fresh and kept text go through the same steps afterwards: values are tidied, dates
 * cut to whole days, and the source is marked. An expired login ends all this before the file is
 * touched.
 */
#include "app/account/KeptReport.h"

#include <chrono>
#include <optional>

#include "app/account/BackendClient.h"
#include "app/account/BrushingReports.h"
#include "app/account/KidsRequests.h"
#include "app/account/UserAccount.h"
#include "app/shell/Services.h"
#include "engine/core/Log.h"
#include "engine/net/HttpClient.h"
#include "engine/storage/DataFolder.h"
#include "engine/storage/FileError.h"

namespace App {

namespace {

// A weekday outside 0 to 6 becomes Sunday: 7 turns into 0.
void Tidy(std::vector<brushDay>& days) {
    for (brushDay& day : days) {
        if (day.day_of_week < 0 || day.day_of_week >= 7) day.day_of_week = 0;
    }
}
void Tidy(WeekSummary& report) {
    for (WeekSummary::profile& profile : report.profiles) Tidy(profile.daily_frequencies);
}
void Tidy(weeklyBrushTimes&) {}
void Tidy(MonthFrequencyReport& report) {
    Tidy(report.days);
}
// Percentages become shares: 85 turns into 0.85.
void Tidy(surfaceCoverageReport& report) {
    for (float* share : {&report.total, &report.left, &report.right, &report.up, &report.down}) *share /= 100;
}

}  // namespace

template <typename Report>
KeptReport<Report>::KeptReport(std::initializer_list<std::string_view> kind, bool isKept)
    : file("stats/stats"), isKept(isKept) {
    for (const std::string_view part : kind) {
        file += "-" + EncodePathPart(part);
        if (&part == kind.begin()) file += "-" + EncodePathPart(UserAccount::Instance()->GetUserId());
    }
    file += ".json";
}

template <typename Report>
Reply<Report> KeptReport<Report>::operator()(const Reply<std::string>& answer) const {
    if (!answer.Value() && IsLoginExpired(answer.Failure())) return answer.Failure();
    DataFolder& data = Services::Current().Data;
    Reply<Report> reply = ReadAnswer<Report>(answer);
    // A report whose start date is still the default counts as a failure, so it doesn't overwrite
    // the kept one.
    if (reply.Value() && reply.Value()->start_date == WallTime()) {
        reply = Failure{Failure::Reason::Unreachable, "The answer is no report"};
    }
    // Settled before the file is read, as the reply may hold a value from there later.
    const bool isFallback = !reply.Value();
    try {
        // The text is kept as it came: tidied shares would be divided by 100 again on reading.
        if (!isFallback && isKept) data.Write(file, *answer.Value());
        if (isFallback && data.Exists(file)) {
            if (std::optional<Report> last = FromJson<Report>(data.ReadText(file))) reply = *std::move(last);
        }
    } catch (const FileError& error) {
        Log(LogLevel::Warning, error.what());
    }
    if (!reply.Value()) return reply;
    Report report = *reply.Value();
    Tidy(report);
    for (WallTime* day : {&report.start_date, &report.end_date}) *day = std::chrono::floor<std::chrono::days>(*day);
    report.is_fallback_data = isFallback;
    return report;
}

// The template's body is only in this file, so a further kind of report needs a line here and a
// Tidy.
template class KeptReport<WeekSummary>;
template class KeptReport<weeklyBrushTimes>;
template class KeptReport<MonthFrequencyReport>;
template class KeptReport<surfaceCoverageReport>;

}  // namespace App
