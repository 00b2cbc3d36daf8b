#include "app/session/BonusCoinsPage.h"

#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/shell/SoundManager.h"
#include "engine/audio/Sounds.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"

namespace App {

void BonusCoinsPage::OnCreated() {
    Put<Image>(Fill(), Palette::Ink.WithAlpha(0.85f));
    Image& light = Put<Image>(At(Anchor::Center, {0, 210}, {2600, 2600}), GetPicture("rewards/rays"));
    light.Tint = Palette::Sun.WithAlpha(0.35f);
    rays = &light.Object();
    token = &Put<Image>(At(Anchor::Center, {0, 210}, {400, 400}), GetPicture("icons/token"));
    TextStyle large = Texts::Title;
    large.Size = 150;
    Label& amount = Put<Label>(At(Anchor::Center, {0, -90}, {600, 190}), "+10", large, Palette::Sun);
    amount.Outline = 12;
    Put<Label>(At(Anchor::Center, {0, -230}, {820, 110}), Key("_BonusCoins_Text"), Texts::Heading, Palette::Paper)
        .FitBetween(30, Texts::Heading.Size);
    PutButton(*this, At(Anchor::Center, {0, -400}, {460, 140}), Key("_BrushGame_ContinueButton"))
        .Clicked.Add(this, &BonusCoinsPage::ClosePage);
}

void BonusCoinsPage::ShowIfEarned() {
    const bool isEarned = MiniGameNuboTokenManagement::Instance()->GrantBonus();
    Object().SetActive(isEarned);
    if (!isEarned) return;
    token->Object().Transform.SetScale(0);
    Tween::Scale(token->Object(), 1, 0.7f).SetCurve(Curve::OutBack);
}

void BonusCoinsPage::OnFrame() {
    rays->Transform.Rotate(-20 * FrameSeconds());
}

void BonusCoinsPage::ClosePage() {
    MiniGameNuboTokenManagement::Instance()->CollectBonus();
    SoundManager::ContinueSound(GetSound("effects/Token"));
    Object().SetActive(false);
}

}  // namespace App
