/*
 * Runs chosen lengths through one set of services and checks the three values derived from them.
 */
#include "app/shell/Chronos.h"

#include <gtest/gtest.h>

#include "app/shell/ServicesTest.h"

namespace App {

TEST(Chronos, StretchesTheGamesToTheLengthThatTheFamilyHasChosen) {
    struct {
        int Chosen, PlayTime;
        // The order counts: 0 leaves the default of 120, and 90 leaves the 180 of the case before.
        float SidesTime, Multiplier;
    } const cases[] = {{0, 120, 30, 1}, {150, 150, 37.5F, 1.25F}, {180, 180, 45, 1.5F}, {90, 180, 45, 1.5F}};
    TestServices services;
    for (const auto& [chosen, playTime, sidesTime, multiplier] : cases) {
        Chronos::Relativify(chosen);
        EXPECT_EQ(Chronos::GetPlayTime(), playTime);
        EXPECT_EQ(Chronos::GetSidesTime(), sidesTime);
        EXPECT_EQ(Chronos::GetRelativityMultiplier(), multiplier);
    }
}

}  // namespace App
