/*
 * Builds a toggle from a rounded track, a text and a round knob, and gives it a look function that
 * places and colours all three from one number, share: 0 is off, 1 is on.
 */
#include "app/shell/SlideToggle.h"

#include <cmath>

namespace App {

Toggle& PutSlideToggle(Ground ground, const Place& at, bool isOn, SlideToggleLook look) {
    Toggle& toggle = ground.Put<Toggle>(at, isOn);
    const Vector2 size = toggle.GetBox().GetSize();
    const float knobSize = size.Y * 0.8f;
    // For a box of 260 by 96 this is 130 - 48 = 82; the knob of 76.8 then stops 9.6 before the
    // end, the same gap as above and below it.
    const float way = size.X / 2 - size.Y / 2;  // of the knob, from the middle
    Image& track = toggle.Put<Image>(Fill(), Shapes::Rounded(size.Y / 2));
    Label& text =
        track.Put<Label>(At(Anchor::Center, {}, {size.X - size.Y * 1.3f, size.Y}), "",
                         TextStyle{.Size = 40, .IsBold = true, .Alignment = TextAlignment::Center}, Palette::Paper);
    text.FitBetween(28, size.Y * 0.4f);
    Image& knob = track.Put<Image>(At(Anchor::Center, {}, {knobSize, knobSize}), Shapes::Circle(), Palette::Paper);
    toggle.SetLook([&track, &text, &knob, look = std::move(look), way, free = size.Y / 2](float share) {
        track.Tint = Mix(look.OffColour, look.OnColour, share);
        knob.GetBox().SetPosition({way * (2 * share - 1), 0});
        // The words change and jump to the other side at 0.5, exactly where their alpha is 0.
        text.SetText(share >= 0.5f ? look.OnText : look.OffText);
        text.GetBox().SetPosition({share >= 0.5f ? -free : free, 0});
        text.Tint.A = std::abs(2 * share - 1);  // gone while the knob passes
    });
    return toggle;
}

}  // namespace App
