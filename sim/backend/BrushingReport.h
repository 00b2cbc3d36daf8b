#pragma once

#include <string>
#include <vector>

#include "engine/net/Json.h"
#include "sim/backend/FiledBrushing.h"

namespace Sim {

// Some days in a row, the last one included.
struct Period {
    Engine::WallTime start;
    Engine::WallTime end;

    // The week from Monday or the month that lies so many weeks or months before today's.
    static Period Week(Engine::WallTime today, int weeksBack);
    static Period Month(Engine::WallTime today, int monthsBack);
};

struct DayOfBrushing {
    int day_of_week = 0;  // 0 is Sunday
    int day_of_month = 0;
    int frequency = 0;
};
JSON_RECORD(DayOfBrushing, day_of_week, day_of_month, frequency)

struct TimesOfDay {
    std::string name;
    std::chrono::seconds am{};
    std::chrono::seconds pm{};
};
JSON_RECORD(TimesOfDay, name, am, pm)

struct Coverage {
    int total = 0;  // percent
    int left = 0;
    int right = 0;
    int up = 0;
    int down = 0;
};

// What somebody's brushings come to within a period. Each counts by the time that it was asked for: who is to
// brush longer from today on has not brushed too short before.
class BrushingReport {
public:
    BrushingReport(std::vector<FiledBrushing> all, Period period);

    int TimesBrushed() const { return static_cast<int>(brushings.size()); }
    std::chrono::seconds AverageTime() const;
    int LongestWantedSeconds() const;  // 0 without brushings

    // A good day (2) has two brushings that were long enough, an ok one (1) has one, and a bad one (0) only
    // shorter ones. Of other days (-1) nobody knows.
    std::vector<DayOfBrushing> Days() const;
    std::vector<TimesOfDay> Times() const;

    // A side is covered when it has had its quarter of the wanted time.
    Coverage Surfaces() const;

private:
    std::vector<FiledBrushing> brushings;
    Period period;
};

}  // namespace Sim
