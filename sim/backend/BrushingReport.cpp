/*
 * Works out what a dashboard or an app can show about somebody's brushings in a week or a month. A
 * Period is made first, the constructor drops the brushings outside it, and each figure is then
 * computed anew from those that are left. Seconds are added up as fractions and rounded once at
 * the end, so that small errors do not pile up.
 */
#include "sim/backend/BrushingReport.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numeric>

namespace Sim {

using Engine::WallTime;
using std::chrono::days;

namespace {

constexpr std::array DayNames = {"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};

int DayOfWeek(WallTime day) {
    return static_cast<int>(std::chrono::weekday(std::chrono::floor<days>(day)).c_encoding());
}

std::chrono::seconds WholeSeconds(float seconds) {
    return std::chrono::seconds(std::lround(seconds));
}

}  // namespace

Period Period::Week(WallTime today, int weeksBack) {
    const WallTime day = std::chrono::floor<days>(today) - days(7) * weeksBack;
    // Sunday is 0, so adding 6 modulo 7 gives the days since Monday: 0 for Monday, 2 for
    // Wednesday, 6 for Sunday. From Wednesday 27 May 2026, one week back is 18 to 24 May.
    const WallTime monday = day - days((DayOfWeek(day) + 6) % 7);
    return {monday, monday + days(6)};
}

Period Period::Month(WallTime today, int monthsBack) {
    const std::chrono::year_month_day date(std::chrono::floor<days>(today));
    // Counted in months without the day, as 31 March less one month would be no date. January 2026
    // less one is December 2025.
    const std::chrono::year_month month = date.year() / date.month() - std::chrono::months(monthsBack);
    return {std::chrono::local_days(month / 1), std::chrono::local_days(month / std::chrono::last)};
}

BrushingReport::BrushingReport(std::vector<FiledBrushing> all, Period period)
    : brushings(std::move(all)), period(period) {
    std::erase_if(brushings, [&](const FiledBrushing& brushing) {
        return brushing.Day() < period.start || brushing.Day() > period.end;
    });
}

std::chrono::seconds BrushingReport::AverageTime() const {
    // Without this, the sum would be divided by zero.
    if (brushings.empty()) return {};
    const float sum =
        std::accumulate(brushings.begin(), brushings.end(), 0.0f,
                        [](float sum, const FiledBrushing& brushing) { return sum + brushing.Seconds(); });
    return WholeSeconds(sum / static_cast<float>(brushings.size()));
}

int BrushingReport::LongestWantedSeconds() const {
    int longest = 0;
    for (const FiledBrushing& brushing : brushings) longest = std::max(longest, brushing.WantedSeconds());
    return longest;
}

std::vector<DayOfBrushing> BrushingReport::Days() const {
    std::vector<DayOfBrushing> report;
    // Days are matched by equality, so the period has to start at midnight, as Week and Month make
    // it.
    for (WallTime day = period.start; day <= period.end; day += days(1)) {
        int all = 0;
        int full = 0;
        for (const FiledBrushing& brushing : brushings) {
            if (brushing.Day() != day) continue;
            ++all;
            if (brushing.IsLongEnough()) ++full;
        }
        const std::chrono::year_month_day date(std::chrono::floor<days>(day));
        // Three full brushings still give 2, and a single short one gives 0. Only a day without
        // brushings gets -1.
        report.push_back({.day_of_week = DayOfWeek(day),
                          .day_of_month = static_cast<int>(static_cast<unsigned>(date.day())),
                          .frequency = all == 0 ? -1 : std::min(full, 2)});
    }
    return report;
}

std::vector<TimesOfDay> BrushingReport::Times() const {
    std::vector<TimesOfDay> report;
    for (WallTime day = period.start; day <= period.end; day += days(1)) {
        float morning = 0;
        float evening = 0;
        for (const FiledBrushing& brushing : brushings) {
            if (brushing.Day() == day) (brushing.IsMorning() ? morning : evening) += brushing.Seconds();
        }
        // A day without brushings is listed too, with zero for both, so that there is one entry
        // for each day.
        report.push_back(
            {DayNames[static_cast<std::size_t>(DayOfWeek(day))], WholeSeconds(morning), WholeSeconds(evening)});
    }
    return report;
}

Coverage BrushingReport::Surfaces() const {
    const auto share = [&](float FiledBrushing::* side) {
        float sum = 0;
        for (const FiledBrushing& brushing : brushings) {
            // With 240 s wanted, a side needs 60 s, and 30 s count as 0.5. The cap at 1 keeps a
            // long time on one side from making up for another brushing that was too short there.
            sum += std::min(brushing.*side / (static_cast<float>(brushing.WantedSeconds()) / 4), 1.0f);
        }
        return brushings.empty() ? 0 : static_cast<int>(std::lround(100 * sum / static_cast<float>(brushings.size())));
    };
    Coverage coverage{.left = share(&FiledBrushing::left),
                      .right = share(&FiledBrushing::right),
                      .up = share(&FiledBrushing::up),
                      .down = share(&FiledBrushing::down)};
    // The mean of percentages that are already rounded, cut down to a whole number: 88, 88, 88 and
    // 87 give 87.
    coverage.total = (coverage.left + coverage.right + coverage.up + coverage.down) / 4;
    return coverage;
}

}  // namespace Sim
