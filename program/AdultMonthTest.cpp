/*
 * Lives through one June in virtual time and checks the results page against sums done by hand.
 * Brushings are made with the app open, in the background, without a network and after a lost
 * login, and they have to add up to the same totals. The clock goes forward in two ways: Until
 * really waits with the phone put away, while SkipTo sets the clock. The steps build on each
 * other, so a brushing added or removed early in the month changes the figures expected later.
 */
#include <gmock/gmock.h>

#include "program/Rooms.h"
#include "sim/world/World.h"

// The first month of somebody who brushes with the adults' edition, sometimes without the phone. Each
// brushing arrives, and the results say what can be counted by hand.

namespace App {
namespace {

using namespace std::chrono_literals;
using std::chrono::June;
using testing::AllOf;
using testing::Contains;
using testing::IsSupersetOf;
using testing::Not;

class AdultMonthTest : public testing::Test {
protected:
    AdultMonthTest() { world.Wait(5s); }

    // Meanwhile the phone lies in a pocket.
    void Until(int day, std::chrono::hours hour) {
        PutAway();
        // The wait is the distance from now to the given time, so the calls have to go forward
        // through the month.
        world.Wait(Time(day, hour) - world.Runtime.Loop.UtcNow());
    }
    // Likewise, but at once: only for as long as the brush has nothing to remember.
    void SkipTo(int day, std::chrono::hours hour) {
        PutAway();
        // These seconds still pass at the old time, so that the app has gone to the background
        // before the clock jumps.
        world.Wait(10s);
        world.Runtime.Loop.SetUtc(Time(day, hour));
    }
    // Counts the hours from midnight UTC: day 4 and 7h give 4 June, 07:00.
    static Engine::Instant Time(int day, std::chrono::hours hour) {
        return std::chrono::sys_days(2026y / June / day) + hour;
    }
    // The focus goes before the pause begins, and OpenApp takes the two back in the opposite
    // order.
    void PutAway() {
        world.Runtime.Phone.SetFocus(false);
        world.Runtime.Phone.SetPaused(true);
    }
    void OpenApp() {
        world.Runtime.Phone.SetPaused(false);
        world.Runtime.Phone.SetFocus(true);
        world.Wait(10s);
    }
    // All sides for the same time.
    void Brush(Engine::Duration time = 2min) {
        // The strokes are only lined up here and play out while the world waits, so a caller has
        // to let at least the given time pass afterwards. Two minutes make 30 seconds for each
        // side.
        Sim::Hand& hand = world.Brush().Hand().SwitchOn();
        for (const auto side :
             {Sim::Direction::Up, Sim::Direction::Down, Sim::Direction::Left, Sim::Direction::Right}) {
            hand.Brush(side, time / 4);
        }
        hand.SwitchOff();
    }
    void BrushWithTheApp(Engine::Duration time = 2min) {
        OpenApp();
        Brush(time);
        world.Wait(time + 20s);
    }
    void SignUp() {
        for (int page = 0; page < 3; ++page) {
            world.Wait(1s);
            visitor.Tap("Continue");
        }
        FillIn({{"First name", "Ada"},
                {"Last name", "Moore"},
                {"E-mail", "ada@example.org"},
                {"Password", "Secret 87"},
                {"Repeat password", "Secret 87"}});
        visitor.Tap("I accept the terms and conditions");
        visitor.Tap("Continue");
        visitor.WaitFor("Your brush has two cleaning modes.", 1min);
        visitor.Tap("Confirm");
    }
    void FillIn(std::initializer_list<std::pair<const char*, const char*>> fields) {
        for (const auto& [field, text] : fields) {
            visitor.Tap(field);
            visitor.Type(text);
        }
    }
    // From top to bottom.
    std::vector<std::string> ReadResults() {
        visitor.Tap("Results");
        world.Wait(3s);
        std::vector<std::string> texts = visitor.Texts();
        visitor.DragFrom({360, 300}, {0, 900});
        world.Wait(1s);
        // A text that is in view both before and after the drag is in the list twice. The checks
        // therefore ask whether a text is contained, not how often. The page stays open;
        // CloseResults leaves it.
        std::ranges::copy(visitor.Texts(), std::back_inserter(texts));
        return texts;
    }
    void CloseResults() {
        visitor.Tap("icons/close");
        world.Wait(1s);
    }

