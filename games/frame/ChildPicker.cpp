/*
 * Lays out a game's children as tiles and writes the chosen ones into the ChildStore. All tiles
 * are made once; Refresh then fills, places or hides them whenever the store changes. A tap goes
 * through Answer to Choose, which for one player raises Chosen straight away, and for two only
 * marks the places until the start button is pressed.
 */
#include "games/frame/ChildPicker.h"

#include <algorithm>

#include "app/shell/AppSystem.h"
#include "app/shell/GlobalSoundManager.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Look.h"
#include "games/frame/ChildFace.h"
#include "games/frame/ChildStore.h"
#include "games/frame/WorldGame.h"

namespace App {

namespace {

constexpr float StartHeight = 190;

ChildStore& Store() {
    return *ChildStore::Instance();
}

}  // namespace

void ChildPicker::OnCreated() {
    Store().Sort();  // who has just played may have moved up
    // TileSize and ColumnCount measure this box, so it has to exist before the first icon is put.
    tiles = &Put<Box>(Fill({.Left = 20, .Bottom = players == 1 ? 20 : StartHeight, .Right = 20, .Top = 10}));
    for (int slot = 0; slot < ChildStore::MaxProfile; ++slot) {
        icons.push_back(&tiles->Put<ProfileIcon>(At(Anchor::Center, {}, TileSize())));
        icons.back()->Answered.Add(this, &ChildPicker::Answer);
    }
    if (WorldGame::Instance()->GetParts().Look.Ground.empty()) {
        const Game& game = AppScenes::Current().GetGame(WorldGame::Instance()->GetGame());
        picture = &tiles->Put<Image>(At(Anchor::Bottom, {}, {}), GetPicture("splash/" + std::string(game.Picture)));
        picture->CatchesTouches = false;
    }
    start = &PutButton(*this, At(Anchor::Bottom, {0, 40}, {460, 140}), Key("_MainMenu_Tab_Play"));
    start->Clicked.Add(this, [this] {
        GlobalSoundManager::PlayButtonSound(true);
        Chosen.Raise();
    });
    if (players == 1) start->Object().SetActive(false);
    // Clears both places, also for a single player, so that no choice from an earlier game
    // remains. This comes before the subscription to Changed, so it can't call Refresh early.
    for (const int player : {1, 2}) Store().SetActiveProfile(player, -1);
    Store().Changed.Add(this, &ChildPicker::Refresh);
    Refresh();
    // Comes after Refresh, which decides what is shown. Each tile grows from 0.8 to full size,
    // 0.04 seconds after the one before: slot 3 starts after 0.12.
    for (std::size_t slot = 0; slot < icons.size(); ++slot) {
        if (!icons[slot]->Object().IsActiveItself()) continue;
        icons[slot]->Object().Transform.SetScale(0.8f);
        Tween::Scale(icons[slot]->Object(), 1, 0.25f).SetDelay(0.04f * static_cast<float>(slot));
    }
}

int ChildPicker::ColumnCount() const {
    return tiles->GetSize().X > tiles->GetSize().Y ? 3 : 2;
}

// Leaves 40 between tiles and stops growing at 440 by 460. With two columns, a box 800 wide gives
// tiles of 360; at 1200 the cell would allow 560, and the limit holds.
Vector2 ChildPicker::TileSize() const {
    const auto columns = static_cast<float>(ColumnCount());
    const Vector2 cell = tiles->GetSize() / Vector2(columns, ChildStore::MaxProfile / columns);
    return {std::min(cell.X - 40, 440.0f), std::min(cell.Y - 40, 460.0f)};
}

// Rows from the top, each in the middle.
Vector2 ChildPicker::PlaceOf(int slot, int shown) const {
    const int columns = ColumnCount();
    const int row = slot / columns;
    // The last row may be shorter: with 5 shown in two columns, row 2 holds one tile, whose x
    // comes out as 0, the middle.
    const int inRow = std::min(columns, shown - row * columns);
    const Vector2 room = tiles->GetSize();
    // The limit on the step keeps tiles together in a wide box instead of spreading them over its
    // full width.
    const Vector2 step{std::min(room.X / static_cast<float>(columns), TileSize().X + 120),
                       room.Y * static_cast<float>(columns) / ChildStore::MaxProfile};
    return {step.X * (static_cast<float>(slot % columns) - static_cast<float>(inRow - 1) / 2),
            room.Y / 2 - step.Y * (static_cast<float>(row) + 0.5f)};
}

void ChildPicker::Refresh() {
    const int count = Store().Count();
    // One more than the children, for the plus, if the store can save another; a full set of tiles
    // has no plus.
    const int shown = std::min(count + (Store().CanSave() ? 1 : 0), ChildStore::MaxProfile);
    for (int slot = 0; slot < ChildStore::MaxProfile; ++slot) {
        ProfileIcon& icon = *icons[static_cast<std::size_t>(slot)];
        icon.Object().SetActive(slot < shown);
        if (slot >= shown) continue;
        icon.GetBox().SetPosition(PlaceOf(slot, shown));
        slot < count ? icon.SetIcon(slot, TileOf(Store().Get(slot))) : icon.SetEmptyProfile(slot);
    }
    MarkPlayers();
    if (picture != nullptr) PlacePicture(shown);
}

// In a small family there is room for it below the tiles.
void ChildPicker::PlacePicture(int shown) {
    const int columns = ColumnCount();
    const int rows = ChildStore::MaxProfile / columns;
    // Used rows are rounded up: 3 tiles in two columns take (3 + 1) / 2 = 2 rows. The picture gets
    // the height of the rest, or is hidden if nothing is left.
    const int free = rows - (shown + columns - 1) / columns;
    const Vector2 room = tiles->GetSize();
    const float side = std::min(room.X, room.Y * static_cast<float>(free) / static_cast<float>(rows));
    picture->Object().SetActive(free > 0);
    picture->GetBox().SetSize({side, side});
}

void ChildPicker::Answer(ProfileIcon::ProfileIntent intent, int slot) {
    GlobalSoundManager::PlayButtonSound(true);
    if (intent == ProfileIcon::ProfileIntent::CREATE) return NewChild.Raise();
    Choose(slot);
}

// A second tap gives a place up; the second player then moves up.
void ChildPicker::Choose(int slot) {
    ChildStore& store = Store();
    const int first = store.GetActiveSlot(1);
    const int second = store.GetActiveSlot(2);
    if (players == 1) {
        store.SetActiveProfile(1, slot);
        // If the store has no active child after this, the tiles are drawn afresh and the game
        // doesn't start.
        return store.GetActiveProfile() ? Chosen.Raise() : Refresh();
    }
    // With slots 2 and 4 chosen, a tap on 2 makes 4 the first player and frees the second place.
    // If there was no second, its -1 empties the first place too. A third child tapped while both
    // places are taken changes nothing.
    if (slot == first) {
        store.SetActiveProfile(1, second);
        store.SetActiveProfile(2, -1);
    } else if (slot == second) {
        store.SetActiveProfile(2, -1);
    } else if (first < 0) {
        store.SetActiveProfile(1, slot);
    } else if (second < 0) {
        store.SetActiveProfile(2, slot);
    }
    MarkPlayers();
}

void ChildPicker::MarkPlayers() {
    const int first = Store().GetActiveSlot(1);
    const int second = Store().GetActiveSlot(2);
    // Stops at the number of children, since the tiles after them are the plus or hidden. An empty
    // place is -1 and matches no slot.
    for (int slot = 0; slot < Store().Count(); ++slot) {
        icons[static_cast<std::size_t>(slot)]->SetPlayer(slot == first ? 1 : slot == second ? 2 : 0);
    }
    start->IsInteractable = first >= 0 && second >= 0;
}

}  // namespace App
