/*
 * Draws a vehicle with its pilot as images in a box, scaled to fit, and lets the whole sway. Show
 * replaces what was drawn before; OnFrame then moves the common box, so the parts keep their
 * places.
 */
#include "games/sky/VehiclePicture.h"

#include <algorithm>
#include <cmath>

#include "app/shell/AppStartHook.h"
#include "engine/graphics/Pictures.h"
#include "engine/graphics/Watched.h"
#include "engine/ui/Image.h"
#include "engine/ui/Look.h"

namespace App {

namespace {

constexpr Vector2 Room{3.2f, 2.7f};  // that a vehicle takes with its pilot, in world units
constexpr Vector2 SleighRoom{4.8f, 2.7f};
constexpr Vector2 Middle{0, 0.3f};
constexpr Vector2 SleighMiddle{0.9f, 0.3f};

}  // namespace

void VehiclePicture::Show(const Outfit& outfit, bool mayBeSleigh) {
    if (drawn) drawn->Destroy();
    Box& whole = Put<Box>(At(Anchor::Center, {}, {1, 1}));
    drawn = &whole.Object();
    const bool isChristmas = mayBeSleigh && AppStartHook::Current().IsChristmasActive();
    const Vector2 fit = GetBox().GetSize() / (isChristmas ? SleighRoom : Room);
    // The tighter side decides: a box of 320 by 540 without a sleigh allows 100 and 200, so 100 is
    // taken, and a part at 1.26, -0.02 lands at 126, -32.
    const float scale = std::min(fit.X, fit.Y);
    for (const VehiclePart& part : GetVehicleParts(outfit, isChristmas)) {
        const Sprite picture = GetPicture(part.Picture);
        const Vector2 place = (part.Place - (isChristmas ? SleighMiddle : Middle)) * scale;
        whole.Put<Image>(At(Anchor::Center, place, picture.Size() * scale), picture).CatchesTouches = false;
    }
}

void VehiclePicture::OnFrame() {
    // Time stands still while nobody watches, so the swaying goes on where it stopped.
    if (!drawn || !IsWatched()) return;
    time += FrameSeconds();
    drawn->Transform.SetAngle(3 * std::sin(time * 1.7f));
    drawn->Get<Box>()->SetPosition({0, 14 * std::sin(time * 2.3f)});
}

}  // namespace App
