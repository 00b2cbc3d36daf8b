/*
 * Lays a half-transparent ground over the page and a panel in its middle, which grows from four
 * fifths of its final size whenever it is enabled.
 */
#include "app/shell/PopupPanel.h"

#include <algorithm>

#include "engine/motion/Tween.h"

namespace App {

namespace {

// To its own size, or on a phone that lies down to what has room there.
class SpringsUp final : public Component {
    void OnEnabled() override {
        constexpr float Seconds = 0.25f;
        constexpr float Margin = 20;
        const float room = Object().Parent()->Get<Box>()->GetSize().Y - 2 * Margin;
        // It shrinks but never grows: with a room of 660, a panel 880 high gets 0.75.
        const float scale = std::min(1.0f, room / Object().Get<Box>()->GetSize().Y);
        // A spring still running would pull at the same scale.
        Tweens::Current().KillAllOf(*this);
        Object().Transform.SetScale(0.8f * scale);
        Tween::Scale(Object(), scale, Seconds).SetCurve(Curve::OutBack);
    }
};

}  // namespace

PopupPanel PutPopupPanel(Ground page, Vector2 size) {
    Image& ground = page.Put<Image>(Fill(), Palette::Ink.WithAlpha(0.5f));
    Image& panel = PutPanel(ground, At(Anchor::Center, {}, size));
    panel.Object().Add<SpringsUp>();
    return {ground, panel};
}

float PopupWidth(const Box& page) {
    return std::min(page.GetSize().X - 80, 860.0f);
}

}  // namespace App
