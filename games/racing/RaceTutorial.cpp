/*
 * Shows the pages of the tutorial in one popup, whose picture and text are exchanged as the child
 * turns them. Both buttons and the first showing go through Turn, which alone changes the current
 * page. Going on from the last page notes in the profile that the tutorial was seen, and raises
 * Finished.
 */
#include "games/racing/RaceTutorial.h"

#include <fmt/format.h>

#include "app/profiles/GameData.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/PopupPanel.h"
#include "engine/graphics/Pictures.h"

namespace App {

namespace {

constexpr int PageCount = 5;

}  // namespace

void RaceTutorial::OnCreated() {
    const PopupPanel popup = PutPopupPanel(*this, {1100, 900});
    picture = &popup.Panel.Put<Image>(At(Anchor::Top, {0, -50}, {700, 460}), Sprite());
    text = &popup.Panel.Put<Label>(At(Anchor::Bottom, {0, 190}, {960, 170}), Wording(), Texts::Centered);
    text->FitBetween(30, 44);
    PutIconButton(popup.Panel, At(Anchor::BottomLeft, {50, 50}, {120, 120}), GetPicture("icons/back"))
        .Clicked.Add(this, [this] { Turn(-1); });
    PutIconButton(popup.Panel, At(Anchor::BottomRight, {-50, 50}, {120, 120}), GetPicture("icons/forward"),
                  Palette::Leaf)
        .Clicked.Add(this, [this] { Turn(1); });
    Turn(0);
}

// Back from the first page comes the last.
void RaceTutorial::Turn(int by) {
    // OnCreated calls with 0 to fill the first page, which should make no sound.
    if (by != 0) GlobalSoundManager::PlayButtonSound(true);
    current += by;
    if (current == PageCount) {
        if (BrusherProfile* child = GameData::Instance()->GetActiveProfile()) {
            child->SetTutorialSeen(AppState::Game9);
            GameData::Instance()->SAVE();
        }
        return Finished.Raise();
    }
    // Back from page 0 gives -1, and (-1 + 5) % 5 is 4. Without the addition the remainder would
    // stay -1.
    current = (current + PageCount) % PageCount;
    // Pages count from 0, their pictures and texts from 1.
    picture->Sprite = GetPicture(fmt::format("tutorials/race-{}", current + 1));
    text->SetText(Key(fmt::format("_VevozUdov_Tutorial_{}", current + 1)));
}

}  // namespace App
