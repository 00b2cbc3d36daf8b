/*
 * Makes a new NoticeHistory for nearly each step, so what is checked has gone through the
 * settings. TestServices brings a clock that the tests can move.
 */
#include "app/shell/NoticeHistory.h"

#include <gtest/gtest.h>

#include "app/shell/ServicesTest.h"
#include "app/shell/Texts.h"
#include "app/shell/WallClock.h"

namespace App {

using namespace std::chrono_literals;

TEST(NoticeHistory, RemembersWhatWasShown) {
    TestServices services;
    NoticeHistory().LogPopupView("spring");
    NoticeHistory().LogPopupView("autumn");
    NoticeHistory().LogPopupView("spring");
    EXPECT_EQ(NoticeHistory().GetRemotePopupViewCount("spring"), 2);
    EXPECT_EQ(NoticeHistory().GetRemotePopupViewCount("autumn"), 1);
    EXPECT_EQ(NoticeHistory().GetRemotePopupViewCount("winter"), 0);

    NoticeHistory().LogViewedNewsItem(12);
    NoticeHistory().LogViewedNewsItem(7);
    EXPECT_TRUE(NoticeHistory().ViewedNewsItem(12) && NoticeHistory().ViewedNewsItem(7));
    // 1 is also the first digit of 12, and must not be found in it.
    EXPECT_FALSE(NoticeHistory().ViewedNewsItem(1));
}

TEST(NoticeHistory, AClockThatWasAheadSilencesNothing) {
    TestServices services;
    NoticeHistory().lastReminderViewDate = Today();
    NoticeHistory().lastRemotePopupCheckDate = Today() + std::chrono::days(1);
    // Making this NoticeHistory is what puts the dates right. Today has already begun and stays;
    // tomorrow is reset.
    EXPECT_EQ(NoticeHistory().lastReminderViewDate.Get(), Today());
    EXPECT_EQ(NoticeHistory().lastRemotePopupCheckDate.Get(), WallTime());
}

TEST(NoticeHistory, CountsTheRemindersOfEachBrushHeadAnew) {
    TestServices services;
    NoticeHistory().overdueReminderViewCount = 2;
    NoticeHistory().SetCurrentReminderDate(Today() + std::chrono::days(60));
    EXPECT_EQ(NoticeHistory().overdueReminderViewCount, 0);
}

TEST(NoticeHistory, RemindsOfABrushHeadTwoMonthsFromNowUnlessTold) {
    TestServices services;
    const WallTime then = NoticeHistory().GetCurrentReminderDate();
    // The test clock starts at eight on June 1, and 60 days later is July 31.
    EXPECT_EQ(ToWallText(then), "2026-07-31T08:00:00");
    services.MainLoop.RunFor(24h);
    // A day later the answer is the same, because the first call stored it.
    EXPECT_EQ(NoticeHistory().GetCurrentReminderDate(), then);

    // As older versions wrote it.
    const std::chrono::year_month_day september(2026y / 9 / 1);
    // None of the three has the prefix, and each is rewritten with it.
    for (const std::string& old : {std::string("2026-09-01T00:00:00"), Format().Date(september),
                                   Format().DateAndTime(std::chrono::local_days(september))}) {
        services.Settings.Set("reminderDate", old);
        EXPECT_EQ(ToWallText(NoticeHistory().GetCurrentReminderDate()), "2026-09-01T00:00:00") << old;
        EXPECT_EQ(services.Settings.Get("reminderDate", ""), "TR=2026-09-01T00:00:00");
    }
    services.Settings.Set("reminderDate", "TR=2014-10-05T00:00:00");  // which stands for none
    // The clock is one day further by now, so the 60 days end one day later than at first.
    EXPECT_EQ(NoticeHistory().GetCurrentReminderDate(), then + 24h);

    services.Settings.Delete("reminderDate");
    // 60 days from here is still before 2014, so the stored date counts as none and is worked out
    // anew at the next call.
    services.MainLoop.SetUtc(std::chrono::sys_days(1970y / 1 / 1));
    EXPECT_EQ(ToWallText(NoticeHistory().GetCurrentReminderDate()), "1970-03-02T00:00:00") << "until the clock is set";
}

}  // namespace App
