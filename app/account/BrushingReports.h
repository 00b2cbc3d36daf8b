#pragma once

#include <string>
#include <vector>

#include "app/shell/Namespace.h"
#include "engine/core/Time.h"
#include "engine/net/Json.h"

namespace App {

// What the backend has made of all brushings. A report that comes from an earlier answer, because
// the backend could not be reached, is marked as fallback data; it may be of another period.

// How a child did on a day.
struct brushDay {
    enum Frequency { Bad = 0, Ok = 1, Good = 2 };  // any other value: no data

    int day_of_week = 0;  // 0 is Sunday
    int day_of_month = 0;
    int frequency = -1;
};
JSON_RECORD(brushDay, day_of_week, day_of_month, frequency)

struct WeekSummary {
    struct profile {
        std::string name;
        std::chrono::seconds average_brushing_time{};
        int times_brushed = 0;
        std::vector<brushDay> daily_frequencies;
    };
    std::vector<profile> profiles;
    WallTime start_date;
    WallTime end_date;
    bool is_fallback_data = false;
};
JSON_RECORD(WeekSummary::profile, name, average_brushing_time, times_brushed, daily_frequencies)
JSON_RECORD(WeekSummary, profiles, start_date, end_date)

struct weeklyBrushTimes {
    struct dayTimes {
        std::string name;
        std::chrono::seconds am{};
        std::chrono::seconds pm{};
    };
    std::vector<dayTimes> days;
    WallTime start_date;
    WallTime end_date;
    int max_target_duration = 0;  // seconds
    bool is_fallback_data = false;
};
JSON_RECORD(weeklyBrushTimes::dayTimes, name, am, pm)
JSON_RECORD(weeklyBrushTimes, days, start_date, end_date, max_target_duration)

struct MonthFrequencyReport {
    std::vector<brushDay> days;
    WallTime start_date;
    WallTime end_date;
    bool is_fallback_data = false;
};
JSON_RECORD(MonthFrequencyReport, days, start_date, end_date)

// How much of the teeth was reached: 0 to 1.
struct surfaceCoverageReport {
    float total = 0;
    float left = 0;
    float right = 0;
    float up = 0;
    float down = 0;
    WallTime start_date;
    WallTime end_date;
    bool is_fallback_data = false;
};
JSON_RECORD(surfaceCoverageReport, total, left, right, up, down, start_date, end_date)

}  // namespace App
