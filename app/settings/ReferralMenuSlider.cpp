/*
 * Slides a sheet between two heights behind a mask. A tap on the handle and the end of a drag both
 * go through SliderActionButton, which sets isOpen and starts the move of half a second. During a
 * drag the sheet follows the finger directly, and isOpen keeps its old value until the finger is
 * lifted.
 */
#include "app/settings/ReferralMenuSlider.h"

#include <algorithm>

#include "app/account/UserAccount.h"
#include "app/settings/ReferaFriendScript.h"
#include "app/shell/BlinkAnimator.h"
#include "app/shell/CorporateColors.h"
#include "app/shell/GlobalSoundManager.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Mask.h"

namespace App {

namespace {

// 500 - 100 = 400: pushed up that far, the sheet shows only its lowest 100 units. Open is 0.
constexpr float ClosedY = ReferralMenuSlider::Height - ReferralMenuSlider::ClosedHeight;

}  // namespace

void ReferralMenuSlider::OnCreated() {
    Object().Add<Mask>();
    sheet =
        &Put<Image>(Along(Anchor::Top, Height), Shapes::Rounded(60), CorporateColors::ZendaRebrandColours::paleGreen);
    sheet->GetBox().SetPosition({0, ClosedY});
    PutNubo(*sheet, At(Anchor::Top, {-220, -40}, {340, 220}), "cheering");
    sheet->Put<Label>(At(Anchor::Top, {170, -60}, {440, 60}), Key("_SettingsPage_ReferralPage_CodeHeader"), Texts::Body)
        .FitBetween(28, 38);
    sheet
        ->Put<Label>(At(Anchor::Top, {170, -130}, {440, 90}), UserAccount::Instance()->GetAccountInfo().coupon.code,
                     Texts::Heading)
        .FitBetween(28, 54);
    PutButton(*sheet, At(Anchor::Bottom, {0, ClosedHeight + 10}, {440, 100}),
              Key("_SettingsPage_ReferralPage_LearnMore"))
        .Clicked.Add(this, [this] {
            GlobalSoundManager::PlayButtonSound(true);
            LearnMore.Raise();
        });

    TouchArea& handle = sheet->Put<TouchArea>(Along(Anchor::Bottom, ClosedHeight));
    handle.Object().Name = "Offer";
    handle
        .Put<Label>(Fill({.Left = 40, .Bottom = 30, .Right = 40}),
                    Key("_ReferralBanner_Header").With("%#REWARD#%", ReferaFriendScript::GetReward()), Texts::Heading)
        .FitBetween(28, 44);
    handle.Put<Image>(At(Anchor::Bottom, {0, 14}, {140, 12}), Shapes::Rounded(6), Palette::Ink.WithAlpha(0.4f));
    handle.Clicked.Add(this, [this] { SliderActionButton(!isOpen); });
    handle.DragBegan.Add(this, [this](const Finger& finger) {
        // A move that is still under way would go on pulling the sheet away from the finger.
        Tweens::Current().KillAllOf(sheet->Object());
        // The difference keeps the sheet from jumping. With the sheet at 400 and the finger at 50
        // it is 350; when the finger comes down to -100, the sheet follows to 250.
        heldAt = sheet->GetBox().GetPosition().Y - HeightOf(finger);
    });
    handle.Dragged.Add(this, &ReferralMenuSlider::DragHandler);
    handle.DragEnded.Add(this, &ReferralMenuSlider::OnEndDrag);
}

float ReferralMenuSlider::HeightOf(const Finger& finger) const {
    return GetBox().FromScreen(finger.Position).Y;
}

void ReferralMenuSlider::DragHandler(const Finger& finger) {
    sheet->GetBox().SetPosition({0, std::clamp(heldAt + HeightOf(finger), 0.0f, ClosedY)});
}

void ReferralMenuSlider::OnEndDrag() {
    // Let go at 199 the sheet opens, at 200 it closes again.
    SliderActionButton(sheet->GetBox().GetPosition().Y < ClosedY / 2);
}

void ReferralMenuSlider::SliderActionButton(bool open) {
    isOpen = open;
    sheet->GetBox().MoveTo({0, open ? 0 : ClosedY}, 0.5f);
}

}  // namespace App