    // Virtual time and a fixed seed make the month repeatable. It starts at 19:00, so the first
    // day has an evening brushing only.
    Sim::World world{
        {.Edition = "Molarix Adults",
         .Region = "US",
         .Rooms = Rooms(),
         .Loop = {.VirtualTime = true, .Seed = 1, .Start = std::chrono::sys_days(2026y / June / 1) + 19h}}};
    // Refers to a part of world and therefore has to be declared after it.
    const Engine::Visitor& visitor = world.Visitor;
};

TEST_F(AdultMonthTest, EveryBrushingCountsAndEveryFigureIsRight) {
    SignUp();
    BrushWithTheApp();
    EXPECT_THAT(ReadResults(),
                AllOf(IsSupersetOf({"10", "€0.10"}), Not(Contains("Times a day")), Not(Contains("Brush twice a day."))))
        << "no day is over yet";
    CloseResults();
    for (const int day : {2, 3}) {
        for (const auto hour : {7h, 21h}) {
            SkipTo(day, hour);
            BrushWithTheApp();
        }
    }

    // At sea
    for (const int day : {4, 5, 6}) {
        for (const auto hour : {7h, 21h}) {
            Until(day, hour);
            Brush();
            world.Wait(3min);
        }
    }

    // The brush runs before anybody thinks of the app.
    Until(7, 7h);
    Brush();
    world.Wait(40s);
    // The app opens 40 seconds into the two minutes. The 10 seconds in OpenApp and the 100 after
    // it cover the remaining 80 and leave time for the session to arrive.
    OpenApp();
    world.Wait(100s);
    // Twelve brushings at 10 points and one cent per point: 1 on the first day, 4 on the next two,
    // 6 at sea and this one.
    EXPECT_THAT(ReadResults(), IsSupersetOf({"7", "120", "€1.20", "Times a day", "2.0"}));
    CloseResults();

    Until(7, 21h);
    world.Line.IsDown = true;
    BrushWithTheApp();
    visitor.Tap("Results");
    visitor.WaitFor("Can't be fetched right now. The app keeps trying.");
    world.Line.IsDown = false;
    visitor.WaitFor("Times a day", 20s);
    EXPECT_FALSE(visitor.Sees("Can't be fetched right now. The app keeps trying."));
    // Still the sum from the morning: the thirteenth brushing was made without a network and only
    // makes it 130 once it has been sent.
    EXPECT_TRUE(visitor.Sees("120"));
    visitor.WaitFor("130", 1min);  // the brushing arrives while somebody looks
    CloseResults();

    SkipTo(8, 7h);
    // The brushing that follows is made without a valid login, yet it is one of those in the final
    // sum, so it has to be kept until the login succeeds.
    world.Backend.Adults.ForgetLogins();
    BrushWithTheApp();
    visitor.Tap("You have been signed out. Please log in again.");
    visitor.WaitFor("ada@example.org", 30s);
    // Only the password is typed, as the page already shows the e-mail address.
    FillIn({{"Password", "Secret 87"}});
    visitor.Tap("Continue");
    visitor.WaitFor("Start brushing", 30s);

    // Two weeks with another brush, then only in the evening
    for (int day = 24; day <= 30; ++day) {
        SkipTo(day, 21h);
        BrushWithTheApp(day == 30 ? 6min : 2min);
    }
    const std::vector<std::string> results = ReadResults();
    // Days 24 to 30 are the present run of 7; days 1 to 8 were the longest one.
    EXPECT_THAT(results, IsSupersetOf({"7", "Best so far: 8"}));
    EXPECT_THAT(results, IsSupersetOf({"210", "€2.10"})) << "1 + 4 + 6 + 2 + 1 + 7 brushings";
    EXPECT_THAT(results, IsSupersetOf({"3:00", "6:00"})) << "the axis reaches to the longest day";
    // The whole days are 2 to 29: 13 brushings up to the 8th and 6 from the 24th on. 19 / 28 is
    // 0.68, shown as 0.7.
    EXPECT_THAT(results, Contains("0.7")) << "19 brushings in the 28 days that were whole";
    // (20 * 120 + 360) / 21 is 131 seconds. That is above two minutes, so only the advice about
    // brushing twice a day may appear.
    EXPECT_THAT(results, Contains("2:11")) << "20 times two minutes, and once six";
    EXPECT_THAT(results, Contains("Brush twice a day."));
    EXPECT_THAT(results, Not(Contains("Brush for two minutes.")));
}

}  // namespace
}  // namespace App
