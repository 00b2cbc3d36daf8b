/*
 * Lets the active child try on outfits and writes the choice to its profile only in Keep. Until
 * then the choice lives in the chooser alone, and each change of it is shown in the preview. Every
 * way out ends with Closed; Cancel asks first if something would be lost.
 */
#include "games/sky/Sky_EditManager.h"

#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/BackKey.h"
#include "games/frame/ChildSync.h"
#include "games/sky/OutfitChooser.h"
#include "games/sky/Sky_GameData.h"
#include "games/sky/VehiclePicture.h"

namespace App {

void Sky_EditManager::OnCreated() {
    // There must be an active child when the page is made, for it is used without a check.
    const Sky_BrusherProfile& child = *Sky_GameData::GetActiveProfile();
    Put<Image>(Fill(), Palette::Sky);
    preview = &Put<VehiclePicture>(Along(Anchor::Top, 560, 130));
    chooser = &Put<OutfitChooser>(Fill({.Left = 24, .Bottom = 40, .Right = 24, .Top = 740}), child.GetOutfit(),
                                  child.GetTotalReward());
    chooser->Changed.Add(this, &Sky_EditManager::ShowOutfit);
    Put<Label>(At(Anchor::Top, {0, -30}, {560, 110}), child.GetDisplayName(), Texts::Title).FitBetween(36, 72);

    Button& cancel =
        PutIconButton(GetBox(), At(Anchor::TopLeft, {30, -30}, {110, 110}), GetPicture("icons/cross"), Palette::Paper);
    cancel.Object().Name = "Cancel";
    cancel.Clicked.Add(this, &Sky_EditManager::Cancel);
    Button& keep = PutIconButton(GetBox(), At(Anchor::TopRight, {-30, -30}, {110, 110}), GetPicture("icons/check"),
                                 Palette::Paper);
    keep.Object().Name = "Done";
    keep.Clicked.Add(this, &Sky_EditManager::Keep);
    Object().Add<BackKey>().Pressed.Add(this, &Sky_EditManager::Keep);
    // Shows the outfit the child came with; preview and chooser both have to exist by now.
    ShowOutfit();
}

void Sky_EditManager::ShowOutfit() {
    preview->Show(chooser->GetOutfit(), false);
}

void Sky_EditManager::Keep() {
    GlobalSoundManager::PlayButtonSound(true);
    Sky_BrusherProfile& child = *Sky_GameData::GetActiveProfile();
    // An unchanged outfit closes the page without saving or sending anything.
    if (child.GetOutfit() != chooser->GetOutfit()) {
        child.Wear(chooser->GetOutfit());
        // Comes after Wear, so that the new outfit is what gets saved, and then sent.
        Sky_GameData::Instance()->SAVE();
        ChildSync::Instance()->SendScore();
    }
    Closed.Raise();
}

void Sky_EditManager::Cancel() {
    GlobalSoundManager::PlayButtonSound(false);
    // Nothing was changed, or it was changed back, so there is nothing to ask about.
    if (Sky_GameData::GetActiveProfile()->GetOutfit() == chooser->GetOutfit()) return Closed.Raise();
    GlobalUIController::ShowConfirmationMessage(Key("_Sky_DiscardChanges"), Receiver(this, &Sky_EditManager::Discard));
}

void Sky_EditManager::Discard(PopupAnswer answer) {
    // With any other answer the page stays open and the choice is kept. Nothing has to be undone
    // on leaving, as the profile wasn't touched.
    if (answer == PopupAnswer::Confirm) Closed.Raise();
}

}  // namespace App
