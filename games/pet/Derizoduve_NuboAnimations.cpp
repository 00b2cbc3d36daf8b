/*
 * Moves the parts of the pet's figure frame by frame, depending on the place it was created for.
 * OnCreated finds the figure and adds what the place needs: letters for the bed, hearts and a
 * stroke area for the room. OnFrame then runs the sway and, outside the bed, the blinking,
 * twitching and waving, which keep their own timers. Petting switches the face over and holds back
 * the blinking and the waving.
 */
#include "games/pet/Derizoduve_NuboAnimations.h"

#include <algorithm>
#include <cmath>

#include "games/pet/Derizoduve_AccessoriesScript.h"
#include "games/pet/Derizoduve_HeartEffects.h"
#include "games/pet/PingPong.h"
#include "games/pet/StrokeArea.h"

namespace App {

namespace {

using Figure = Derizoduve_AccessoriesScript;

constexpr float Rest = 10;  // between two twitches
constexpr float TwitchTime = 0.86f;
constexpr float BlinkEvery = 5;
constexpr float BlinkTime = 0.3f;
constexpr float BeckonEvery = 6;
constexpr float BeckonTime = 1.8f;

}  // namespace

void Derizoduve_NuboAnimations::OnCreated() {
    // The figure must be on the object already; everything below uses it unchecked.
    figure = Object().Get<Figure>();
    if (place == Place::Bed) {
        for (std::size_t i = 0; i < Zs.size(); ++i) {
            const float step = static_cast<float>(i);
            // Each letter stands further up and to the right, and is larger: sizes 70, 92 and 114.
            Zs[i] = &GetBox().Put<Label>(At(Anchor::Center, {170 + 60 * step, 140 + 70 * step}, {120, 130}), "Z",
                                         TextStyle{.Size = 70 + 22 * step, .IsBold = true});
        }
    }
    // Elsewhere hearts and fur stay null, so GetFur may be called for a pet in a room and nowhere
    // else.
    if (place != Place::Room) return;
    hearts = &GetBox().Put<Derizoduve_HeartEffects>(Fill());
    fur = &GetBox().Put<StrokeArea>(Fill({.Left = 60, .Bottom = 0, .Right = 60, .Top = 40}), 1.0f);
    fur->Object().Name = "Nubo";
}

void Derizoduve_NuboAnimations::OnEnabled() {
    isPetted = false;
    // A cleared twitch has no waiting time left, so the ear moves at once when the pet appears.
    // The feet wait ten seconds first.
    ear = {};
    figure->SetBlush(false);
    figure->SetEyes(place == Place::Bed ? Figure::Eyes::Closed : Figure::Eyes::Open);
    figure->SetMouth(Figure::Mouth::Smile);
}

void Derizoduve_NuboAnimations::OnFrame() {
    const float seconds = FrameSeconds();
    Sway();
    if (place == Place::Bed) return Sleep();
    if (fur != nullptr) {
        // The face is changed when the stroking begins or ends, not in each frame.
        if (fur->IsStroked() != isPetted) SetPetted(fur->IsStroked());
        if (isPetted) hearts->StartHearts();
        Beckon(seconds);
    }
    if (place != Place::Bath && place != Place::Teeth && MovesFace && !isPetted) Blink(seconds);
    Twitch(seconds);
}

void Derizoduve_NuboAnimations::Sway() {
    const bool isShow = place == Place::Evolution;
    const float quick = isShow ? 1.5f : 0.5f;
    const float flap = place == Place::Bed ? PingPong(5, 0, quick) : PingPong(-5, 5, quick);
    figure->Part("wing-left").Object().Transform.SetAngle(-flap);
    figure->Part("wing-right").Object().Transform.SetAngle(flap);
    if (place == Place::Bed) return;
    figure->Part("tail").Object().Transform.SetAngle(PingPong(isShow ? -20 : -10, 0, quick));
    // Returns before the head is moved, so the mouth and the face stay in line.
    if (place == Place::Teeth) return;  // its mouth is wide open, and drawn over its face
    if (figure->IsBaby() && !isShow) {
        figure->SetHead({}, PingPong(-10, 0, 0.5f));
    } else {
        figure->SetHead({0, PingPong(0, isShow ? 10 : 5, 0.5f)}, 0);
    }
    // While the pet eats or refuses, Derizoduve_NuboEatingAnimation moves the face itself and
    // clears MovesFace; otherwise both would set it.
    if (place == Place::Kitchen && MovesFace) figure->SetFace({PingPong(-5, 5, 0.5f), 0});
    if (!isShow) return;
    figure->Part("arm-right").Object().Transform.SetAngle(110 + PingPong(-20, 0, 1.5f));
    const float step = PingPong(-10, 10, 0.75f);
    figure->Part("foot-left").Object().Transform.SetAngle(step);
    figure->Part("foot-right").Object().Transform.SetAngle(-step);
}

void Derizoduve_NuboAnimations::Blink(float seconds) {
    untilBlink -= seconds;
    // Below zero the timer measures the blink: over its 0.3 seconds the last argument runs from 0
    // to 2, and is 1 after 0.15 seconds.
    figure->SetLid(untilBlink < 0 ? Swing(0, 1, -untilBlink / BlinkTime * 2) : 0);
    if (untilBlink < -BlinkTime) {
        figure->SetLid(0);
        untilBlink = BlinkEvery;
    }
}

// True as long as it lasts.
bool Derizoduve_NuboAnimations::Twitching::Step(float seconds) {
    Until -= seconds;
    if (Until > 0) return false;
    // Until has run out, so Time now counts the twitch itself. After 0.86 seconds both start over,
    // with ten seconds of rest.
    Time += seconds;
    if (Time < TwitchTime) return true;
    *this = {.Until = Rest};
    return false;
}

// It slows down, and fades at both ends.
float Derizoduve_NuboAnimations::Twitching::Turned() const {
    if (Until > 0 || Time == 0) return 0;
    // The speed is 1 - Time, so it falls from 1 to 0.14 over the twitch.
    const float slowed = Time - Time * Time / 2;
    // Full strength lies between 0.1 and 0.66 seconds. At 0.05 and at 0.76 it is half, so the part
    // neither jumps away nor snaps back.
    const float fade = std::min({1.0f, Time / 0.1f, (TwitchTime - Time) / 0.2f});
    return Swing(-1, 1, 0.5f + 10 * slowed) * std::max(fade, 0.0f);
}

void Derizoduve_NuboAnimations::Twitch(float seconds) {
    ear.Step(seconds);
    figure->Part("ear-right").Object().Transform.SetAngle((place == Place::Kitchen ? 10 : 20) * ear.Turned());
    // In the evolution show Sway moves the feet, and a twitch would overwrite its steps.
    if (!figure->IsBaby() || place == Place::Evolution) return;
    feet.Step(seconds);
    figure->Part("foot-left").Object().Transform.SetAngle(20 * feet.Turned());
    figure->Part("foot-right").Object().Transform.SetAngle(-20 * feet.Turned());
}

// Now and then it waves to the child that only watches.
void Derizoduve_NuboAnimations::Beckon(float seconds) {
    aloneSeconds = isPetted ? 0 : aloneSeconds + seconds;
    // Runs from -4.2 to 1.8 in each six seconds; the arm is up while it is above zero.
    const float waved = std::fmod(aloneSeconds, BeckonEvery) - (BeckonEvery - BeckonTime);
    // The arm takes a quarter of a second to rise and as long to sink: 0.1 seconds into the wave
    // it is raised by 0.4. Before the wave the value is negative and is held at 0.
    const float raised = std::clamp(4 * std::min(waved, BeckonTime - waved), 0.0f, 1.0f);
    figure->Part("arm-right").Object().Transform.SetAngle(raised * (110 + PingPong(-20, 0, 2.5f)));
    const float stretch = raised * PingPong(-0.04f, 0.04f, 2.5f);
    // What it gains in height it loses in width. With the arm down the scale is exactly 1.
    Object().Transform.Scale = {1 - stretch, 1 + stretch, 1};
}

void Derizoduve_NuboAnimations::SetPetted(bool petted) {
    isPetted = petted;
    // Blinking pauses while it is petted, so a lid that was half shut would stay that way.
    figure->SetLid(0);
    figure->SetBlush(petted);
    figure->SetEyes(petted ? Figure::Eyes::Glad : Figure::Eyes::Open);
    figure->SetMouth(petted ? Figure::Mouth::Open : Figure::Mouth::Smile);
    if (!petted) hearts->StopHeartAnim();
}

// Five seconds through the open mouth, five with it closed; and one Z after the other.
void Derizoduve_NuboAnimations::Sleep() {
    const float time = std::fmod(Seconds(Loop::Current().GameTime()), 10.0f);
    figure->SetMouth(time < 5 ? Figure::Mouth::Sleep : Figure::Mouth::Smile);
    figure->GetMouth().Object().Transform.SetScale(time < 5 ? PingPong(1, 1.6f, 0.5f) : 1);
    for (std::size_t i = 0; i < Zs.size(); ++i) {
        // Each letter has one second out of three, and is brightest in its middle. The added 3
        // keeps the value from going negative: at 0.5 seconds the third letter gets 1.5 and stays
        // hidden, where -1.5 would pass the test below.
        const float shown = std::fmod(time + 3 - static_cast<float>(i), 3.0f);
        Zs[i]->Tint.A = shown < 1 ? std::min(1.0f, 2 * std::min(shown, 1 - shown)) : 0;
    }
}

}  // namespace App
