/*
 * Makes the resting button and lights it up on demand, with a chain of tweens that belong to the
 * button.
 */
#include "app/shell/BackButton.h"

#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"

namespace App {

namespace {

constexpr Color Resting = Color::Rgb(0x7a7a7a).WithAlpha(0.48f);
constexpr Color Lit = Color::Rgb(0x153c7b);
constexpr float FadeSeconds = 0.5f;
constexpr float ShownSeconds = 3;

// Starts from the tint that the face has when asked, so a fade that was cut short goes on without
// a jump.
Tween& Fade(const Button& button, Color color) {
    Image& face = *button.Object().Child(1).Get<Image>();
    return Tween::Value(
        button, [&face] { return face.Tint; }, [&button](Color now) { SetColor(button, now); }, color, FadeSeconds);
}

}  // namespace

Button& PutBackButton(Ground ground, const Place& at) {
    return PutIconButton(ground, at, GetPicture("icons/back"), Resting);
}

void ShowBackButton(const Button& button) {
    // Otherwise an earlier round would still fade to grey while this one lights up.
    Tweens::Current().KillAllOf(button);
    Tween::Sequence(button).Append(Fade(button, Lit)).AppendPause(ShownSeconds).Append(Fade(button, Resting));
}

}  // namespace App
