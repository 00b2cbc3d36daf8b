/*
 * Turns a finger's place into a share of the range and hands it to SetValue, as the program does
 * with its own values. There the value is rounded and clamped, and a real change goes first to the
 * look and then to Changed.
 */
#include "engine/ui/Slider.h"

#include <algorithm>
#include <cmath>

namespace Engine {

float Slider::Nearest(float wanted) const {
    if (range.IsWhole) wanted = std::nearbyint(wanted);
    // If High is below Low, Low is the one value left.
    return std::clamp(wanted, range.Low, std::max(range.Low, range.High));
}

void Slider::SetValue(float wanted) {
    wanted = Nearest(wanted);
    if (wanted == value) return;
    value = wanted;
    if (show) show(GetShare());
    Changed.Raise(value);
}

float Slider::GetShare() const {
    return range.High > range.Low ? (value - range.Low) / (range.High - range.Low) : 0;
}

void Slider::OnCreated() {
    Pressed.Add(this, &Slider::Follow);
    Dragged.Add(this, &Slider::Follow);
}

void Slider::SetLook(std::function<void(float share)> look) {
    show = std::move(look);
    show(GetShare());
}

void Slider::OnLateFrame() {
    const float width = GetBox().GetSize().X;
    if (std::exchange(shownWidth, width) != width && show) show(GetShare());
}

void Slider::Follow(const Finger& finger) {
    const Rect area = GetBox().Area();
    const float length = area.Size.X - 2 * EndWidth;
    if (length <= 0) return;
    // In a box of 300 with EndWidth 20, the finger's way is 260 long: 20 from the left gives 0,
    // 150 gives 0.5.
    const float share = (ToBox(finger).X - area.Position.X - EndWidth) / length;
    SetValue(range.Low + std::clamp(share, 0.0f, 1.0f) * (range.High - range.Low));
}

}  // namespace Engine
