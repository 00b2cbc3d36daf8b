/*
 * Tests the rewards page from the first look at the points to the payment, and the wording of
 * amounts. Points are earned by handing brushings straight to the simulated backend, and a visitor
 * then taps through the page as a parent would.
 */
#include "app/menu/ResultsTest.h"
#include "app/menu/RewardsMenu.h"

namespace App {
namespace {

class RewardsTest : public ResultsTest {
protected:
    RewardsTest() : ResultsTest(MenuPage::REWARDS) {}

    // Each brushing has an ID of its own and brings one point. A second call would start again at
    // ID 0.
    void Earn(int points) {
        Sim::Family& family = *world.Backend.Kids.FindFamily("ada@example.org");
        for (int i = 0; i < points; ++i) {
            world.Backend.Kids.Take({.id = std::to_string(i), .user = family.id, .profile = "Tom", .up = 120});
        }
    }
    // The year of birth makes the visitor an adult, without which no popup appears.
    void PassAgeGate() const {
        world.Visitor.WaitFor("Year");
        world.Visitor.Type("1985");
        world.Visitor.Tap("OK");
    }
};

TEST_F(RewardsTest, ParentsTurnPointsIntoMoneyOnce) {
    const Visitor& visitor = world.Visitor;
    // 115 brushings and 5 points for the puzzle make the 120 on the page. Paying out takes 100,
    // and the 20 that are left fall short of the 50 needed for the other option.
    Earn(115);
    world.Backend.Kids.FindFamily("ada@example.org")->finishedPuzzles = 1;  // as good as five brushings
    OpenPage();
    visitor.WaitFor("120");
    visitor.Tap("_RewardsPage_Option_PayPal");
    PassAgeGate();
    visitor.WaitFor("Redeem points for €5 by PayPal?");
    visitor.Tap("OK");  // without an address nothing happens
    world.Wait(1s);
    visitor.Tap("E-mail");
    visitor.Type("ada@example.org");
    visitor.Press(KeyCode::Enter);
    visitor.WaitFor("Done! The money is on its way.");
    visitor.WaitFor("20");
    visitor.Tap("_RewardsPage_Option_Molarix");
    visitor.WaitFor("You need at least 50 points for this.");
    EXPECT_EQ(world.Backend.Kids.FindFamily("ada@example.org")->redeemedPoints, 100);
    EXPECT_TRUE(FindFaults().empty());
}

TEST(RewardValueText, IsShortAndWrittenAsInItsCountry) {
    EXPECT_EQ(RewardValueText({"", 2.5f, "EUR"}), "€2,5");
    EXPECT_EQ(RewardValueText({"", 10, "GBP"}), "£10");
    // Rounding to cents gives 200 of them, printed without decimals.
    EXPECT_EQ(RewardValueText({"", 1.999f, "USD"}), "$2");
    EXPECT_EQ(RewardValueText({"", 5, "CHF"}), "CHF 5");
}

}  // namespace
}  // namespace App
