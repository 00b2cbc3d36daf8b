/*
 * Shows the hero's beam as one picture on a child object, with a sound beside it. OnCreated must
 * have run before anything else is called, as it makes both. Shine is meant to be called again and
 * again while the beam is seen; each call places it anew and draws a new brightness, which makes
 * the flicker.
 */
#include "games/shooter/HeroBeam.h"

#include "engine/audio/Sounds.h"
#include "engine/core/Loop.h"
#include "engine/graphics/MayLeaveScreen.h"
#include "engine/motion/SpriteSequence.h"

namespace App {

namespace {

constexpr float Length = 14.4f;  // three quarters of the screen's height
constexpr int BeamOrder = 40;
constexpr float PicturesPerSecond = 30;
constexpr float Volume = 0.35f;

}  // namespace

void HeroBeam::OnCreated() {
    GameObject& ray = Object().AddChild("Ray");
    ray.Add<MayLeaveScreen>();  // it reaches as far as it can
    beam = &ray.Add<SpriteRenderer>();
    beam->OrderInLayer = BeamOrder;
    SpriteSequence& flowing = ray.Add<SpriteSequence>();
    flowing.Sprites = GetFrames(pictures + "/beam/", 8);
    flowing.FramesPerSecond = PicturesPerSecond;
    ray.SetActive(false);
    sound = &Object().Add<SoundSource>(GetSound(pictures + "/Lazer"));
    sound->Volume = Volume;
}

void HeroBeam::Shine(Vector2 from, Direction side, bool isStrong, Color color) {
    // To a point far out on the line on which the enemies come.
    const Vector2 way = Towards(side) * (Length / 2) - from;
    GameObject& ray = beam->Object();
    // The picture points up at angle 0, so a way to the right gives -90 degrees.
    ray.Transform.SetAngle(ToDegrees(std::atan2(-way.X, way.Y)));
    // The picture is placed by its middle, half a length along the way, so that its end lies at
    // the tip. The way must not have length zero.
    ray.Transform.Position = from + way * (Length / 2 / way.Length());
    ray.SetActive(true);
    Random& random = Loop::Current().GetRandom();
    beam->Tint = color * (isStrong ? random.Range(0.9f, 1.0f) : random.Range(0.3f, 0.5f));
    // Repeated calls let a running sound play on instead of starting it over.
    if (!sound->IsPlaying()) sound->Play();
}

void HeroBeam::Hum() {
    Stop();
    if (!sound->IsPlaying()) sound->Play();
}

// Hides the ray only; a sound that is playing is not cut off.
void HeroBeam::Stop() {
    beam->Object().SetActive(false);
}

}  // namespace App
