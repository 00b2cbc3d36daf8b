/*
 * Answers questions about an adult's brushings by counting anew from the stored sessions at each
 * call; no figure is cached and no account is changed. Answer hands the path to a table of routes,
 * and the handler found there fills a reply that goes out as JSON. The figures mostly come from
 * ReportOn, which looks at whole sessions within a span of days. Streaks rest on the set of days
 * with a brushing instead, and the comparison walks through the accounts of everybody.
 */
#include "sim/backend/AdultReports.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "sim/backend/BrushingReport.h"
#include "sim/backend/Clock.h"

namespace Sim {

using Engine::HttpResponse;
using Engine::WallTime;
using Kind = Engine::HttpRequest::Kind;
using std::chrono::days;

// One session as it is stored. GetBrushings doesn't set stationary, game_id, utc_offset and fake,
// so they go out with their defaults.
struct BrushingReply {
    std::string profile_id;
    std::string molarix_id;
    float left = 0;
    float right = 0;
    float up = 0;
    float down = 0;
    float stationary = 0;
    WallTime timestamp;
    std::string game_id;
    std::string game_name;
    std::string utc_offset;
    bool offline = false;
    int target_duration = 0;
    bool fake = false;
    std::string id;
    std::string user_id;
};
JSON_RECORD(BrushingReply, profile_id, molarix_id, left, right, up, down, stationary, timestamp, game_id, game_name,
            utc_offset, offline, target_duration, fake, id, user_id)

struct Range {
    // Both days belong to the range: a single day has the same start and end.
    WallTime start_date;
    WallTime end_date;
};
JSON_RECORD(Range, start_date, end_date)

struct ReportBody {
    Range coverage;
    Range durations;
    Range frequencies;
    Range pressure;
};
JSON_RECORD(ReportBody, coverage, durations, frequencies, pressure)

struct ReportReply {
    struct Coverage {
        WallTime start_date;
        WallTime end_date;
        float up = 0;
        float down = 0;
        float left = 0;
        float right = 0;
        float total = 0;
    };
    struct Durations {
        WallTime date;
        int am = 0;
        int pm = 0;
    };
    struct Frequencies {
        WallTime date;
        int times_brushed = 0;
        std::string day_of_week;
    };
    Coverage coverage;
    std::vector<Durations> durations;
    std::vector<Frequencies> frequencies;
};
JSON_RECORD(ReportReply::Coverage, start_date, end_date, up, down, left, right, total)
JSON_RECORD(ReportReply::Durations, date, am, pm)
JSON_RECORD(ReportReply::Frequencies, date, times_brushed, day_of_week)
JSON_RECORD(ReportReply, coverage, durations, frequencies)

struct StreakReply {
    std::string user_id;
    std::string user_email;
    WallTime date_first_brush;
    WallTime date_today;
    int days_current_streak = 0;
    int days_best_streak = 0;
    int points_earned_total = 0;
    int cents_earned_total = 0;
    int points_earned_current_streak = 0;
    int cents_earned_current_streak = 0;
};
JSON_RECORD(StreakReply, user_id, user_email, date_first_brush, date_today, days_current_streak, days_best_streak,
            points_earned_total, cents_earned_total, points_earned_current_streak, cents_earned_current_streak)

struct Habits {
    // Sessions of the last 30 days, today included. It is a float because the community's figure
    // is a mean.
    float n_syncs = 0;
    std::optional<float> frequency;  // brushings a day, once there has been a whole one
    std::optional<float> coverage;
    std::optional<float> duration;  // seconds
};
JSON_RECORD(Habits, n_syncs, frequency, coverage, duration)

struct BenchmarkReply {
    std::string user_id;
    WallTime start_date;
    WallTime end_date;
    WallTime last_brushed_at;
    WallTime last_synced_at;
    int user_secret_score = 0;
    int user_score_percentile = 0;
    Habits user_average;
    Habits community_average;
};
JSON_RECORD(BenchmarkReply, user_id, start_date, end_date, last_brushed_at, last_synced_at, user_secret_score,
            user_score_percentile, user_average, community_average)

struct AdviceReply {
    int priority = 0;
    std::string category;
    std::string code;
    int index = 0;
    std::string sample_text;
};
JSON_RECORD(AdviceReply, priority, category, code, index, sample_text)

namespace {

// Uses the joined sessions, so one that came in several pieces counts once. The joining is done
// again at each call, which adds up in a loop over many days.
BrushingReport ReportOn(const Adult& adult, const Range& range) {
    return {adult.WholeBrushings(), {range.start_date, range.end_date}};
}

// The days on which somebody has brushed.
std::set<WallTime> DaysOf(const Adult& adult) {
    // The set is sorted, so its first entry is the day of the first brushing; TimesADay and
    // GetStreak rely on that. Sessions without a date are left out, having no day to stand for.
    std::set<WallTime> all;
    for (const FiledBrushing& brushing : adult.WholeBrushings()) {
        if (brushing.dated) all.insert(brushing.Day());
    }
    return all;
}

// How often in one of the last days. Only those count that were over and whole: neither today nor the
// day on which somebody began.
std::optional<float> TimesADay(const Adult& adult, int mostDays) {
    const std::set<WallTime> all = DaysOf(adult);
    if (all.empty()) return std::nullopt;
    // With a first brushing three days ago and mostDays 30, this runs from two days ago to
    // yesterday; three brushings in these two days give 1.5. If the first one is long ago, the
    // range has exactly mostDays days.
    const Range range{std::max(*all.begin() + days(1), Today() - days(mostDays)), Today() - days(1)};
    // Whoever began yesterday or today has no whole day yet, and the start lies after the end.
    // That gives no figure rather than a 0, which would pass for a bad habit.
    if (range.end_date < range.start_date) return std::nullopt;
    // One more than the difference, as both ends count.
    const auto count = static_cast<float>((range.end_date - range.start_date) / days(1) + 1);
    return static_cast<float>(ReportOn(adult, range).TimesBrushed()) / count;
}

Habits HabitsOf(const Adult& adult) {
    // Today and the 29 days before it make 30. The frequency has a span of its own, the 30 days
    // before today, so that a day still running doesn't lower it.
    const BrushingReport month = ReportOn(adult, {Today() - days(29), Today()});
    Habits habits{.n_syncs = static_cast<float>(month.TimesBrushed()), .frequency = TimesADay(adult, 30)};
    // Without a session there is nothing to average. Coverage and duration stay empty, and Average
    // passes over them.
    if (month.TimesBrushed() == 0) return habits;
    habits.coverage = static_cast<float>(month.Surfaces().total) / 100;
    habits.duration = static_cast<float>(month.AverageTime().count());
    return habits;
}

// A product, so one missing habit makes the whole score 0. Twice a day with a coverage of 0.9 and
// 120 seconds gives 216.
float ScoreOf(const Habits& habits) {
    return habits.frequency.value_or(0) * habits.coverage.value_or(0) * habits.duration.value_or(0);
}

// Of those who have one.
std::optional<float> Average(const std::vector<Habits>& all, std::optional<float> Habits::* value) {
    float sum = 0;
    float count = 0;
    for (const Habits& habits : all) {
        // Missing values are neither added nor counted: 2, none and 1 give 1.5, not 1.
        if (!(habits.*value)) continue;
        sum += *(habits.*value);
        ++count;
    }
    return count > 0 ? std::optional(sum / count) : std::nullopt;
}

// How many days in a row end with that one.
int StreakUntil(WallTime day, const std::set<WallTime>& all) {
    // Steps back from the day until the first gap, so the result is 0 when the day itself is
    // missing.
    int streak = 0;
    while (all.contains(day - days(streak))) ++streak;
    return streak;
}

}  // namespace

// Other paths under brush_data/, such as rewards and rituals, are in the table of AdultsService,
// which is tried before this one.
const Route<AdultReports, Adult> AdultReports::Routes[] = {
    {Kind::Get, "brush_data/", &AdultReports::GetBrushings},
    {Kind::Post, "brush_data/report", &AdultReports::Report},
    {Kind::Get, "brush_data/streak", &AdultReports::GetStreak},
    {Kind::Get, "brush_data/benchmarks", &AdultReports::Compare},
    {Kind::Get, "brush_data/recommendations", &AdultReports::Advise},
};

std::optional<HttpResponse> AdultReports::Answer(Adult& adult, const Call& call, std::string_view path) {
    return Follow(Routes, path, *this, adult, call);
}

HttpResponse AdultReports::GetBrushings(Adult& adult, const Call& call, const Names&) {
    // A missing or unreadable n becomes -1 and is refused like a negative one. 0 is allowed and
    // gives an empty list.
    const int count = Engine::ToNumber<int>(call.Ask("n")).value_or(-1);
    if (count < 0) return Refuse(422, "n is missing");
    // A copy, so that sorting and cutting leave the account as it is. These are the stored pieces,
    // not the joined sessions that the other handlers count.
    std::vector<FiledBrushing> brushings = adult.brushings;
    std::ranges::sort(brushings, std::greater(), &FiledBrushing::start);
    // Without the minimum, an n above the number of sessions would fill the list up with blank
    // ones.
    brushings.resize(std::min(brushings.size(), static_cast<std::size_t>(count)));
    std::vector<BrushingReply> reply;
    for (const FiledBrushing& brushing : brushings) {
        reply.push_back({.profile_id = brushing.profile,
                         .molarix_id = brushing.molarix_id,
                         .left = brushing.left,
                         .right = brushing.right,
                         .up = brushing.up,
                         .down = brushing.down,
                         .timestamp = brushing.start,
                         .game_name = brushing.game,
                         .offline = brushing.offline,
                         .target_duration = brushing.target,
                         .id = brushing.id,
                         .user_id = adult.id});
    }
    return Reply(reply);
}

HttpResponse AdultReports::Report(Adult& adult, const Call& call, const Names&) {
    const auto body = Engine::FromJson<ReportBody>(call.Body);
    if (!body) return Refuse(422, "not a report");
    // All four ranges are checked before anything is counted. The upper limit bounds the work,
    // since the frequencies below need a report of their own for each day.
    for (const Range& range : {body->coverage, body->durations, body->frequencies, body->pressure}) {
        if (range.end_date < range.start_date || range.end_date - range.start_date > days(3660)) {
            return Refuse(422, "no such days");
        }
    }
    const auto share = [](int percent) { return static_cast<float>(percent) / 100; };
    // The binding goes by position, so these names have to keep the order of the fields in what
    // Surfaces() returns. The percentages become fractions for the reply: 85 is sent as 0.85.
    const auto [total, left, right, up, down] = ReportOn(adult, body->coverage).Surfaces();
    ReportReply reply{.coverage = {body->coverage.start_date, body->coverage.end_date, share(up), share(down),
                                   share(left), share(right), share(total)}};
    // The entries of Times() are taken as one for each day, in order, and day moves along with
    // them.
    WallTime day = body->durations.start_date;
    for (const TimesOfDay& times : ReportOn(adult, body->durations).Times()) {
        reply.durations.push_back({day, static_cast<int>(times.am.count()), static_cast<int>(times.pm.count())});
        day += days(1);
    }
    for (day = body->frequencies.start_date; day <= body->frequencies.end_date; day += days(1)) {
        // A report on one day alone; the first entry of its Times() gives the name of that day.
        const BrushingReport report = ReportOn(adult, {day, day});
        reply.frequencies.push_back({day, report.TimesBrushed(), report.Times()[0].name});
    }
    return Reply(reply);
}

HttpResponse AdultReports::GetStreak(Adult& adult, const Call&, const Names&) {
    const std::set<WallTime> all = DaysOf(adult);
    StreakReply reply{.user_id = adult.id,
                      .user_email = adult.login.email,
                      .date_first_brush = all.empty() ? WallTime() : *all.begin(),
                      .date_today = Today()};
    // Each day is tried as the end of a streak, and the longest is kept.
    for (const WallTime day : all) reply.days_best_streak = std::max(reply.days_best_streak, StreakUntil(day, all));
    // A streak isn't over while today can still be brushed. Three days up to yesterday and none
    // today give 0 and 3, so it stays 3; a brushing today makes it 4.
    reply.days_current_streak = std::max(StreakUntil(Today(), all), StreakUntil(Today() - days(1), all));
    // For a streak that ends yesterday this is its first day. If today belongs to it, this is the
    // day before its start, but that day is the gap that ended the count, so it adds no dated
    // brushing.
    const WallTime begin = Today() - days(reply.days_current_streak);
    const std::vector<FiledBrushing> brushings = adult.WholeBrushings();
    const auto recent =
        std::ranges::count_if(brushings, [begin](const FiledBrushing& brushing) { return brushing.Day() >= begin; });
    // Claims are not taken off here, unlike in Adult::Points(). Twelve sessions give 120 points
    // and 120 cents.
    reply.points_earned_total = PointsForEachBrushing * static_cast<int>(brushings.size());
    reply.points_earned_current_streak = PointsForEachBrushing * static_cast<int>(recent);
    reply.cents_earned_total = CentsForEachPoint * reply.points_earned_total;
    reply.cents_earned_current_streak = CentsForEachPoint * reply.points_earned_current_streak;
    return Reply(reply);
}

HttpResponse AdultReports::Compare(Adult& adult, const Call&, const Names&) {
    BenchmarkReply reply{
        .user_id = adult.id, .start_date = Today() - days(29), .end_date = Today(), .user_average = HabitsOf(adult)};
    if (!adult.brushings.empty()) {
        reply.last_brushed_at = std::ranges::max(adult.brushings, {}, &FiledBrushing::start).start;
    }
    reply.last_synced_at = reply.last_brushed_at;
    std::vector<Habits> all;
    // The adult who asks is among them. Accounts without any brushing are left out, so they
    // neither pull the averages down nor raise anybody's percentile.
    for (const auto& [id, other] : everybody) {
        if (!other.brushings.empty()) all.push_back(HabitsOf(other));
    }
    reply.community_average = {.frequency = Average(all, &Habits::frequency),
                               .coverage = Average(all, &Habits::coverage),
                               .duration = Average(all, &Habits::duration)};
    const float score = ScoreOf(reply.user_average);
    reply.user_secret_score = static_cast<int>(std::lround(score));
    // Further down the number of people is a divisor and must not be 0.
    if (all.empty()) return Reply(reply);
    const auto people = static_cast<float>(all.size());
    // Here those without a session this month count as 0, whereas Average leaves missing values
    // out.
    for (const Habits& habits : all) reply.community_average.n_syncs += habits.n_syncs / people;
    // Only lower scores are beaten, so ties and one's own score don't count: the best of four gets
    // 75, not 100.
    const auto beaten = std::ranges::count_if(all, [score](const Habits& habits) { return ScoreOf(habits) < score; });
    reply.user_score_percentile = static_cast<int>(std::lround(100 * static_cast<float>(beaten) / people));
    return Reply(reply);
}

HttpResponse AdultReports::Advise(Adult& adult, const Call&, const Names&) {
    const BrushingReport week = ReportOn(adult, {Today() - days(6), Today()});
    std::vector<AdviceReply> advice;
    // Whoever has no whole day yet is taken to brush twice and is spared this advice. Whoever has
    // stopped for a week has 0 a day and gets it.
    if (TimesADay(adult, 7).value_or(2) < 2) {
        advice.push_back({1, "frequency", "brush_twice", 0, "Brush twice a day."});
    }
    // Coverage and time say nothing without a session, so the remaining advice is only for those
    // who have brushed this week.
    if (week.TimesBrushed() == 0) return Reply(advice);
    if (week.Surfaces().total < 80) advice.push_back({2, "coverage", "all_sides", 1, "Give each side its time."});
    if (week.AverageTime() < std::chrono::minutes(2)) {
        advice.push_back({3, "duration", "two_minutes", 2, "Brush for two minutes."});
    }
    return Reply(advice);
}

}  // namespace Sim
