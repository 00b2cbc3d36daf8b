/*
 * Tests how a report grades brushings, and how an Adult's pieces are joined into whole brushings.
 * The times are fixed wall times, so no clock or loop is needed.
 */
#include "sim/backend/BrushingReport.h"

#include <gtest/gtest.h>

#include "sim/backend/Adult.h"

namespace Sim {
namespace {

TEST(BrushingReport, GradesEachBrushingByTheTimeThatItWasAskedFor) {
    const Engine::WallTime monday = std::chrono::local_days(std::chrono::May / 25 / 2026);
    const auto brush = [](Engine::WallTime start, int target, float each) {
        return FiledBrushing{.start = start, .target = target, .up = each, .down = each, .left = each, .right = each};
    };
    const auto day = [&](int number) { return monday + std::chrono::days(number); };
    // All but the third last 120 s, which is enough for a target of 120 but not for 240. The last
    // has target 0 and must still come out as long enough.
    const BrushingReport report(
        {brush(day(0), 120, 30), brush(day(1), 240, 30), brush(day(2), 240, 60), brush(day(3), 0, 30)},
        {monday, day(3)});

    std::vector<int> frequencies;
    for (const DayOfBrushing& entry : report.Days()) frequencies.push_back(entry.frequency);
    EXPECT_EQ(frequencies, (std::vector{1, 0, 1, 1}));
    // Each side has the shares 1, 0.5, 1 and 1, which makes 87.5 percent, rounded to 88.
    EXPECT_EQ(report.Surfaces().total, 88) << "one of the four has cleaned each side by half";
    EXPECT_EQ(report.LongestWantedSeconds(), 240);
}

TEST(Adult, HasBrushedTwiceWhereAClockShowsTheSameTimeAgain) {
    const Engine::WallTime morning = std::chrono::local_days(std::chrono::November / 20 / 2026) + std::chrono::hours(7);
    const auto brush = [&](int second, int hoursAhead) {
        return FiledBrushing{.start = morning + std::chrono::seconds(second), .offset = hoursAhead * 3600, .up = 60};
    };
    constexpr int tokyo = 9;
    constexpr int losAngeles = -8;
    // The first two show 7:00 alike but are 17 hours apart. The third starts 30 s after the second
    // has ended and belongs to it, which leaves two.
    const Adult adult{.brushings = {brush(0, tokyo), brush(0, losAngeles), brush(90, losAngeles)}};
    EXPECT_EQ(adult.WholeBrushings().size(), 2) << "once the link was lost for half a minute";
}

TEST(Adult, HasBrushedOnceThirtySecondsAreTogether) {
    const Engine::WallTime morning = std::chrono::local_days(std::chrono::May / 25 / 2026) + std::chrono::hours(7);
    const auto brush = [&](int minute, float seconds) {
        return FiledBrushing{.start = morning + std::chrono::minutes(minute), .up = seconds};
    };
    // Six minutes apart, these are not joined; together they would have 58 s and count.
    const Adult hasty{.brushings = {brush(0, 29), brush(6, 29)}};
    EXPECT_EQ(hasty.WholeBrushings().size(), 0);
    // Starts five minutes apart are joined, each piece to the one before it: the last begins ten
    // minutes after the first and still adds to the 35 s.
    const Adult adult{.brushings = {brush(0, 15), brush(5, 10), brush(10, 10)}};
    ASSERT_EQ(adult.WholeBrushings().size(), 1);
    EXPECT_EQ(adult.WholeBrushings()[0].Seconds(), 35);
}

}  // namespace
}  // namespace Sim
