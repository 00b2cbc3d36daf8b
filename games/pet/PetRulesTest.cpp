/*
 * Checks the pet's rules without a scene: needs that shrink as the wall clock moves, forms that
 * are reached by brushing, and the catalogue of things with its prices. In the tests of the needs,
 * a script made by Open reads what earlier scripts wrote into the shared settings, so a second
 * Open acts like a later visit. The time is handed in with each call, so hours and days pass
 * without waiting.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <chrono>

#include "app/shell/ServicesTest.h"
#include "engine/core/EnumName.h"
#include "games/pet/Derizoduve_ItemLibrary.h"
#include "games/pet/Derizoduve_NuboHungerScript.h"
#include "games/pet/PetGrowth.h"

namespace App {
namespace {

using std::chrono::hours;
using std::chrono::local_days;
using std::chrono::year;
using testing::Each;
using testing::ElementsAre;
using testing::Field;
using testing::Gt;
using testing::IsEmpty;

const WallTime Noon = local_days(year(2026) / 3 / 5) + hours(12);

struct NeedsTest : testing::Test {
    Derizoduve_NuboHungerScript Open(WallTime now) { return {settings, "Mia", now}; }
    // Each amount is stored together with the time it is valid for. The script itself ends with
    // this function, so later values come from the settings alone.
    void Fill(WallTime now) {
        Derizoduve_NuboHungerScript needs = Open(now);
        needs.SetCurrentBellyState(100, now);
        needs.SetHappinessAmount(1.3f, now);
        needs.SetHygieneAmount(100, now);
    }

    TestServices services;
    // Refers into services and must therefore be declared after it.
    Settings& settings = services.Settings;
};

// Belly and hygiene lose 10 an hour: 100 becomes 50 after five. Happiness has another scale and
// loses 0.16 an hour: 1.3 becomes 0.5.
TEST_F(NeedsTest, ATenthIsUsedUpInAnHourAlsoWhileNobodyLooks) {
    EXPECT_EQ(Open(Noon).GetCurrentBellyState(), 0);
    Fill(Noon);
    Derizoduve_NuboHungerScript needs = Open(Noon + hours(5));
    EXPECT_FLOAT_EQ(needs.GetCurrentBellyState(), 50);
    EXPECT_FLOAT_EQ(needs.GetHappinessAmount(), 0.5f);
    EXPECT_FLOAT_EQ(needs.GetHygieneAmount(), 50);
    // Steps gather until a minute is full. 59 seconds change nothing, and the next one takes a
    // sixtieth of 10.
    EXPECT_FALSE(needs.Step(59, Noon + hours(5)));
    EXPECT_FLOAT_EQ(needs.GetCurrentBellyState(), 50);
    EXPECT_TRUE(needs.Step(1, Noon + hours(5)));
    EXPECT_NEAR(needs.GetCurrentBellyState(), 50 - 1.0f / 6, 1e-3f);
    EXPECT_TRUE(needs.Step(0, Noon + hours(7))) << "the phone has slept with the home open";
    EXPECT_NEAR(needs.GetCurrentBellyState(), 30, 0.2f);
    // 16 hours would take more than there was, and the amount stops at zero.
    EXPECT_EQ(Open(Noon + hours(16)).GetHappinessAmount(), 0);
}

TEST_F(NeedsTest, ATimeThatCannotBeReadDoesNotStarveThePet) {
    Fill(Noon);
    settings.Set("Derizoduve_Belly_TimePassed_Mia", std::string_view("gestern"));
    EXPECT_EQ(Open(Noon + hours(5)).GetCurrentBellyState(), 100);
    Fill(Noon);
    // A later visit followed by an earlier time must neither cost anything nor lift the amount
    // above 100.
    Open(Noon + hours(5));
    EXPECT_FLOAT_EQ(Open(Noon).GetCurrentBellyState(), 100) << "the clock was set back";
    Fill(Noon);
    Open(Noon + hours(5));
    EXPECT_FLOAT_EQ(Open(Noon - hours(72)).GetCurrentBellyState(), 100) << "by days";
}

// Adding writes 100 + 30 as it is. An hour later 10 are taken off before the bound applies, so 120
// becomes 100 and not 90.
TEST_F(NeedsTest, ABathIsBoundedWithTheNextChange) {
    Fill(Noon);
    Derizoduve_NuboHungerScript::AddHygiene(settings, "Mia", 30);
    EXPECT_FLOAT_EQ(settings.Get("Derizoduve_Hygiene_Amount_Mia", 0.0f), 130);
    EXPECT_FLOAT_EQ(Open(Noon + hours(1)).GetHygieneAmount(), 100);
}

TEST(PetGrowthTest, BrushingsCountFromTheDayAfterTheLastForm) {
    const WallTime day = local_days(year(2026) / 3 / 5);
    const std::vector<DerizoduveBrushDates> history{
        {day, 3}, {day + hours(24), 2}, {day + hours(48), 1}, {day + hours(72), -1}};
    // A day counts for two at most and a negative one for none: 2 + 2 + 1 + 0. Counting from a
    // form reached on the first day leaves 2 + 1.
    EXPECT_EQ(PetGrowth::CountValidBrushings(history, WallTime()), 5);
    EXPECT_EQ(PetGrowth::CountValidBrushings(history, day + hours(8)), 3);

    DerizoduveDetails pet{.evolution_phase = 1};
    EXPECT_EQ(PetGrowth::HighestPhase(pet), 1);
    // Without a date the empty time comes back, from which all brushings count.
    EXPECT_EQ(PetGrowth::LastEvolution(pet), WallTime());
    pet.evolution_dates.phase_3 = "2026-03-05T08:00:00";
    EXPECT_EQ(PetGrowth::HighestPhase(pet), 3) << "a grown pet may look like a baby";
    EXPECT_EQ(PetGrowth::LastEvolution(pet), day + hours(8));
}

TEST(PetGrowthTest, AnOlderAccountHasAQuickerEgg) {
    const WallTime before = local_days(year(2023) / 6 / 13);
    const WallTime after = local_days(year(2023) / 6 / 14);
    EXPECT_EQ(PetGrowth::BrushingsNeeded(PetGrowth::Egg, before), 6);
    EXPECT_EQ(PetGrowth::BrushingsNeeded(PetGrowth::Egg, after), 10);
    EXPECT_EQ(PetGrowth::BrushingsNeeded(PetGrowth::Baby, after), 20);
    // The picture stops at 4 while one brushing is still to come, be it 5 of 6 or 9 of 10.
    EXPECT_EQ(PetGrowth::EggPicture(3, before), 3);
    EXPECT_EQ(PetGrowth::EggPicture(5, before), 4);
    EXPECT_EQ(PetGrowth::EggPicture(9, after), 4);
}

TEST(ItemLibraryTest, EveryAreaHasSomethingFromTheStart) {
    const Resources resources;
    const Derizoduve_ItemLibrary library = Derizoduve_ItemLibrary::Read();
    const Prices prices = Prices::Read();
    // Relies on food coming after all areas of the home in itemType.
    for (int i = 0; i < static_cast<int>(itemType::food); ++i) {
        const auto type = static_cast<itemType>(i);
        ASSERT_NE(library.DefaultOf(type), nullptr) << i;
        EXPECT_EQ(library.DefaultOf(type)->price, 0);
        EXPECT_EQ(static_cast<int>(library.Of(type).size()), prices.Count(EnumName(type))) << EnumName(type);
        for (const Derizoduve_itemDetails& item : library.Of(type)) {
            EXPECT_EQ(item.price == 0, item.isDefault) << item.name;
        }
        EXPECT_THAT(library.Of(type),
                    Each(Field("place", &Derizoduve_itemDetails::place, library.DefaultOf(type)->place)));
    }
    // A full meal costs three or four tokens.
    for (const Derizoduve_itemDetails& food : library.Of(itemType::food)) {
        // For a price of 1, a food has to fill at least 25 and less than 40.
        const float tokens = 100.0f / static_cast<float>(food.fillsbelly) * static_cast<float>(food.price);
        EXPECT_GT(tokens, 2.5f) << food.name;
        EXPECT_LE(tokens, 4) << food.name;
    }
    EXPECT_EQ(library.Find("crown")->name, "Crown");
    EXPECT_THAT(Derizoduve_ItemLibrary("broken", Prices("")).Defaults(), IsEmpty());
}

}  // namespace
}  // namespace App
