/*
 * Tests the statistics from the brush to the screen: live and offline brushings, the weeks and
 * months on show, and what parents see without a connection or after changes made elsewhere. The
 * fixture lets a simulated brush work with or without the phone and moves the clock, and a visitor
 * reads and taps the pages. The simulated week begins on Monday, 1 June 2026, at 8 in the morning,
 * and the expected dates are reckoned from there. Plain tests of the period, the offline counts
 * and the coverage follow at the end.
 */
#include "app/menu/OfflineBrushings.h"
#include "app/menu/ResultsTest.h"
#include "app/menu/StatsPanels.h"
#include "app/profiles/GameData.h"
#include "app/shell/WallClock.h"
#include "sim/world/EveryLanguage.h"

namespace App {
namespace {

class StatisticsTest : public ResultsTest {
protected:
    StatisticsTest() : ResultsTest(MenuPage::STATS) {}

    // As the games do it.
    void BrushLive(const std::string& child, Duration time) {
        // The session has to be open before the strokes and closed after them. Each of the four
        // sides gets a quarter of the time, so 2 minutes give 30 seconds each, and the waiting
        // lets them happen. The last 5 seconds leave time for what follows the end of a session.
        world.TakeBrush();
        const std::string id = world.Backend.Kids.FindFamily("ada@example.org")->Find(child)->id;
        world.Sdk.SetUserInfo(account().GetUserId(), id, 1);
        world.Sdk.StartOnlineSession(1);
        for (const auto side :
             {Sim::Direction::Up, Sim::Direction::Down, Sim::Direction::Left, Sim::Direction::Right}) {
            world.Brush().Hand().Brush(side, time / 4);
        }
        world.Wait(time);
        world.Sdk.EndOnlineSession(1);
        world.Wait(5s);
    }
    // Sets the clock forward in one go, where world.Wait would live through the time.
    void LetPass(Duration time) {
        Loop& loop = world.Runtime.Loop;
        loop.SetUtc(loop.UtcNow() + std::chrono::duration_cast<Ticks>(time));
    }
    // While the phone lies in a pocket, some hours before it is taken out again.
    void BrushAlone(Duration time, Duration before) {
        // The phone is paused before the brush starts and wakes only once the brushing and the
        // hours after it are over, so that the brushing is known to the brush alone.
        world.Runtime.Phone.SetPaused(true);
        world.Wait(1min);
        world.Brush().Hand().BrushTeeth(time).SwitchOff();
        world.Wait(time + before);
        world.Runtime.Phone.SetPaused(false);
        world.Runtime.Phone.SetFocus(true);
    }
    // Leaves two brushings: a live one of Tom's, and one that the brush remembers from a day
    // before the page opens. The tip has to be tapped away before the sessions can be fetched.
    void FetchWhatTheBrushRemembers() {
        BrushLive("Tom", 2min);
        BrushAlone(2min, 24h);
        world.TakeBrush();
        OpenPage();
        world.Visitor.WaitFor("Brushes remember what was brushed while no phone was near.", 30s);
        world.Visitor.Tap("Brushes remember what was brushed while no phone was near.");
        world.Visitor.Tap("Fetch sessions");
    }
};

TEST_F(StatisticsTest, ParentsFetchWhatABrushRemembersAndSayWhoseItIs) {
    const Visitor& visitor = world.Visitor;
    FetchWhatTheBrushRemembers();
    visitor.WaitFor("Drag this to the child who has brushed.", 1min);
    visitor.Tap("Drag this to the child who has brushed.");
    EXPECT_TRUE(visitor.Sees("0 min")) << "Mia has nothing yet";

    visitor.Drag("MX-1", {0, 300});  // to nobody
    world.Wait(1s);
    EXPECT_FALSE(visitor.Sees("OK\n")) << "nothing is asked";
    // The same drag in the other direction ends on Mia, who is asked about by name.
    visitor.Drag("MX-1", {0, -420});
    visitor.WaitFor(
        "Did Mia brush with MX-1?\n\nThese brushing sessions and later ones with this brush will count for this child. "
        "You can change that here: Settings > Toothbrush > Brushing without the phone");
    EXPECT_THAT(Sim::FaultsInEveryLanguage(), testing::IsEmpty());
    visitor.Tap("OK");
    // Once given away, the brush leaves the page and its minutes count for Mia.
    world.Wait(3s);
    EXPECT_FALSE(visitor.Sees("MX-1"));
    EXPECT_FALSE(visitor.Sees("0 min"));
    EXPECT_EQ(account().GetLinkedMolarixes().begin()->second, "Mia");
    // The brushing was on Monday morning and a day has passed since, so it is in the first day of
    // the current week, before noon.
    const auto week = Ask<weeklyBrushTimes>([](auto answer) { backend().RetrieveWeeklyBrushTimes("Mia", 0, answer); });
    EXPECT_NEAR(Seconds(week.Value()->days.at(0).am), 120, 2) << "on the day before";

    visitor.Tap("Mia");
    world.Wait(1s);
    EXPECT_TRUE(visitor.Sees("01/06/2026 - 07/06/2026"));
    visitor.Tap("Previous");
    visitor.WaitFor("25/05/2026 - 31/05/2026");
    visitor.Tap("Next");
    visitor.WaitFor("01/06/2026 - 07/06/2026");
    visitor.Tap("Surfaces");
    visitor.WaitFor("100%");
    visitor.Tap("Calendar");
    visitor.WaitFor("June 2026");
    EXPECT_TRUE(FindFaults().empty());

    world.Line.IsDown = true;  // other days cannot be had now
    visitor.Tap("Back");
    EXPECT_THROW(visitor.Tap("Surfaces"), std::runtime_error) << "the page slides away";
    visitor.WaitFor("There is no connection. These are the last known results.");
    visitor.Tap("There is no connection. These are the last known results.");
    world.Wait(1s);
    // Only Mia's page was opened while there was a connection, so there is nothing to fall back on
    // for Tom.
    visitor.Tap("Tom");
    visitor.WaitFor("There is no connection, and no earlier result to show.");
}

// The clock jumps three weeks in all while pages are open. The overview and a child's page that
// shows the present week move along, but one that was turned back to an earlier week stays there.
TEST_F(StatisticsTest, PagesThatStayOpenFollowTheWeeks) {
    const Visitor& visitor = world.Visitor;
    BrushLive("Tom", 2min);
    OpenPage();
    visitor.WaitFor("2 min", 30s);
    LetPass(std::chrono::weeks(1));
    // The 2 minutes belong to the week that has just ended, so they have to go without anybody
    // touching the page.
    EXPECT_TRUE(world.Runtime.Loop.RunUntil([&] { return !visitor.Sees("2 min"); }, 10s));
    visitor.WaitFor("Tom");
    world.Wait(1s);
    visitor.Tap("Tom");
    visitor.WaitFor("08/06/2026 - 14/06/2026");
    LetPass(std::chrono::weeks(1));
    visitor.WaitFor("15/06/2026 - 21/06/2026");
    world.Wait(1s);
    visitor.Tap("Previous");
    visitor.WaitFor("08/06/2026 - 14/06/2026");
    world.Wait(1s);
    LetPass(std::chrono::weeks(1));
    world.Wait(1s);
    EXPECT_TRUE(visitor.Sees("08/06/2026 - 14/06/2026")) << "somebody has looked for it";
    visitor.Tap("Next");
    visitor.WaitFor("15/06/2026 - 21/06/2026");
    // The present week is now that of 22 June, two steps on from the one that was kept.
    world.Wait(1s);
    visitor.Tap("Next");
    visitor.WaitFor("22/06/2026 - 28/06/2026");
}

// The hint has to stand on the page itself, and the page has to recover without a tap.
TEST_F(StatisticsTest, AFirstVisitWithoutTheBackendSaysSoAndTriesAgain) {
    const Visitor& visitor = world.Visitor;
    world.Line.IsDown = true;
    OpenPage();
    visitor.WaitFor("I can't fetch your results right now. I'll keep trying!", 30s);
    EXPECT_TRUE(FindFaults().empty());
    // Long enough for several tries, none of which may raise an alert.
    world.Wait(1min);
    EXPECT_FALSE(GlobalUIController::IsAlertShown()) << "an alert each time";
    world.Line.IsDown = false;
    // The line is back, and the next try has to come within 15 seconds.
    visitor.WaitFor("Mia", 15s);
    EXPECT_FALSE(visitor.Sees("I can't fetch your results right now. I'll keep trying!"));
}

TEST_F(StatisticsTest, WhoHasBeenSignedOutHearsThatAndNothingOfTheNetwork) {
    OpenPage();
    world.Visitor.WaitFor("Mia", 30s);
    // The backend no longer knows the login, while the line itself works. The message has to name
    // the login and not the connection.
    world.Backend.Kids.ForgetLogins();
    OpenPage();
    world.Visitor.WaitFor("You have been signed out. Please log in again.", 30s);
}

TEST_F(StatisticsTest, AnOldSummaryBringsNoDeletedChildBack) {
    const Visitor& visitor = world.Visitor;
    OpenPage();
    // This first visit online leaves a summary behind that still names Tom.
    visitor.WaitFor("Mia", 30s);
    world.Wait(1s);
    visitor.Tap("Mia");
    world.Wait(1s);
    *GameData::Instance()->GetProfileFromName("Tom") = {};
    // Without the line, the page has only that old summary to go by. It may show Mia from it, but
    // must neither show Tom nor put him back among the profiles.
    world.Line.IsDown = true;
    visitor.Tap("Back");
    visitor.WaitFor("There is no connection. These are the last known results.");
    visitor.Tap("There is no connection. These are the last known results.");
    world.Wait(1s);
    EXPECT_TRUE(visitor.Sees("Mia"));
    EXPECT_FALSE(visitor.Sees("Tom"));
    EXPECT_EQ(GameData::Instance()->GetProfileFromName("Tom"), nullptr);
}

TEST_F(StatisticsTest, WhoGotAnotherNameElsewhereStaysOneChild) {
    const Visitor& visitor = world.Visitor;
    OpenPage();
    visitor.WaitFor("Tom", 30s);
    world.Wait(1s);
    // Taken before the renaming, as the ID is what shows that Tim is the same child.
    const std::string tom = GameData::Instance()->GetProfileFromName("Tom")->profileID;
    visitor.Tap("Mia");
    world.Wait(1s);
    // Changed in the backend alone; the app learns of it when Back loads the overview again.
    world.Backend.Kids.FindFamily("ada@example.org")->Find("Tom")->name = "Tim";
    visitor.Tap("Back");
    visitor.WaitFor("Tim");
    EXPECT_EQ(GameData::Instance()->GetProfileFromName("Tim")->profileID, tom);
    EXPECT_EQ(GameData::Instance()->GetProfileFromName("Tom"), nullptr);
}

TEST_F(StatisticsTest, BrushingsGoToAChildWhoseNameHasJustChangedElsewhere) {
    const Visitor& visitor = world.Visitor;
    Sim::Family& family = *world.Backend.Kids.FindFamily("ada@example.org");
    // Put into the backend as an offline brushing that has already arrived, so no brush has to be
    // simulated.
    family.brushings.push_back({.profile = "offline-mxk0001", .molarix_id = "MXK0001", .start = Now(), .up = 120});
    OpenPage();
    for (const char* tip :
         {"Brushes remember what was brushed while no phone was near.", "Drag this to the child who has brushed."}) {
        visitor.WaitFor(tip, 1min);
        visitor.Tap(tip);
    }
    // Renamed after the page has loaded, so the app still offers Mia when the brush is dropped on
    // her.
    family.Find("Mia")->name = "Mimi";
    visitor.Drag("MX-1", {0, -420});
    visitor.Tap("OK");
    visitor.WaitFor("Mimi");
    EXPECT_FALSE(visitor.Sees("Mia"));
    // A brushing sent under the old name must not create a third child. It has to end up with the
    // ID that belongs to Mimi now.
    EXPECT_EQ(family.children.size(), 2U);
    EXPECT_EQ(family.brushings.front().profile, family.Find("Mimi")->id);
}

TEST_F(StatisticsTest, SessionsOfALongHolidayCanBeGivenToAChildOnceTheyAreFetched) {
    const Visitor& visitor = world.Visitor;
    FetchWhatTheBrushRemembers();
    auto& brushings = world.Backend.Kids.FindFamily("ada@example.org")->brushings;
    // One brushing is live and the other is fetched, and the fetched one comes last. Only when
    // both are there can its date be changed.
    ASSERT_TRUE(world.Runtime.Loop.RunUntil([&] { return brushings.size() == 2; }, 1min));
    // Forty days back, so that its age can be told from the time since it was fetched.
    brushings.back().start -= 24h * 40;
    visitor.WaitFor("Drag this to the child who has brushed.", 1min);

    // Moves the clock on and enters again by the login, so that the page is built from what the
    // app finds then.
    const auto comeBack = [&](Duration later) {
        LetPass(later);
        world.Hook.Reset();
        world.Wait(10s);
        MenuPages::Instance()->Target = MenuPage::STATS;
        world.Open(AppState::Login);
        OpenPage();
        visitor.WaitFor("Tom");
        world.Wait(1s);
    };
    // The brushing is 41 days old by now but was fetched only yesterday, and that is what counts.
    comeBack(24h);  // parents had no time for it
    EXPECT_TRUE(visitor.Sees("MX-1"));
    // 22 days after the fetching it is no longer offered.
    comeBack(24h * 21);  // and never will
    EXPECT_FALSE(visitor.Sees("MX-1"));
}

// What was brushed arrives on the right day, in the right half of it, and with its whole length.
TEST_F(StatisticsTest, EachDayShowsWhatWasBrushedOnIt) {
    // The frequency counts the brushings of a day that were long enough: 2 minutes are, 40 seconds
    // aren't. A day with only a short one has 0, and a day without any has -1.
    struct Day {
        Duration Morning, Evening;
        int Frequency;
    };
    const Day days[] = {{2min, 2min, 2}, {40s, 0s, 0}, {0s, 0s, -1}, {2min, 40s, 1}};
    LetPass(14h + 24h * 4);  // to Friday, 22 o'clock: the week ends in between
    // Now it is Saturday, 6 o'clock. Steps of 12 hours put each morning at about 6 and each
    // evening at about 18, well away from noon and midnight, and the four days run on to Tuesday
    // of the next week.
    LetPass(8h);
    for (const Day& day : days) {
        if (day.Morning > 0s) BrushLive("Tom", day.Morning);
        LetPass(12h);
        if (day.Evening > 0s) BrushLive("Tom", day.Evening);
        LetPass(12h);
    }
    std::vector<weeklyBrushTimes::dayTimes> shown;
    // The earlier week comes first, so that both make one row of 14 days.
    for (const int weeksBack : {1, 0}) {
        const auto reply =
            Ask<weeklyBrushTimes>([&](auto answer) { backend().RetrieveWeeklyBrushTimes("Tom", weeksBack, answer); });
        ASSERT_TRUE(reply.Value() && reply.Value()->days.size() == 7);
        shown.insert(shown.end(), reply.Value()->days.begin(), reply.Value()->days.end());
    }
    const auto month =
        Ask<MonthFrequencyReport>([](auto answer) { backend().RetrieveFrequencyReport("Tom", 0, answer); });
    for (std::size_t i = 0; i < std::size(days); ++i) {
        // Weeks begin on Monday, so Saturday has index 5 and the four days are 5 to 8. The same
        // index fits the month, because June 2026 begins on a Monday as well.
        const std::size_t saturday = 5;
        EXPECT_NEAR(Seconds(shown[saturday + i].am), Seconds(days[i].Morning), 2) << i;
        EXPECT_NEAR(Seconds(shown[saturday + i].pm), Seconds(days[i].Evening), 2) << i;
        EXPECT_EQ(month.Value()->days.at(saturday + i).frequency, days[i].Frequency) << i;
    }
}

TEST(StatsPeriod, GoesBackInWeeksAndMonths) {
    using namespace std::chrono;
    using enum StatsPeriod::DateMode;
    // A Sunday at the turn of the year, so that both the week and the steps back cross into 2026.
    const local_days sunday = local_days(2027y / January / 3);
    StatsPeriod week(WEEKLY, sunday);
    EXPECT_EQ(week.Text().Text(), "28/12/2026 - 03/01/2027");
    EXPECT_FALSE(week.HasNext());
    week.Move(-2);
    EXPECT_EQ(week.GetStepsBack(), 2);
    EXPECT_EQ(week.Text().Text(), "14/12/2026 - 20/12/2026");
    // The last day of the week from 21 to 27 December, which is one step before the present one.
    week.MoveTo(local_days(2026y / December / 27));
    EXPECT_EQ(week.GetStepsBack(), 1);

    StatsPeriod month(MONTHLY, sunday);
    month.Move(-1);
    EXPECT_EQ(month.Month(), 2026y / December);
    EXPECT_EQ(month.End(), local_days(2026y / December / 31));
    // From January back to October are three steps; the day within the month makes no difference.
    month.MoveTo(local_days(2026y / October / 31));
    EXPECT_EQ(month.GetStepsBack(), 3);
    // Five steps on from three back would lead into the future, so the period stops at the present
    // one.
    month.Move(5);
    EXPECT_EQ(month.GetStepsBack(), 0);
}

// Three weeks with 3, 0 and 2 brushings add up to 5 under one entry. Tom is left out, as only
// names with the offline prefix stand for a brush; the rest of such a name in capitals is the
// brush.
TEST(OfflineBrushings, AddUpForEachBrushOverTheWeeks) {
    OfflineBrushings offline;
    for (const int count : {3, 0, 2}) {
        offline.Add(
            {.profiles = {{.name = "Tom", .times_brushed = 9}, {.name = "Offline-mxk1", .times_brushed = count}}});
    }
    ASSERT_EQ(offline.All().size(), 1U);
    EXPECT_EQ(offline.All()[0].TimesBrushed, 5);
    EXPECT_EQ(OfflineBrushings::BrushOf(offline.All()[0].Name), "MXK1");
}

// The sides add up to 2.55, a quarter of which is 0.6375. That is cut to 63, where rounding would
// give 64, and limiting each side to between 0 and 1 beforehand would give 61.
TEST(SurfacesPanel, CutsTheTotalToWholePercents) {
    EXPECT_EQ(SurfacesPanel::TotalCoverage({.left = -0.2f, .right = 1.3f, .up = 0.95f, .down = 0.5f}), 63);
}

}  // namespace
}  // namespace App
