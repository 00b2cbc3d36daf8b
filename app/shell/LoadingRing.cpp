/*
 * Draws a ring that fills and empties in turn, mirrored at each end.
 */
#include "app/shell/LoadingRing.h"

#include <algorithm>

namespace App {

void LoadingRing::OnCreated() {
    const float size = GetBox().GetSize().X;
    ring = &Put<Image>(Fill(), Shapes::Frame(size / 2, size / 8), color);
    ring->CatchesTouches = false;
    ring->FillKind = Image::Fill::Round;
    ring->FillAmount = 0;
}

// Full, it goes on round: its end follows its beginning.
void LoadingRing::OnFrame() {
    constexpr float FillSeconds = 0.5f;
    const float step = FrameSeconds() / FillSeconds;
    // At 0.1 seconds a frame the step is 0.2, so five frames fill the ring. The clamp ends on
    // exactly 0 or 1, which the comparisons below rely on.
    ring->FillAmount = std::clamp(ring->FillAmount + (isFilling ? step : -step), 0.0f, 1.0f);
    if (ring->FillAmount > 0 && ring->FillAmount < 1) return;
    isFilling = ring->FillAmount == 0;
    ring->Object().Transform.Scale.X = isFilling ? 1 : -1;
}

}  // namespace App
