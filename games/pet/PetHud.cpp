/*
 * Lays the bars and buttons over the pet's rooms. OnCreated builds them once and keeps pointers to
 * the parts that change; touches leave as events, and what follows from them is up to the
 * listeners. The Show methods write new values into those parts: coins and growth are fetched from
 * Derizoduve_PlayerData, needs and the gift are handed in. They use the pointers without a check,
 * so OnCreated must have run before them. PutWayBack and PutCoinPill stand apart from the class,
 * and the food store builds its page with them too.
 */
#include "games/pet/PetHud.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "app/shell/GlobalSoundManager.h"
#include "engine/core/Loop.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/BackKey.h"
#include "engine/ui/Group.h"
#include "games/pet/Derizoduve_PlayerData.h"
#include "games/pet/PetGrowth.h"

namespace App {

void PutWayBack(const Widget& page, const char* name, const std::function<void()>& leave) {
    // Holds its own copy of leave, since the parameter is only a reference and the handlers run
    // long after this call. Button and back key share it, so both make the sound before they
    // leave.
    const auto goBack = [leave] {
        GlobalSoundManager::PlayButtonSound(false);
        leave();
    };
    Button& back = PutIconButton(page, At(Anchor::TopLeft, {30, -24}, {100, 100}), GetPicture("icons/back"));
    back.Object().Name = name;
    back.Clicked.Add(&page, goBack);
    page.Object().Add<BackKey>().Pressed.Add(&page, goBack);
}

Image& PutCoinPill(Ground ground, const Place& at, Label*& count) {
    Image& pill = ground.Put<Image>(at, Shapes::Rounded(42), Palette::Paper);
    pill.Put<Image>(At(Anchor::Left, {10, 0}, {66, 66}), GetPicture("icons/token")).CatchesTouches = false;
    // The caller's pointer is set to this label, which starts without text. The number appears
    // once the caller sets it.
    count = &pill.Put<Label>(Fill({.Left = 80, .Right = 16}), Wording(), Texts::Heading);
    count->FitBetween(28, 48);
    return pill;
}

void PetHud::OnCreated() {
    PutWayBack(*this, "Quit", [this] { QuitWanted.Raise(); });
    coinPill = &PutCoinPill(*this, At(Anchor::TopLeft, {154, -32}, {230, 84}), coins);
    coinPill->Object().Name = "Tokens";
    // The pill is only an image; the Button added to its object is what makes it answer to a
    // touch.
    coinPill->Object().Add<Button>().Clicked.Add(this, [this] { CoinsTouched.Raise(); });
    edit = &PutIconButton(*this, At(Anchor::TopRight, {-30, -24}, {112, 112}), GetPicture("icons/cart"), Palette::Sun);
    edit->Object().Name = "Market";
    edit->Clicked.Add(this, [this] { EditWanted.Raise(); });
    PutNeeds();
    PutGauge();
    PutTabs();

    gift = &PutIconButton(*this, At(Anchor::BottomRight, {-26, 250}, {170, 170}), GetPicture("rewards/present-0"),
                          Palette::Paper);
    gift->Object().Name = "Gift";
    gift->Clicked.Add(this, [this] { GiftWanted.Raise(); });
    Image& plate = gift->Put<Image>(At(Anchor::BottomRight, {14, -36}, {250, 56}), Shapes::Rounded(28), Palette::Sun);
    plate.CatchesTouches = false;
    giftText = &plate.Put<Label>(Fill({.Left = 10, .Right = 10}), Wording(), Texts::Centered);
    giftText->FitBetween(28, 32);
}

void PetHud::PutNeeds() {
    constexpr std::array pictures{"pet/things/need-belly", "pet/things/need-happiness", "pet/things/need-hygiene"};
    constexpr std::array colours{Palette::Leaf, Palette::Berry, Color::Rgb(0x5bc6ee)};
    Box& row = Put<Box>(Along(Anchor::Top, 72, 20));
    row.SetPosition({0, -150});
    for (std::size_t i = 0; i < needs.size(); ++i) {
        // Each need gets a third of the width, so the second begins at one third. The lists of
        // pictures and colours have to match needs in length and order.
        const float share = 1 / static_cast<float>(needs.size());
        Box& part = row.Put<Box>(Part({{share * static_cast<float>(i), 0}, {share, 1}}, {.Left = 26, .Right = 16}));
        needs[i] = &PutProgressBar(part, Fill({.Left = 44, .Bottom = 16, .Top = 16}), colours[i]);
        part.Put<Image>(At(Anchor::Left, {-8, 0}, {76, 76}), GetPicture(pictures[i])).CatchesTouches = false;
    }
}

void PetHud::PutGauge() {
    gauge = &Put<Image>(At(Anchor::Top, {0, -240}, {620, 96}), Shapes::Rounded(48), Palette::Paper.WithAlpha(0.85f));
    gauge->Object().Name = "Growth";
    gauge->Object().Add<Button>().Clicked.Add(this, [this] { GaugeTouched.Raise(); });
    growth = &PutProgressBar(*gauge, Fill({.Left = 106, .Bottom = 24, .Right = 106, .Top = 24}), Palette::Sun);
    // The bar only shows a value. Without this it would take the touches that are meant for the
    // gauge's button below it.
    growth->Object().Add<Group>().CatchesTouches = false;
    brushings = &gauge->Put<Label>(Fill({.Left = 110, .Right = 110}), Wording(), Texts::Heading);
    brushings->FitBetween(28, 40);
    phases[0] = &gauge->Put<Image>(At(Anchor::Left, {-8, 0}, {112, 112}));
    phases[1] = &gauge->Put<Image>(At(Anchor::Right, {8, 0}, {112, 112}));
    for (Image* phase : phases) phase->CatchesTouches = false;
}

void PetHud::PutTabs() {
    constexpr std::array pictures{"icons/home", "pet/things/need-hygiene", "pet/things/need-belly"};
    constexpr std::array names{"Living room", "Bathroom", "Kitchen"};
    Image& bar = Put<Image>(At(Anchor::Bottom, {0, 24}, {700, 176}), Shapes::Rounded(88), Palette::Paper);
    for (std::size_t i = 0; i < tabs.size(); ++i) {
        const float x = 220 * (static_cast<float>(i) - 1);
        // Put before the button and 24 wider, so the chosen tab shows a ring of 12 around it.
        chosen[i] = &bar.Put<Image>(At(Anchor::Center, {x, 0}, {164, 164}), Shapes::Circle(), Palette::Sun);
        chosen[i]->CatchesTouches = false;
        tabs[i] = &PutIconButton(bar, At(Anchor::Center, {x, 0}, {140, 140}), GetPicture(pictures[i]), Palette::Mist);
        tabs[i]->Object().Name = names[i];
        // The index becomes the room, so pictures and names must follow the order of PetPage, on
        // which ShowRoom and GetTab rely as well. The room is captured by value, as i goes on
        // changing.
        tabs[i]->Clicked.Add(this, [this, room = static_cast<PetPage>(i)] { RoomWanted.Raise(room); });
    }
}

void PetHud::ShowRoom(PetPage room) {
    for (std::size_t i = 0; i < tabs.size(); ++i) {
        chosen[i]->Object().SetActive(i == static_cast<std::size_t>(room));
    }
    gift->Object().SetActive(room == PetPage::LivingRoom);
}

void PetHud::ShowNeeds(const Derizoduve_NuboHungerScript& pet) {
    needs[0]->SetValue(pet.FeedingCompletion());
    needs[1]->SetValue(pet.GetHappinessAmount());
    // Only hygiene is divided by its full amount here; the other two go to their bars as they
    // come.
    needs[2]->SetValue(pet.GetHygieneAmount() / Derizoduve_NuboHungerScript::FullHygiene);
}

void PetHud::ShowCoins() {
    coins->SetText(std::to_string(Derizoduve_PlayerData::Instance()->GetOwnedCoins()));
}

void PetHud::ShowGrowth() {
    const Derizoduve_PlayerData& player = *Derizoduve_PlayerData::Instance();
    const int highest = player.GetHighestPhase();
    gauge->Object().SetActive(highest < PetGrowth::Grown);
    // A grown pet has no next form, so there is no goal to count towards and no picture for
    // highest + 1. The hidden gauge keeps its old values.
    if (highest >= PetGrowth::Grown) return;
    const int done = player.GetValidBrushings();
    const int needed = player.GetBrushingsNeeded();
    // With 7 of 20 brushings the bar stands at 0.35 and the text says 7/20.
    growth->SetValue(static_cast<float>(done) / static_cast<float>(needed));
    brushings->SetText(fmt::format("{}/{}", done, needed));
    phases[0]->Sprite = GetPicture(fmt::format("pet/things/phase-{}", highest));
    phases[1]->Sprite = GetPicture(fmt::format("pet/things/phase-{}", highest + 1));
}

void PetHud::EnableRooms(bool isHatched) {
    // The living room is left out, so its tab works for an egg too.
    for (const PetPage room : {PetPage::Bathroom, PetPage::Kitchen}) {
        tabs[static_cast<std::size_t>(room)]->IsInteractable = isHatched;
    }
}

void PetHud::ShowGift(const std::string& text, bool isReady) {
    isGiftReady = isReady;
    // The label is only touched when the text differs, so this can be called often with the same
    // one.
    if (giftText->GetText() != text) giftText->SetText(text);
}

// What waits to be opened swells every two seconds.
void PetHud::OnFrame() {
    const float swell = std::sin(3 * Seconds(Loop::Current().GameTime()));
    // Whatever is below 0.8 is cut off, so the gift keeps its size for about four fifths of the
    // time and then swells to 1 / 0.8, which is 1.25 times as large. Once it is no longer ready,
    // the scale goes back to 1 in the next frame.
    gift->Object().Transform.SetScale(isGiftReady ? std::max(0.8f, swell) / 0.8f : 1);
}

}  // namespace App
