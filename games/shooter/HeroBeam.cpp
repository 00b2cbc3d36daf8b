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

float AngleOf(Direction side) {
    return ForSide(std::array{0.0f, 180.0f, 90.0f, 270.0f}, side);
}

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
    const float angle = AngleOf(side);
    GameObject& ray = beam->Object();
    ray.Transform.SetAngle(angle);
    ray.Transform.Position = from + Vector2(-std::sin(ToRadians(angle)), std::cos(ToRadians(angle))) * (Length / 2);
    ray.SetActive(true);
    Random& random = Loop::Current().GetRandom();
    beam->Tint = color * (isStrong ? random.Range(0.9f, 1.0f) : random.Range(0.3f, 0.5f));
    if (!sound->IsPlaying()) sound->Play();
}

void HeroBeam::Hum() {
    Stop();
    if (!sound->IsPlaying()) sound->Play();
}

void HeroBeam::Stop() {
    beam->Object().SetActive(false);
}

}  // namespace App
