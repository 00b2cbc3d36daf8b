/*
 * Runs the page on which one player steps through the cars and decorates the one shown. What the
 * player picks is written to the settings, and ShowCar and ShowItems then throw away what their
 * boxes hold and build it again from those settings, so a change must be saved before they are
 * called. The stage shows the car itself and gets its loadout from ShowCar. Purchases go through
 * the shop and come back as its Bought event, which ShowBought turns into a redraw.
 */
#include "games/racing/RaceGarage.h"

#include <fmt/format.h>

#include <array>

#include "app/shell/GlobalSoundManager.h"
#include "engine/core/EnumName.h"
#include "engine/core/Loop.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"
#include "engine/ui/ScrollView.h"
#include "games/racing/RaceStage.h"

namespace App {

namespace {

RacingSettingsHolder& Settings() {
    return *RacingSettingsHolder::Instance();
}

// Returns a reference, so that Decorate can write through it into its own copy. What is neither
// Paint nor Tire ends up at the sticker, so a Car must not be passed.
int& PartOf(RaceLoadout& loadout, RaceItem kind) {
    return kind == RaceItem::Paint ? loadout.Colour : kind == RaceItem::Tire ? loadout.Tire : loadout.Sticker;
}

// Ends only because Destroy takes the child out of its parent at once; the count is read anew in
// each round.
void Clear(GameObject& object) {
    while (object.ChildCount() > 0) object.Child(object.ChildCount() - 1).Destroy();
}

}  // namespace

void RaceGarage::OnCreated() {
    // Players count from 1, but the list of chosen cars from 0.
    car = Settings().Cars[static_cast<std::size_t>(player - 1)].Car;
    if (!Settings().IsAvailable(RaceItem::Car, car, player)) car = 0;  // another child has chosen it
    const auto putArrow = [this](float x, const char* picture, const char* name, int moveBy) {
        Button& arrow =
            PutIconButton(*this, At(Anchor::Center, {x, -90}, {120, 120}), GetPicture(picture), Palette::Sun);
        arrow.Object().Name = name;
        arrow.Clicked.Add(this, [this, moveBy] { CarSelectNavigate(moveBy); });
    };
    putArrow(-860, "icons/back", "Previous car", -1);
    putArrow(210, "icons/forward", "Next car", 1);
    choice = &Put<Box>(At(Anchor::Center, {-310, -420}, {560, 130}));
    items = &PutPanel(*this, At(Anchor::Center, {610, -60}, {600, 840}));
    // Whatever is bought in the shop is reported here, also while this page is closed; ShowBought
    // sorts that out.
    shop.Bought.Add(this, &RaceGarage::ShowBought);
}

void RaceGarage::OnEnabled() {
    // Noted anew at each opening, since the button that takes the car ignores taps in the first
    // 500 ms after it.
    opened = Loop::Current().GameTime();
    ShowCar();
    ShowItems(shownItems);
}

void RaceGarage::OnDisabled() {
    stage.LookInside(false);
    stage.Hide();
}

void RaceGarage::CarSelectNavigate(int moveBy) {
    GlobalSoundManager::PlayButtonSound(true);
    const int count = Settings().GetCount(RaceItem::Car);
    // The count is added first because a remainder in C++ keeps the sign. From car 0 of 5, one
    // step back gives (0 - 1 + 5) % 5 = 4, and one step on from car 4 gives 5 % 5 = 0.
    car = (car + moveBy + count) % count;
    stage.LookInside(false);
    ShowCar();
    ShowItems(shownItems);
    stage.ComeFrom(static_cast<float>(moveBy));
}

// Looking at an available car already makes it the player's car in the settings; the button only
// raises CarSelected. A locked car is shown, too, but leaves the earlier choice as it was.
void RaceGarage::ShowCar() {
    const RaceLoadout loadout = Settings().GetCarLoadout(player, car);
    const bool isAvailable = Settings().IsAvailable(RaceItem::Car, car, player);
    stage.Show(loadout, !isAvailable);
    Clear(choice->Object());
    if (isAvailable) {
        Settings().Cars[static_cast<std::size_t>(player - 1)] = loadout;
        PutButton(*choice, Fill(), Key("_VevozUdov_SelectCar")).Clicked.Add(this, [this] {
            // A second tap in a row is meant for the other player's garage, whose button was in the same place.
            if (Loop::Current().GameTime() - opened >= 500ms) CarSelected.Raise();
        });
        return;
    }
    Button& locked = PutButton(*choice, Fill(), Wording(), Palette::Mist);
    locked.Object().Name = "Locked car";
    RaceShop::PutPrice(locked, At(Anchor::Center, {0, 4}, {190, 72}), RaceItem::Car, car);
    // Nothing is redrawn here: the page stays as it is until the shop raises Bought.
    locked.Clicked.Add(this, [this] { shop.Unlock(RaceItem::Car, car, player); });
}

// One kind of decoration at a time; the signs above lead to the others.
void RaceGarage::ShowItems(RaceItem kind) {
    constexpr std::array kinds{RaceItem::Paint, RaceItem::Tire, RaceItem::Sticker};
    // Goes with the kinds above by index, so both lists must keep the same order and length.
    constexpr std::array signs{"icons/pen", "race-cars/parts/wheel-3", "race-cars/parts/sticker-1"};
    constexpr int columns = 3;
    constexpr float cell = 176;
    // Remembered so that another car, or the next opening of the page, shows the same kind again.
    shownItems = kind;
    Clear(items->Object());
    for (std::size_t i = 0; i < kinds.size(); ++i) {
        // Gives -165, 0 and 165, so that the middle sign stands in the centre of the panel.
        const float x = 165 * (static_cast<float>(i) - 1);
        Button& tab = PutIconButton(*items, At(Anchor::Top, {x, -26}, {120, 120}), GetPicture(signs[i]),
                                    kinds[i] == kind ? Palette::Sun : Palette::Mist);
        tab.Object().Name = EnumName(kinds[i]);
        tab.Clicked.Add(this, [this, other = kinds[i]] {
            GlobalSoundManager::PlayButtonSound(true);
            ShowItems(other);
            stage.LookInside(true);
        });
    }
    ScrollView& list = items->Put<ScrollView>(Fill({.Left = 36, .Bottom = 24, .Right = 36, .Top = 166}));
    const int count = Settings().GetCount(kind);
    // Rows are rounded up: 7 items in 3 columns need (7 + 2) / 3 = 3 rows, which are 528 high.
    list.SetContentSize({0, cell * static_cast<float>((count + columns - 1) / columns)});
    for (int item = 0; item < count; ++item) {
        // Y is negative because the list grows downwards from its top left corner. Item 4 is in
        // column 1 and row 1, at (184, -184); 8 on each side of a slot make a gap of 16.
        const Vector2 corner{cell * static_cast<float>(item % columns) + 8,
                             -cell * static_cast<float>(item / columns) - 8};
        PutItem(list.Content(), At(Anchor::TopLeft, corner, {cell - 16, cell - 16}), kind, item);
    }
}

void RaceGarage::PutItem(Box& list, const Place& at, RaceItem kind, int item) {
    RaceLoadout loadout = Settings().GetCarLoadout(player, car);
    Button& slot = PutButton(list, at, Wording(), item == PartOf(loadout, kind) ? Palette::Sun : Palette::Mist);
    slot.Object().Name = fmt::format("{} {}", EnumName(kind), item);
    const bool isPaint = kind == RaceItem::Paint;
    const char* part = kind == RaceItem::Tire ? "wheel" : "sticker";
    const Sprite sprite = isPaint ? Shapes::Circle() : GetPicture(fmt::format("race-cars/parts/{}-{}", part, item));
    // Yellow is chosen on yellow.
    if (isPaint) slot.Put<Image>(Fill(20), Shapes::Circle(), Palette::Paper).CatchesTouches = false;
    Image& picture = slot.Put<Image>(Fill(28), sprite, isPaint ? Settings().GetPaint(item) : Colors::White);
    // Lets a tap on the picture reach the slot, which is the button.
    picture.CatchesTouches = false;
    // The paint that a car comes with belongs to it.
    const bool isOwn = isPaint && item == Settings().GetCar(car).paint;
    if (isOwn || Settings().IsAvailable(kind, item, player)) {
        slot.Clicked.Add(this, [this, kind, item] { Decorate(kind, item); });
        return;
    }
    // What is locked is dimmed and carries its price, and a tap leads to the shop instead of to
    // Decorate.
    picture.Tint.A = 0.45f;
    RaceShop::PutPrice(slot, At(Anchor::Bottom, {0, 4}, {124, 56}), kind, item);
    slot.Clicked.Add(this, [this, kind, item] { shop.Unlock(kind, item, player); });
}

// Works on a copy of the saved loadout, changes one part and saves the whole before the redraw,
// which reads it back. The same path serves a tap on a slot and a fresh purchase.
void RaceGarage::Decorate(RaceItem kind, int item) {
    GlobalSoundManager::PlayButtonSound(true);
    RaceLoadout loadout = Settings().GetCarLoadout(player, car);
    PartOf(loadout, kind) = item;
    Settings().SetCarLoadout(player, loadout);
    ShowCar();
    ShowItems(kind);
    stage.Jump();
    stage.LookInside(true);
}

// It is put on at once.
void RaceGarage::ShowBought(RaceItem kind, int item) {
    // The shop is only borrowed, and its event also arrives while this page is closed; without
    // this check a purchase made elsewhere would be put on this player's car.
    if (!Object().IsActive()) return;
    if (kind != RaceItem::Car) return Decorate(kind, item);
    ShowCar();
    stage.Jump();
}

}  // namespace App
