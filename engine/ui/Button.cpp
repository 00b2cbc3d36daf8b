/*
 * Turns touches into a press depth that eases in and out frame by frame and sets the scale at
 * which the button is drawn.
 */
#include "engine/ui/Button.h"

#include <algorithm>

namespace Engine {

void Button::OnCreated() {
    Pressed.Add(this, &Button::Press);
    Released.Add(this, &Button::LetGo);
    // A finger that slides off lets go too, or the button would stay pressed.
    Exited.Add(this, &Button::LetGo);
}

void Button::OnDisabled() {
    // Reset at once, so that it does not come back half pressed.
    isHeld = false;
    depth = 0;
}

void Button::OnFrame() {
    constexpr float PressSeconds = 0.08f;
    // A frame of 0.02 seconds moves the depth by 0.25.
    const float step = FrameSeconds() / PressSeconds;
    depth = std::clamp(depth + (isHeld ? step : -step), 0.0f, 1.0f);
}

}  // namespace Engine
