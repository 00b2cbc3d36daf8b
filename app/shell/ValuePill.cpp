/*
 * Builds a plate with a sign and a still empty label and hands out both plate and label; LetJump
 * makes such a label jump for a moment.
 */
#include "app/shell/ValuePill.h"

#include "engine/motion/Tween.h"

namespace App {

ValuePill PutValuePill(Ground ground, const Place& at, Sprite sign, Color color) {
    const float height = at.Size.Y;
    Image& pill = ground.Put<Image>(at, Shapes::Rounded(height / 2), color);
    pill.CatchesTouches = false;
    pill.Put<Image>(At(Anchor::Left, {12, 0}, {height - 20, height - 20}), std::move(sign)).KeepsAspect = true;
    Label& value = pill.Put<Label>(Fill({.Left = height, .Right = 16}), Wording(), Texts::Heading);
    value.FitBetween(28, Texts::Heading.Size);
    return {pill, value};
}

void LetJump(const Label& value, float strength) {
    Tweens::Current().KillAllOf(value.Object());
    // A jump cut short leaves the scale somewhere in between, and the next would start from there.
    value.Object().Transform.SetScale(1);
    Tween::PunchScale(value.Object(), {strength, strength, 0}, 0.3f, 2);
}

}  // namespace App
