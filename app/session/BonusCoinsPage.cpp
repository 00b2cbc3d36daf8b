/*
 * Builds a full-screen reward page once and replays its entrance each time a bonus is granted.
 * OnCreated lays out the pictures and keeps pointers to the three that move, so it has to run
 * before the other methods. ShowIfEarned shows or hides the page by the answer about the bonus and
 * starts the tweens, while OnFrame turns the rays. ClosePage ends a showing and raises Closed
 * last, when the page is already hidden.
 */
#include "app/session/BonusCoinsPage.h"

#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/shell/SoundManager.h"
#include "engine/audio/Sounds.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"
#include "engine/ui/BackKey.h"

namespace App {

void BonusCoinsPage::OnCreated() {
    Put<Image>(Fill(), Palette::Sun);
    // Few pixels are enough for light: a drawing would be made anew at that size, which takes three frames.
    const auto shine = std::make_shared<PixelPicture>(GetPicture("rewards/rays")->Picture->Pixels());
    Image& light = Put<Image>(At(Anchor::Center, {0, 210}, {2600, 2600}), Sprite(shine));
    light.Tint = Palette::Paper.WithAlpha(0.4f);
    rays = &light.Object();
    burst = &Put<Image>(At(Anchor::Center, {0, 210}, {800, 800}), GetPicture("rewards/burst"));
    token = &Put<Image>(At(Anchor::Center, {0, 210}, {400, 400}), GetPicture("icons/token"));
    TextStyle large = Texts::Title;
    large.Size = 150;
    Label& amount = Put<Label>(At(Anchor::Center, {0, -90}, {600, 220}), "+10", large, Palette::Paper);
    amount.Outline = 12;
    Put<Label>(At(Anchor::Center, {0, -230}, {820, 110}), Key("_BonusCoins_Text"), Texts::Heading)
        .FitBetween(30, Texts::Heading.Size);
    PutButton(*this, At(Anchor::Center, {0, -400}, {460, 140}), Key("_BrushGame_ContinueButton"))
        .Clicked.Add(this, &BonusCoinsPage::ClosePage);
    Object().Add<BackKey>().Pressed.Add(this, &BonusCoinsPage::ClosePage);
}

void BonusCoinsPage::ShowIfEarned() {
    const bool isEarned = MiniGameNuboTokenManagement::Instance()->GrantBonus();
    Object().SetActive(isEarned);
    if (!isEarned) return;
    // Scale and alpha are set back by hand, since an earlier showing leaves them wherever its
    // tweens stood.
    token->Object().Transform.SetScale(0);
    Tween::Scale(token->Object(), 1, 0.7f).SetCurve(Curve::OutBack);
    // The pulse waits 1.5 s, so the entrance of 0.7 s is over before both would change the same
    // scale.
    Tween::PunchScale(token->Object(), {0.12f, 0.12f, 0}, 1.2f, 3).SetDelay(1.5f).SetLoops(Tween::Forever);
    burst->Object().Transform.SetScale(0.2f);
    Tween::Scale(burst->Object(), 1.3f, 1.6f).SetLoops(Tween::Forever);
    burst->Tint.A = 1;
    Tween::Fade(*burst, 0, 1.6f).SetCurve(Curve::InCubic).SetLoops(Tween::Forever);
}

void BonusCoinsPage::OnFrame() {
    rays->Transform.Rotate(-20 * FrameSeconds());
}

void BonusCoinsPage::ClosePage() {
    // The button and the back key both lead here; a second call must neither sound nor raise
    // Closed again.
    if (!Object().IsActive()) return;
    SoundManager::ContinueSound(GetSound("effects/Token"));
    for (const Image* image : {token, burst}) Tweens::Current().KillAllOf(*image);
    Object().SetActive(false);
    Closed.Raise();
}

}  // namespace App
