/*
 * Lets the player browse, preview, buy and swap the things in the pet's rooms, its clothes and its
 * form. A tab picks the section, whose edit buttons open a sliding panel; the panel steps through
 * the things of one type and shows each in place without saving it. Confirming swaps at once for
 * what is owned, and otherwise asks, pays and then swaps. ChangeSection is the common way back:
 * called with the current section, it closes the panel, undoes the preview and rebuilds the edit
 * buttons. The current type, list and index must always fit together, because Presented reads all
 * three.
 */
#include "games/pet/Derizoduve_MarketSliderManager.h"

#include <algorithm>
#include <string>

#include "app/shell/Counted.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/SoundManager.h"
#include "app/shell/ToolTipSystem.h"
#include "engine/audio/Sounds.h"
#include "engine/core/EnumName.h"
#include "engine/core/Loop.h"
#include "engine/motion/Tween.h"
#include "games/pet/Derizoduve_AccessoriesScript.h"
#include "games/pet/Derizoduve_NuboAnimations.h"
#include "games/pet/Derizoduve_PlayerData.h"
#include "games/pet/PetGrowth.h"
#include "games/pet/PetHud.h"
#include "games/pet/PetTips.h"

namespace App {

namespace {

constexpr float SliderHeight = 360;
constexpr float TravelTime = 0.5f;
constexpr int FormCount = 3;

Derizoduve_PlayerData& Player() {
    return *Derizoduve_PlayerData::Instance();
}

}  // namespace

Wording NameOf(const Derizoduve_itemDetails& item) {
    // The item's name is part of the text key, so a renamed item needs its text renamed too.
    return Key("_Derizoduve_Item_" + item.name);
}

void Derizoduve_MarketSliderManager::OnCreated() {
    // A box of their own lets the edit buttons be cleared together and slide up together with the
    // room.
    editButtons = &Put<Box>(Fill());
    PutWayBack(*this, "Leave market", [this] { Left.Raise(section); });
    PutCoinPill(*this, At(Anchor::TopLeft, {154, -32}, {230, 84}), coins);
    PutTabs();
    PutSlider();
    Player().Changed.Add(this, &Derizoduve_MarketSliderManager::Refresh);
}

void Derizoduve_MarketSliderManager::PutTabs() {
    constexpr std::array icons{"icons/home", "pet/things/need-hygiene", "pet/things/need-belly", "pet/things/sign-hat"};
    constexpr std::array names{"Living room things", "Bathroom things", "Kitchen things", "Wardrobe"};
    for (std::size_t i = 0; i < tabs.size(); ++i) {
        // Counts from the right edge: of four tabs the last is at -30 and the first at -30 - 3 *
        // 116 = -378.
        const float x = -30 - 116 * static_cast<float>(tabs.size() - 1 - i);
        tabLights[i] = &Put<Image>(At(Anchor::TopRight, {x + 8, -14}, {120, 120}), Shapes::Circle(), Palette::Sun);
        tabLights[i]->CatchesTouches = false;
        tabs[i] = &PutIconButton(*this, At(Anchor::TopRight, {x, -22}, {104, 104}), GetPicture(icons[i]));
        tabs[i]->Object().Name = names[i];
        // The index is used as the page, so tabs, icons, names, rooms and the values of PetPage
        // must keep the same order.
        tabs[i]->Clicked.Add(this, [this, page = static_cast<PetPage>(i)] {
            GlobalSoundManager::PlayButtonSound(true);
            ChangeSection(page);
        });
    }
}

void Derizoduve_MarketSliderManager::PutSlider() {
    // Starts 420 below its open reach, out of sight; OnDisabled and the closing slide bring it
    // back to the same place.
    slider = &PutPanel(*this, At(Anchor::Bottom, {0, -SliderHeight - 60}, {840, SliderHeight}));
    itemName = &slider->Put<Label>(Along(Anchor::Top, 90, 26), Wording(), Texts::Heading);
    itemName->FitBetween(28, 50);
    for (const int way : {-1, 1}) {
        const Vector2 edge = way < 0 ? Anchor::Left : Anchor::Right;
        Button& arrow = PutIconButton(*slider, At(edge, {-26.0f * static_cast<float>(way), -40}, {130, 130}),
                                      GetPicture(way < 0 ? "icons/back" : "icons/forward"), Palette::Sun);
        arrow.Object().Name = way < 0 ? "Previous thing" : "Next thing";
        arrow.Clicked.Add(this, [this, way] {
            GlobalSoundManager::PlayButtonSound(true);
            NavigateItems(way);
        });
        arrows[way < 0 ? 0 : 1] = &arrow;
    }
    // The label and the button share this place, and SetButtonBuySwap shows just one of them.
    const Place middle = At(Anchor::Bottom, {0, 64}, {430, 130});
    selectedItemLabel = &slider->Put<Label>(middle, Key("_Derizoduve_Selected"), Texts::Heading);
    selectedItemLabel->FitBetween(28, 48);
    sliderConfirmButton = &PutButton(*slider, middle, Wording());
    sliderConfirmButton->Object().Name = "Take thing";
    sliderConfirmButton->Clicked.Add(this, &Derizoduve_MarketSliderManager::ConfirmPressed);
    buyButtonIcon = &sliderConfirmButton->Put<Image>(At(Anchor::Left, {50, 4}, {84, 84}), GetPicture("icons/token"));
    chainlock = &sliderConfirmButton->Put<Image>(At(Anchor::Right, {-40, 4}, {80, 80}), GetPicture("icons/lock"));
    for (Image* icon : {buyButtonIcon, chainlock}) icon->CatchesTouches = false;
    slider->Object().SetActive(false);
}

void Derizoduve_MarketSliderManager::OnEnabled() {
    const bool isHatched = Player().GetPhase() > PetGrowth::Egg;
    // The first tab stays open to an egg; the others wait until the pet has hatched.
    for (std::size_t i = 1; i < tabs.size(); ++i) tabs[i]->IsInteractable = isHatched;
    coins->SetText(std::to_string(Player().GetOwnedCoins()));
}

void Derizoduve_MarketSliderManager::OnDisabled() {
    // Stops a load that is still running, which would otherwise go on to fill and open the panel.
    // The rest sets by hand what the closing slide would have reached, as its tweens are killed
    // here.
    opening.Clear();
    pictures = {};
    sliderOpen = false;
    slider->GetBox().SetPosition({0, -SliderHeight - 60});
    slider->Object().SetActive(false);
    Tweens::Current().KillAllOf(*slider);
    // The rooms are not owned by this widget, so one that was pushed up has to be put back before
    // it is left.
    for (const PetRoom* room : rooms) room->GetBox().SetPosition({});
    editButtons->SetPosition({});
}

void Derizoduve_MarketSliderManager::Refresh() {
    coins->SetText(std::to_string(Player().GetOwnedCoins()));
    // Before the first browsing the list is empty, and Presented would have nothing to point at.
    if (sliderOpen) SetButtonBuySwap();
}

void Derizoduve_MarketSliderManager::ChangeSection(PetPage next) {
    opening.Clear();
    // Has to come before the section changes, since LerpObject moves the room that section names.
    if (sliderOpen) LerpObject(false);
    if (next != section) {
        rooms[static_cast<std::size_t>(section)]->GetBox().SetPosition({});
        editButtons->SetPosition({});
    }
    section = next;
    for (std::size_t i = 0; i < rooms.size(); ++i) {
        const bool isShown = i == static_cast<std::size_t>(section);
        rooms[i]->Object().SetActive(isShown);
        tabLights[i]->Object().SetActive(isShown);
    }
    // Works on the new section, so it follows the assignment above. The buttons come last and are
    // made anew, which also brings back the one IsClicked had hidden.
    QuitSelectionSwitch();
    PutEditButtons();
}

void Derizoduve_MarketSliderManager::PutEditButtons() {
    Clear(*editButtons);
    // The map points at the buttons just cleared, so the two are emptied together.
    itemEditButtons.clear();
    if (section == PetPage::Wardrobe) {
        PutEditButton(At(Anchor::Left, {50, 420}, {170, 170}), itemType::clothing_hat, "pet/things/sign-hat");
        PutEditButton(At(Anchor::Left, {50, 180}, {170, 170}), itemType::clothing_accessory,
                      "pet/things/sign-accessory");
        PutEditButton(At(Anchor::Right, {-50, 420}, {170, 170}), itemType::clothing_vest, "pet/things/sign-clothes");
        PutEditButton(At(Anchor::Right, {-50, 180}, {170, 170}), itemType::evolution, "pet/things/phase-3");
        const bool isGrown = Player().GetHighestPhase() >= PetGrowth::Grown;
        if (isGrown) return;
        // The lock follows the same condition by which IsClicked shows a tip instead of opening
        // the forms.
        Box& forms = itemEditButtons.at(itemType::evolution).Source->GetBox();
        forms.Put<Image>(At(Anchor::BottomRight, {6, -6}, {70, 70}), GetPicture("icons/lock")).CatchesTouches = false;
        return;
    }
    const PetRoom& room = *rooms[static_cast<std::size_t>(section)];
    for (const itemType type : room.GetAreas()) {
        // With fewer than two things of a type there is nothing to change to, so it gets no
        // button.
        if (Player().itemLibrary.Of(type).size() < 2) continue;
        // The ending of the enum name decides where the button goes: a wall's at the top right, a
        // floor's at the bottom left, and others, such as main_rug, over the middle of their area.
        // Renaming a value can therefore move its button, and also changes the picture group that
        // is loaded for it.
        const std::string name = EnumName(type);
        if (name.ends_with("_wall")) {
            // Low enough to stay in sight when the room goes up.
            PutEditButton(At(Anchor::TopRight, {-40, -860}, {120, 120}), type, "icons/pen");
        } else if (name.ends_with("_floor")) {
            PutEditButton(At(Anchor::BottomLeft, {40, 40}, {120, 120}), type, "icons/pen");
        } else {
            // Measured within editButtons, which slides by the same amount as the room, so the
            // result also holds while both are on their way down.
            const Vector2 middle = room.GetArea(type).AreaIn(*editButtons).Center();
            PutEditButton(Place{Anchor::Center, Anchor::Center, Anchor::Center, middle, {120, 120}}, type, "icons/pen");
        }
    }
}

void Derizoduve_MarketSliderManager::PutEditButton(const Place& at, itemType type, const char* icon) {
    Button& button = PutIconButton(*editButtons, at, GetPicture(icon), Palette::Paper);
    button.Object().Name = EnumName(type);
    // The ring reaches 10 beyond the button on each side and its radius grows with it: a button of
    // 120 gets 70, half of the ring's 140, and so a full circle.
    Image& light = button.Put<Image>(Fill(-10), Shapes::Frame(at.Size.X / 2 + 10, 12), Palette::Sun);
    light.CatchesTouches = false;
    light.Object().SetActive(false);
    button.Clicked.Add(this, [this, type] { IsClicked(type); });
    itemEditButtons[type] = {&button, &light};
}

itemType Derizoduve_MarketSliderManager::ForAge(itemType type) {
    // Only the panel gets the baby's type. The edit buttons stay filed under the general ones, so
    // IsClicked compares those when it sets the lights.
    if (Player().GetPhase() != PetGrowth::Baby) return type;
    if (type == itemType::clothing_accessory) return itemType::clothing_babypacifier;
    if (type == itemType::clothing_hat) return itemType::clothing_babyhat;
    if (type == itemType::clothing_vest) return itemType::clothing_babyclothes;
    return type;
}

void Derizoduve_MarketSliderManager::IsClicked(itemType type) {
    GlobalSoundManager::PlayButtonSound(true);
    if (type == itemType::evolution && Player().GetHighestPhase() < PetGrowth::Grown) return ShowFantasySwitchTooltip();
    for (const auto& [other, button] : itemEditButtons) {
        // In a room the pressed button is hidden along with its light, so the light is seen only
        // in the wardrobe, where the buttons stay.
        button.Light->Object().SetActive(other == type);
        // Nothing hides what is being looked at.
        button.Source->Object().SetActive(other != type || section == PetPage::Wardrobe);
    }
    // Ends the load of an earlier press, so that a slow one cannot replace what was asked for
    // last.
    opening.Clear();
    opening.Start(AssignObjectsinSlider(ForAge(type)));
}

// The pictures of an area are read when somebody browses it.
Task<> Derizoduve_MarketSliderManager::AssignObjectsinSlider(itemType type) {
    // Takes back the preview of the type browsed before, which would otherwise stay in the room
    // next to the new one.
    QuitSelectionSwitch();
    if (type != itemType::evolution) pictures = co_await LoadPictures("pet-items/" + EnumName(type));
    // Set only after the wait: until then the panel may still show the old list, and a new type
    // with old contents would mislead Presented and IsForm.
    currentSliderType = type;
    sliderContents.clear();
    for (const Derizoduve_itemDetails& item : Player().itemLibrary.Of(type)) {
        // Rewards are not for sale, so they appear only once they are owned.
        if (!item.isReward || Player().Owns(item)) sliderContents.push_back(&item);
    }
    const auto shown = std::ranges::find(sliderContents, Player().GetShown(type));
    // Starts at what is in use: phase 2 is index 1 among the forms, and a thing is looked up in
    // the list. If none is in use, the first is shown.
    presentedItem = IsForm()                        ? Player().GetPhase() - 1
                    : shown != sliderContents.end() ? static_cast<int>(shown - sliderContents.begin())
                                                    : 0;
    for (Button* arrow : arrows) arrow->Object().SetActive(IsForm() || sliderContents.size() > 1);
    DisplayItem();
    if (!sliderOpen) LerpObject(true);
}

void Derizoduve_MarketSliderManager::LerpObject(bool open) {
    sliderOpen = open;
    // The slides of the panel, the room and the buttons all belong to the slider, so this stops
    // them together and a half-finished closing does not fight a new opening.
    Tweens::Current().KillAllOf(*slider);
    Box& box = slider->GetBox();
    if (open) slider->Object().SetActive(true);
    Tween& way = Tween::Value(
        *slider, [&box] { return box.GetPosition(); }, [&box](Vector2 place) { box.SetPosition(place); },
        {0, open ? 40 : -SliderHeight - 60}, TravelTime);
    // Hidden only when the slide is over, so the panel is seen going down.
    if (!open) way.Done.Add(slider, [this] { slider->Object().SetActive(false); });
    // The room goes up with it, so that what lies on the floor stays in sight.
    for (Box* part : {&rooms[static_cast<std::size_t>(section)]->GetBox(), editButtons}) {
        Tween::Value(
            *slider, [part] { return part->GetPosition(); }, [part](Vector2 place) { part->SetPosition(place); },
            {0, open && section != PetPage::Wardrobe ? SliderHeight : 0}, TravelTime);
    }
}

void Derizoduve_MarketSliderManager::NavigateItems(int moveBy) {
    const int count = IsForm() ? FormCount : static_cast<int>(sliderContents.size());
    // Adding count keeps the sum from going negative: with 5 things, a step back from 0 gives (0 -
    // 1 + 5) % 5 = 4, and a step on from 4 gives 10 % 5 = 0.
    presentedItem = (presentedItem + moveBy + count) % count;
    DisplayItem();
}

const Derizoduve_itemDetails* Derizoduve_MarketSliderManager::Presented() const {
    // Null for a form, which is no item; callers must ask IsForm before they use the result.
    return IsForm() ? nullptr : sliderContents[static_cast<std::size_t>(presentedItem)];
}

void Derizoduve_MarketSliderManager::DisplayItem() {
    if (IsForm()) {
        itemName->SetText(Key("_Derizoduve_Form_" + std::to_string(presentedItem + 1)));
        ShowForm(presentedItem + 1);
    } else {
        itemName->SetText(NameOf(*Presented()));
        if (IsClothing(currentSliderType)) {
            // Clothes are browsed only in the wardrobe, where QuitSelectionSwitch has already put
            // up a figure.
            figure->DisplayObj(*Presented());
        } else {
            rooms[static_cast<std::size_t>(section)]->Display(currentSliderType, Presented());
        }
    }
    SetButtonBuySwap();
}

void Derizoduve_MarketSliderManager::ShowForm(int phase) {
    // A figure of the right form is kept and only dressed again, which takes off clothes that were
    // just being tried on.
    if (figure && figure->GetPhase() == phase) return figure->ChangeClothesOnNubo();
    if (figure) figure->Object().Destroy();
    Box& place = rooms.back()->GetMiddle().Put<Box>(At(Anchor::Center, {0, 40}, {676, 715}));
    figure = place.Object().Add<Derizoduve_AccessoriesScript>(phase);
    place.Object().Add<Derizoduve_NuboAnimations>(Derizoduve_NuboAnimations::Place::Room);
    // Only the pet's present form wears its clothes; a newly made figure of another form is left
    // as it was built.
    if (phase == Player().GetPhase()) figure->ChangeClothesOnNubo();
}

void Derizoduve_MarketSliderManager::QuitSelectionSwitch() {
    rooms[static_cast<std::size_t>(section)]->DisplayAll();
    if (section == PetPage::Wardrobe) ShowForm(Player().GetPhase());
}

void Derizoduve_MarketSliderManager::SetButtonBuySwap() {
    const Derizoduve_itemDetails* item = Presented();
    const bool isInUse = IsForm() ? presentedItem + 1 == Player().GetPhase() : Player().IsShown(*item);
    // A form counts as owned, and this also guards the null item: the price below is read only for
    // things that are not owned. With 30 coins and a price of 50, the button shows 50, the token
    // and the lock; an owned thing shows neither icon.
    const bool isOwned = IsForm() || Player().Owns(*item);
    selectedItemLabel->Object().SetActive(isInUse);
    sliderConfirmButton->Object().SetActive(!isInUse);
    sliderConfirmButton->Caption->SetText(isOwned ? Key("_Derizoduve_Switch") : Wording(std::to_string(item->price)));
    buyButtonIcon->Object().SetActive(!isOwned);
    chainlock->Object().SetActive(!isOwned && Player().GetOwnedCoins() < item->price);
}

void Derizoduve_MarketSliderManager::ConfirmPressed() {
    GlobalSoundManager::PlayButtonSound(true);
    if (IsForm()) {
        return Player().ChangeForm(presentedItem + 1,
                                   Receiver(this, &Derizoduve_MarketSliderManager::SelectedItemUpdate));
    }
    const Derizoduve_itemDetails& item = *Presented();
    if (Player().Owns(item)) return SwapwithOwnedItem();
    GlobalUIController::ShowPopup(
        {.Text = Key("_Derizoduve_ConfirmationPurchase").With("%#PRICE#%", Counted(item.price, "_TOKENS")),
         .ConfirmLabel = Key("_Derizoduve_Yes"),
         .CancelLabel = Key("_Derizoduve_No_Thanks")},
        Receiver(this, &Derizoduve_MarketSliderManager::PurchaseConfirmationResponse));
}

void Derizoduve_MarketSliderManager::PurchaseConfirmationResponse(PopupAnswer answer) {
    // The answer comes later, when the panel may have closed or gone over to the forms; then there
    // is no item left to buy.
    if (!sliderOpen || IsForm()) return;
    // Refusing also ends the preview, as the section is set up again with what is really in use.
    if (answer != PopupAnswer::Confirm) return ChangeSection(section);
    StartRoutine(BuyItem(*Presented()));
}

// Another phone may have been first.
Task<> Derizoduve_MarketSliderManager::BuyItem(const Derizoduve_itemDetails& item) {
    // Ownership is checked after the wait, because it may have changed in the meantime. The item
    // belongs to the library and not to the panel's list, so refilling that list does not harm the
    // reference.
    if (!co_await Player().CanPay(item.price) || Player().Owns(item)) co_return;
    Player().Buy(item, Receiver(this, &Derizoduve_MarketSliderManager::BuyNewItemResponse));
}

void Derizoduve_MarketSliderManager::BuyNewItemResponse(bool hasHappened) {
    if (!hasHappened) return;
    if (!IsClothing(currentSliderType)) SoundManager::ContinueSound(GetSound("pet/pop"));  // clothes have their own
    // A bought thing is put to use at once, by the same path as one owned before.
    SwapwithOwnedItem();
}

void Derizoduve_MarketSliderManager::SwapwithOwnedItem() {
    if (IsClothing(currentSliderType)) {
        SoundManager::ContinueSound(GetSound(Loop::Current().GetRandom().Chance(0.5f) ? "pet/pop" : "pet/towel"));
    }
    Player().Show(*Presented(), Receiver(this, &Derizoduve_MarketSliderManager::SelectedItemUpdate));
}

void Derizoduve_MarketSliderManager::SelectedItemUpdate(bool hasHappened) {
    // On success the panel closes and the room is drawn from the saved state; on failure it stays
    // open with the preview, and the player can try again.
    if (hasHappened) ChangeSection(section);
}

void Derizoduve_MarketSliderManager::ShowFantasySwitchTooltip() {
    ToolTipSystem::ShowTooltip({{.Text = Key("_Derizoduve_Evolution_EditButton"),
                                 .Target = itemEditButtons.at(itemType::evolution).Source->GetBox(),
                                 .Shape = ToolTipSystem::maskShape::SQUARE,
                                 .ShowPointer = true}});
    NoteTip(24);
}

void Derizoduve_MarketSliderManager::ShowEditPageTutorialSequence() {
    // The rug has a button only while the living room is shown and there are at least two rugs;
    // otherwise the tips have nothing to point at and are left out.
    const auto first = itemEditButtons.find(itemType::main_rug);
    if (first == itemEditButtons.end()) return;
    ShowTips({{21, first->second.Source->GetBox()}, {22, tabs[1]->GetBox()}});
}

}  // namespace App
