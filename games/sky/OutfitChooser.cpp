/*
 * Shows three rows of pictures and keeps the outfit chosen from them. PutRow makes a button for
 * each picture and notes it in a list; a tap leads to Choose, which either tells what is missing
 * or changes the outfit, recolours the list and raises Changed. Listeners then fetch the result
 * with GetOutfit.
 */
#include "games/sky/OutfitChooser.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "engine/core/Loop.h"
#include "engine/graphics/Pictures.h"

namespace App {

namespace {

constexpr Color Hidden{0.45f, 0.5f, 0.6f, 1};

}  // namespace

Outfit OutfitChooser::DrawNew() {
    Random& random = Loop::Current().GetRandom();
    // The number of zeros serves as the bound of the draw, which fits only while the free things
    // stand first in their table: {0, 0, 18, 36} has two.
    const auto countFree = [](const auto& thresholds) { return static_cast<int>(std::ranges::count(thresholds, 0)); };
    return {.Character = random.Range(0, Outfit::CharacterCount),
            .Vehicle = random.Range(0, countFree(VehicleUnlockThreshold)),
            .Helmet = random.Range(0, countFree(HelmetUnlockThreshold))};
}

void OutfitChooser::OnCreated() {
    const auto row = [](float low, float high) { return Part({{0, low}, {1, high - low}}); };
    // A list of zeros, one for each pilot: none has to be earned.
    PutRow(row(0.68f, 1), Key("_EditMenu_HeroPopup_Title"), "face", &Outfit::Character,
           std::vector<int>(Outfit::CharacterCount));
    PutRow(row(0.34f, 0.66f), Key("_EditMenu_VehiclePopup_Title"), "vehicle", &Outfit::Vehicle,
           {VehicleUnlockThreshold.begin(), VehicleUnlockThreshold.end()});
    PutRow(row(0, 0.32f), Key("_EditMenu_HelmetPopup_Title"), "helmet", &Outfit::Helmet,
           {HelmetUnlockThreshold.begin(), HelmetUnlockThreshold.end()});
    MarkChoices();
}

void OutfitChooser::PutRow(const Place& at, Wording title, const char* picture, int Outfit::* choice,
                           const std::vector<int>& thresholds) {
    Box& row = Put<Box>(at);
    row.Put<Label>(Along(Anchor::Top, 56), std::move(title), Texts::Heading).FitBetween(28, 44);
    const float share = 1 / static_cast<float>(thresholds.size());
    for (std::size_t i = 0; i < thresholds.size(); ++i) {
        // Four vehicles get a quarter of the width each, the third beginning at 0.5. The border of
        // 62 at the top leaves room for the title, 56 high.
        const Place cell = Part({{share * static_cast<float>(i), 0}, {share, 1}},
                                Borders{.Left = 6, .Bottom = 4, .Right = 6, .Top = 62});
        Image& ground = row.Put<Image>(cell, Shapes::Rounded(30), Palette::Paper);
        ground.Object().Name = fmt::format("{}-{}", picture, i);
        Image& shown = ground.Put<Image>(Fill(10), GetPicture(fmt::format("sky-menu/{}-{}", picture, i)));
        shown.KeepsAspect = true;
        // The button sits on the ground, so the picture over it must let touches through.
        shown.CatchesTouches = false;
        const int number = static_cast<int>(i);
        // With 10 rewards a threshold of 18 leaves 8 missing; zero or less means open. This is
        // reckoned once, when the row is made, so what was worn then can still be taken again
        // after trying something else.
        const int missing = outfit.*choice == number ? 0 : thresholds[i] - rewards;
        if (missing > 0) {
            shown.Tint = Hidden;
            ground.Put<Image>(At(Anchor::BottomRight, {-4, 4}, {64, 64}), GetPicture("icons/lock")).CatchesTouches =
                false;
        }
        const Item item{&ground, choice, number};
        items.push_back(item);
        // The item is captured by value, since the local one ends with this turn of the loop.
        ground.Object().Add<Button>().Clicked.Add(this, [this, item, missing] { Choose(item, missing); });
    }
}

void OutfitChooser::Choose(const Item& item, int missing) {
    GlobalSoundManager::PlayButtonSound(missing <= 0);
    if (missing > 0) {
        GlobalUIController::ShowPopup(
            {.Text = Key("_Text_Others_UnlockedItem").With("%#REWARDCOUNT#%", std::to_string(missing)),
             .Header = Key("_EditMenu_LockedPopup_Title"),
             .Picture = GetPicture("icons/lock")});
        return;
    }
    // The exchange stores the new number and returns the old one. A tap on what is already worn
    // ends here, and Changed isn't raised.
    if (std::exchange(outfit.*item.Choice, item.Number) == item.Number) return;
    MarkChoices();
    Changed.Raise();
}

void OutfitChooser::MarkChoices() const {
    for (const Item& item : items) {
        // Compares each item with its own field of the outfit, so every row is marked
        // independently of the others.
        const bool isChosen = outfit.*item.Choice == item.Number;
        item.Ground->Tint = isChosen ? Palette::Sun : Palette::Paper.WithAlpha(0.85f);
    }
}

}  // namespace App
