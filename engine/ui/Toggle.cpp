/*
 * A click flips the state and tells the listeners at once, while the look glides after it in
 * OnFrame, taking a tenth of a second from one end to the other.
 */
#include "engine/ui/Toggle.h"

#include <algorithm>

namespace Engine {

void Toggle::Set(bool on) {
    if (std::exchange(isOn, on) != on) Changed.Raise(on);
}

void Toggle::OnCreated() {
    Clicked.Add(this, &Toggle::Flip);
}

void Toggle::SetLook(std::function<void(float share)> look) {
    show = std::move(look);
    show(shown);
}

void Toggle::OnFrame() {
    constexpr float ChangeSeconds = 0.1f;
    const float wanted = isOn ? 1.0f : 0.0f;
    if (shown == wanted) return;
    const float step = FrameSeconds() / ChangeSeconds;
    // The clamp lands it exactly on 0 or 1, so the comparison above can end the glide.
    shown = std::clamp(shown + (isOn ? step : -step), 0.0f, 1.0f);
    if (show) show(shown);
}

}  // namespace Engine
