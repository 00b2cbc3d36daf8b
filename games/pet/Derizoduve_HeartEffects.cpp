/*
 * Lets a few hearts rise together, fade in, then swell and fade out. They are made once and
 * reused: StartHearts shows them, OnFrame drives them all by two shared values, first alpha and
 * then burst, and StopHeartAnim hides them and resets both for the next start.
 */
#include "games/pet/Derizoduve_HeartEffects.h"

#include <algorithm>

#include "engine/audio/SoundSource.h"
#include "engine/audio/Sounds.h"
#include "engine/core/Loop.h"
#include "engine/graphics/Pictures.h"

namespace App {

namespace {

constexpr float RiseSpeed = 120;
constexpr float Highest = 240;
constexpr float FadeSpeed = 0.3f;  // of one heart; more of them appear faster
constexpr float BurstSpeed = 30;
constexpr float BurstLength = 10;

}  // namespace

void Derizoduve_HeartEffects::OnCreated() {
    sound = &Object().Add<SoundSource>(GetSound("pet/hearts"));
    sound->Loops = true;
    const int count = Loop::Current().GetRandom().Range(3, 6);
    for (int i = 0; i < count; ++i) {
        Image& heart = GetBox().Put<Image>(At(Anchor::Center, {}, {130, 130}), GetPicture("pet/things/heart"));
        heart.CatchesTouches = false;
        hearts.push_back(&heart);
    }
    // Brings the new hearts into the resting state that StartHearts expects: placed, hidden and
    // silent.
    StopHeartAnim();
}

void Derizoduve_HeartEffects::Put(Image& heart) const {
    Random& random = Loop::Current().GetRandom();
    heart.GetBox().SetPosition({random.Range(-200.0f, 200.0f), random.Range(-150.0f, -50.0f)});
}

void Derizoduve_HeartEffects::StartHearts() {
    if (isRunning) return;
    isRunning = true;
    sound->Play();
    for (Image* heart : hearts) heart->Object().SetActive(true);
}

void Derizoduve_HeartEffects::StopHeartAnim() {
    isRunning = false;
    sound->Pause();  // the next hearts go on with the tune
    alpha = burst = 0;
    for (Image* heart : hearts) {
        Put(*heart);
        heart->Object().SetActive(false);
    }
}

void Derizoduve_HeartEffects::OnFrame() {
    if (!isRunning) return;
    const float seconds = FrameSeconds();
    // Grows with the number of hearts: four add 1.2 a second and are full after about 0.83
    // seconds. Only then does burst begin, which lasts a third of a second.
    alpha += FadeSpeed * seconds * static_cast<float>(hearts.size());
    const bool isBursting = alpha >= 1;
    if (isBursting) burst += BurstSpeed * seconds;
    // Leaves before a burst beyond its length could turn the alpha below negative.
    if (burst > BurstLength) return StopHeartAnim();
    for (Image* heart : hearts) {
        Vector2 place = heart->GetBox().GetPosition();
        place.Y += RiseSpeed * seconds;
        heart->GetBox().SetPosition(place);
        if (isBursting && place.Y > Highest) Put(*heart);
        // Halfway through, at burst 5, a heart has alpha 0.5 and scale 1.4.
        heart->Tint.A = std::min(alpha, 1.0f) * (1 - burst / BurstLength);
        heart->Object().Transform.SetScale(1 + 0.8f * burst / BurstLength);
    }
}

}  // namespace App
