#include "app/shell/PopupPanel.h"

#include <algorithm>

#include "engine/motion/Tween.h"

namespace App {

namespace {

class SpringsUp final : public Component {
    void OnEnabled() override {
        constexpr float Seconds = 0.25f;
        Tweens::Current().KillAllOf(*this);
        Object().Transform.SetScale(0.8f);
        Tween::Scale(Object(), 1, Seconds).SetCurve(Curve::OutBack);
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
