/*
 * Plays the two answers of the pet to food: chewing for two seconds, or shaking its head for one.
 * Each start sets a countdown, the face and a sound; OnFrame counts it down, and at the end Rest
 * restores the face before the matching event is raised. Meanwhile it takes the face over from
 * Derizoduve_NuboAnimations through MovesFace.
 */
#include "games/pet/Derizoduve_NuboEatingAnimation.h"

#include "engine/audio/SoundSource.h"
#include "engine/audio/Sounds.h"
#include "games/pet/Derizoduve_AccessoriesScript.h"
#include "games/pet/Derizoduve_NuboAnimations.h"
#include "games/pet/PingPong.h"

namespace App {

namespace {

using Figure = Derizoduve_AccessoriesScript;

constexpr float ChewingTime = 2;
constexpr float ShakingTime = 1;

}  // namespace

void Derizoduve_NuboEatingAnimation::OnCreated() {
    // Both must have been added to the object before this one, as they are used unchecked.
    figure = Object().Get<Figure>();
    animations = Object().Get<Derizoduve_NuboAnimations>();
    sound = &Object().Add<SoundSource>();
}

void Derizoduve_NuboEatingAnimation::OpenMouth() {
    // While it chews or shakes its head, the mouth belongs to that animation.
    if (!IsChewing() && !IsShaking()) figure->SetMouth(Figure::Mouth::Open);
}

void Derizoduve_NuboEatingAnimation::CloseMouth() {
    if (!IsChewing() && !IsShaking()) figure->SetMouth(Figure::Mouth::Smile);
}

void Derizoduve_NuboEatingAnimation::StartEatingAnimation() {
    // A shake that is still going on is dropped, and its ShakingEnded is not raised.
    shaking = 0;
    chewing = ChewingTime;
    animations->MovesFace = false;
    // No blinking happens from here on, so a lid caught halfway is opened now.
    figure->SetLid(0);
    figure->SetEyes(Figure::Eyes::Glad);
    figure->SetMouth(Figure::Mouth::Chew);
    sound->SetClip(GetSound("pet/munch"));
    sound->Play();
}

void Derizoduve_NuboEatingAnimation::NotHungryAnim() {
    // Asking again during a shake neither prolongs it nor restarts the sound.
    if (IsShaking()) return;
    shaking = ShakingTime;
    animations->MovesFace = false;
    figure->SetLid(0);
    figure->SetEyes(Figure::Eyes::Closed);
    figure->SetMouth(Figure::Mouth::No);
    sound->SetClip(GetSound("pet/no-thanks"));
    sound->Play();
}

void Derizoduve_NuboEatingAnimation::OnFrame() {
    if (IsChewing()) return Chew();
    if (IsShaking()) Shake();
}

void Derizoduve_NuboEatingAnimation::Chew() {
    chewing -= FrameSeconds();
    figure->GetMouth().SetPosition({0, PingPong(-5, 3, 6)});
    if (IsChewing()) return;
    // Comes before the event, so that a listener can start the next animation without having it
    // reset.
    Rest();
    ChewingEnded.Raise();
}

void Derizoduve_NuboEatingAnimation::Shake() {
    shaking -= FrameSeconds();
    figure->SetFace({PingPong(-18, 18, 6), 0});
    if (IsShaking()) return;
    Rest();
    ShakingEnded.Raise();
}

void Derizoduve_NuboEatingAnimation::Rest() {
    sound->Stop();
    figure->GetMouth().SetPosition({});
    figure->SetFace({});
    figure->SetEyes(Figure::Eyes::Open);
    figure->SetMouth(Figure::Mouth::Smile);
    animations->MovesFace = true;
}

}  // namespace App
