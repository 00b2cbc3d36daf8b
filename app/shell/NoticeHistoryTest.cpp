#include "app/shell/NoticeHistory.h"

#include <gtest/gtest.h>

#include "app/shell/ServicesTest.h"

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
    EXPECT_FALSE(NoticeHistory().ViewedNewsItem(1));
}

TEST(NoticeHistory, RemindsOfABrushHeadTwoMonthsFromNowUnlessTold) {
    TestServices services;
    const WallTime then = NoticeHistory().GetCurrentReminderDate();
    EXPECT_EQ(ToWallText(then), "2026-07-31T08:00:00");
    services.MainLoop.RunFor(24h);
    EXPECT_EQ(NoticeHistory().GetCurrentReminderDate(), then);

    services.Settings.Set("reminderDate", "2026-09-01T00:00:00");  // as older versions wrote it
    EXPECT_EQ(ToWallText(NoticeHistory().GetCurrentReminderDate()), "2026-09-01T00:00:00");
    EXPECT_EQ(services.Settings.Get("reminderDate", ""), "TR=2026-09-01T00:00:00");
}

}  // namespace App
