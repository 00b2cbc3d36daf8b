#include "sim/backend/BrushingReport.h"

#include <gtest/gtest.h>

namespace Sim {
namespace {

TEST(BrushingReport, GradesEachBrushingByTheTimeThatItWasAskedFor) {
    const Engine::WallTime monday = std::chrono::local_days(std::chrono::May / 25 / 2026);
    const auto brush = [](Engine::WallTime start, int target, float each) {
        return FiledBrushing{.start = start, .target = target, .up = each, .down = each, .left = each, .right = each};
    };
    const auto day = [&](int number) { return monday + std::chrono::days(number); };
    const BrushingReport report(
        {brush(day(0), 120, 30), brush(day(1), 240, 30), brush(day(2), 240, 60), brush(day(3), 0, 30)},
        {monday, day(3)});

    std::vector<int> frequencies;
    for (const DayOfBrushing& entry : report.Days()) frequencies.push_back(entry.frequency);
    EXPECT_EQ(frequencies, (std::vector{1, 0, 1, 1}));
    EXPECT_EQ(report.Surfaces().total, 88) << "one of the four has cleaned each side by half";
    EXPECT_EQ(report.LongestWantedSeconds(), 240);
}

}  // namespace
}  // namespace Sim
