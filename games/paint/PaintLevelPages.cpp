/*
 * Puts up what lies over a painting: the pots that fill during the level, and afterwards the score
 * and the question. PaintResult goes through its steps in order: OnCreated shows the score,
 * LeaveScore removes it and raises ScoreLeft, and Ask puts the question, whose buttons raise
 * Answered. Nothing here leads from ScoreLeft to Ask; that is up to the listener.
 */
#include "games/paint/PaintLevelPages.h"

#include <algorithm>

#include "app/session/SharedUI.h"
#include "app/shell/GlobalSoundManager.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"
#include "engine/ui/BackKey.h"

namespace App {

void PaintPots::OnCreated() {
    for (std::size_t slot = 0; slot < pots.size(); ++slot) PutPot(slot);
}

// They stand to the left; the resting brush leans on the right.
void PaintPots::PutPot(std::size_t slot) {
    Pot& pot = pots[slot];
    // The first pot stands at -374 and each next one 108 further right, which brings the fourth to
    // -50.
    const float x = 108 * (static_cast<float>(slot) - 3) - 50;
    const Sprite shape = GetPicture("paint/tool/pot");
    Image& glass = Put<Image>(At(Anchor::Bottom, {x, 40}, {100, 118}), shape);
    pot.Paint = &glass.Put<Image>(Fill(), shape, colours[slot]);
    pot.Paint->FillKind = Image::Fill::FromBottom;
    pot.Paint->FillAmount = 0;
    glass.Put<Image>(At(Anchor::Bottom, {0, 20}, {56, 56}), SharedUI::SignOf(SharedUI::BarOrder[slot]));
    pot.Check = &glass.Put<Image>(At(Anchor::TopRight, {8, 12}, {56, 56}), GetPicture("icons/check"));
    pot.Check->Object().SetActive(false);
}

void PaintPots::SetProgress(Direction side, float share) {
    // Can be called on with a full side: the check mark, once active, keeps the pot from jumping
    // again.
    const Pot& pot = pots[SlotOf(side)];
    pot.Paint->FillAmount = std::clamp(share, 0.0f, 1.0f);
    if (share < 1) return;
    pot.Paint->Tint = Color(0.5f, 0.5f, 0.5f);
    if (pot.Check->Object().IsActiveItself()) return;
    pot.Check->Object().SetActive(true);
    Tween::PunchScale(*pot.Check->Object().Parent(), {0.25f, 0.25f, 0}, 0.6f, 4);
}

void PaintResult::OnCreated() {
    // The question wants an answer: Back would throw the picture away.
    Object().Add<BackKey>().Pressed.Add(this, [this] {
        // Once the score is gone Back does nothing, so the question stays.
        if (score) LeaveScore();
    });
    score = &Put<ScoreStarSystem>(Fill());
    score->InputGameData(result);
    score->Left.Add(this, &PaintResult::LeaveScore);
}

Button& PaintResult::PutWayOut(Wording caption) {
    // Needs the score, so it has to be called before that is left.
    Button& button = score->PutWayOut(std::move(caption));
    button.Clicked.Add(this, &PaintResult::LeaveScore);
    return button;
}

void PaintResult::LeaveScore() {
    // The bonus has to be taken while the score still exists, and listeners hear of it only when
    // both are done.
    score->TakeBonus();
    score->Object().Destroy();
    ScoreLeft.Raise();
}

void PaintResult::Ask(Wording text) {
    // A second call replaces the first question. An answer doesn't remove the panel; it only
    // raises the event.
    if (question) question->Destroy();
    Image& panel = PutPanel(*this, At(Anchor::Bottom, {0, 30}, {830, 320}));
    question = panel.Object();
    panel.Put<Label>(Fill({.Left = 40, .Bottom = 166, .Right = 40, .Top = 24}), std::move(text), Texts::Heading)
        .FitBetween(30, 50);
    for (const bool isYes : {false, true}) {
        PutButton(panel, At(Anchor::Bottom, {isYes ? 200.0f : -200.0f, 28}, {360, 116}),
                  Key(isYes ? "_GenericText_Yes" : "_GenericText_No"), isYes ? Palette::Leaf : Palette::Plum)
            .Clicked.Add(this, [this, isYes] {
                GlobalSoundManager::PlayButtonSound(isYes);
                Answered.Raise(isYes);
            });
    }
    panel.Object().Transform.SetScale(0.6f);
    Tween::Scale(panel.Object(), 1, 0.3f).SetCurve(Curve::OutBack);
}

}  // namespace App
