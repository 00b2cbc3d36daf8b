/*
 * Plays through 120 days around a change day, keeping the last date and the count as the app does,
 * and compares the days on which a reminder comes.
 */
#include "app/shell/BrushHeadReminder.h"

#include <gtest/gtest.h>

namespace App {

using namespace std::chrono;

TEST(BrushHeadReminder, ComesTwiceBeforeTheDayAndTwiceAfterIt) {
    const local_days change = local_days(2026y / June / 1);
    // The epoch, long before the first week, stands for never shown.
    local_days shown{};
    int overdueCount = 0;
    std::vector<std::string> comings;
    // Somebody who looks every day, but was away in the first days of June.
    for (local_days today = change - days(60); today < change + days(60); today += days(1)) {
        // So the first overdue one comes on the 3rd, not the 1st, and the next on the 9th.
        if (today >= change && today < change + days(2)) continue;
        const BrushHeadReminder due = DueReminder(change, shown, overdueCount, today);
        if (due == BrushHeadReminder::None) continue;
        shown = today;
        if (due == BrushHeadReminder::Overdue) ++overdueCount;
        const year_month_day date(today);
        comings.push_back(std::to_string(static_cast<unsigned>(date.day())) + "." +
                          std::to_string(static_cast<unsigned>(date.month())) + (overdueCount > 0 ? "!" : ""));
    }
    EXPECT_EQ(comings, (std::vector<std::string>{"17.4", "2.5", "3.6!", "9.6!"}));
    // 45 less 7 days: the first day after the early week, and before the one that starts at 30.
    EXPECT_EQ(DueReminder(change, {}, 0, change - days(38)), BrushHeadReminder::None) << "the week is over";
    EXPECT_EQ(DueReminder(change, change, 1, change + days(6)), BrushHeadReminder::Overdue) << "first shown on the day";
}

}  // namespace App
