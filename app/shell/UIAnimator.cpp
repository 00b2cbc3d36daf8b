/*
 * Keeps up to one swing, one pop and one change of size for a box, side by side in a single
 * component. The static calls find or add that component and set the movement up; OnFrame advances
 * what is running and clears what is done. Ending early, by hiding or by a new swing, goes through
 * the same End methods as a normal finish, so position, scale and touches are restored in one
 * place. DelayShow stands apart and uses a tween of the object.
 */
#include "app/shell/UIAnimator.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/motion/Tween.h"
#include "engine/ui/Image.h"

namespace App {

namespace {

// From 0 to 1 and back to 0 in two units of time.
float Triangle(float time) {
    return 1 - std::abs(std::fmod(time, 2.0f) - 1);
}

float Share(float time, float seconds) {
    // No duration counts as finished, which also avoids a division by zero.
    return seconds > 0 ? std::min(time / seconds, 1.0f) : 1;
}

}  // namespace

UIAnimator& UIAnimator::Of(Box& box) {
    UIAnimator* known = box.Object().Get<UIAnimator>();
    return known != nullptr ? *known : box.Object().Add<UIAnimator>();
}

void UIAnimator::Shake(Box& box, Vector2 direction, float seconds, float speed, float distance) {
    Of(box).Start({.Way = direction * distance, .Seconds = seconds, .Speed = speed, .IsCentred = true});
}

void UIAnimator::Bounce(Box& box, Vector2 direction, float seconds, float distance) {
    // An endless duration means that OnFrame never ends it. Up and back takes two units of
    // Triangle, hence 2 / seconds.
    Of(box).Start(
        {.Way = direction * distance, .Seconds = std::numeric_limits<float>::infinity(), .Speed = 2 / seconds});
}

// From where the part belongs, even if it is on the way somewhere.
void UIAnimator::Start(const Swing& next) {
    // Has to come before the position is read: it puts the box back first. Otherwise each
    // interrupted swing would shift the part for good.
    EndSwing();
    origin = GetBox().GetPosition();
    swing = next;
    RestIfHidden();
}

void UIAnimator::Pop(Box& box, float seconds, float smallest, float largest) {
    UIAnimator& self = Of(box);
    // A second pop would find the touches already switched off, remember no image, and so never
    // switch them on again.
    if (self.growth) return;
    Image* image = box.Object().Get<Image>();
    const bool caughtTouches = image != nullptr && std::exchange(image->CatchesTouches, false);
    self.growth = {seconds, smallest, largest, caughtTouches ? image : nullptr};
    // Set now, so that the part does not show at its old scale until the next frame.
    box.Object().Transform.SetScale(smallest);
    self.RestIfHidden();
}

void UIAnimator::ScaleToSize(Box& box, Vector2 size, float seconds) {
    UIAnimator& self = Of(box);
    self.resizing = {box.GetSize(), size, seconds};
    self.RestIfHidden();
}

void UIAnimator::DelayShow(GameObject& object, float delay, bool show) {
    Tween::Sequence(object).AppendPause(delay).Done.Add(&object, [&object, show] { object.SetActive(show); });
}

void UIAnimator::OnFrame() {
    const float step = FrameSeconds();
    if (swing) {
        swing->Time += step;
        const float phase = swing->Time * swing->Speed;
        // Centred, the half unit of offset makes it start at the origin: phase 0 gives 0, 0.5
        // gives 1, 1.5 gives -1. Otherwise it goes from 0 to the full way and back, on one side
        // only.
        GetBox().SetPosition(origin +
                             swing->Way * (swing->IsCentred ? 2 * Triangle(phase + 0.5f) - 1 : Triangle(phase)));
        if (swing->Time >= swing->Seconds) EndSwing();
    }
    if (growth) {
        growth->Time += step;
        const float share = Share(growth->Time, growth->Seconds);
        // Three stretches that meet at 0.375 and 0.6875 of the time. From 0 with a largest scale
        // of 1.2, it is 0.5 at a share of 0.1875, 1 at 0.375, 1.2 at 0.6875 and 1 at the end.
        const float scale = share <= 0.375f    ? std::lerp(growth->Smallest, 1.0f, share / 0.375f)
                            : share <= 0.6875f ? std::lerp(1.0f, growth->Largest, (share - 0.375f) / 0.3125f)
                                               : std::lerp(growth->Largest, 1.0f, (share - 0.6875f) / 0.3125f);
        Object().Transform.SetScale(scale);
        if (share >= 1) EndPop();
    }
    if (resizing) {
        resizing->Time += step;
        const float share = Share(resizing->Time, resizing->Seconds);
        GetBox().SetSize(resizing->From + (resizing->To - resizing->From) * share);
        if (share >= 1) resizing.reset();
    }
}

void UIAnimator::RestIfHidden() {
    // For a movement begun on a part that is hidden already, itself or through a parent: it is
    // brought to its end here instead of waiting for frames.
    for (const GameObject* object = &Object(); object != nullptr; object = object->Parent()) {
        if (!object->IsActiveItself()) return OnDisabled();
    }
}

void UIAnimator::OnDisabled() {
    EndSwing();
    EndPop();
    if (resizing) GetBox().SetSize(resizing->To);
    resizing.reset();
}

void UIAnimator::EndSwing() {
    if (swing) GetBox().SetPosition(origin);
    swing.reset();
}

void UIAnimator::EndPop() {
    // Without a pop the scale is left alone, as it may have been set elsewhere.
    if (!growth) return;
    Object().Transform.SetScale(1);
    if (growth->CaughtTouches) growth->CaughtTouches->CatchesTouches = true;
    growth.reset();
}

}  // namespace App
