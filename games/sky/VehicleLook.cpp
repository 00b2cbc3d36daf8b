/*
 * Builds the pictures and sounds of a vehicle once, then brings them up to date in each frame from
 * what the vehicle reports. The list of parts decides which pictures turn, nod or run through
 * frames, and the pointers kept at creation are what the later steps work on. Position and angle
 * are set first in a frame; animation, nodding, boost effects and motor sound come after. The
 * vehicle is only read, through a const reference.
 */
#include "games/sky/VehicleLook.h"

#include <algorithm>

#include "app/shell/GlobalSoundManager.h"
#include "engine/audio/SoundSource.h"
#include "engine/audio/Sounds.h"
#include "engine/graphics/AddPicture.h"
#include "engine/graphics/ParticleSystem.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/SpriteSequence.h"
#include "engine/scene/GameObject.h"
#include "games/sky/Sky_PlayerManager.h"

namespace App {

namespace {

constexpr int FrameCount = 8;
constexpr int FarOrder = 59;

constexpr float LowNod = -2.5f;  // degrees
constexpr float HighNod = 5;
constexpr float NodSeconds = 0.75f;

}  // namespace

void VehicleLook::OnCreated() {
    for (const VehiclePart& part : GetVehicleParts(outfit, world.IsChristmas)) {
        SpriteRenderer& picture = AddPart(part);
        switch (part.Kind) {
            case Kind::Still:
                break;
            case Kind::Head:
                head = &picture.Object();
                break;
            case Kind::Wheel:
                wheels.push_back(&picture.Object());
                break;
            case Kind::Pinwheel:
                pinwheels.push_back(&picture.Object());
                break;
            // Flag, Wing, Reindeer, Jet and Propeller end up here: they differ only in their pace,
            // which SecondsPerFrame looks up by kind.
            default:
                Animate(picture, part.Picture, part.Kind);
                break;
        }
    }
    AddWind();
    motor = &Object().Add<SoundSource>(GetSound(world.IsChristmas ? "sky/bells" : "sky/engine"));
    motor->Loops = true;
    // Silent until the first HearMotor, which sets the volume in each frame.
    motor->Volume = 0;
    motor->Play();
    // Has to come after AddWind, because Follow also moves the wind.
    Follow();
}

SpriteRenderer& VehicleLook::AddPart(const VehiclePart& part) {
    return AddPicture(Object(), GetPicture(part.Picture), part.Place, part.Order);
}

void VehicleLook::Animate(SpriteRenderer& picture, const std::string& firstFrame, Kind pace) {
    // Cuts off the one digit of the first frame, so that "sky/flag-0" becomes "sky/flag-". A name
    // with a longer number would not work here.
    const std::string name = firstFrame.substr(0, firstFrame.size() - 1);
    animations.push_back({.Picture = &picture, .Frames = GetFrames(name, FrameCount), .Pace = pace});
}

void VehicleLook::AddWind() {
    flame = &AddPart({"sky/flame-0", {-1.25f, -0.05f}, FarOrder});
    Animate(*flame, "sky/flame-0", Kind::Jet);
    flame->Object().Transform.SetScale(1.6f);
    flame->Object().SetActive(false);

    // The wind hangs on the parent, so it does not tilt with the vehicle; Follow moves it along
    // instead.
    wind = &Object().Parent()->AddChild("Wind").Add<ParticleSystem>();
    wind->Sprite = GetPicture("sky/wind");
    wind->OrderInLayer = FarOrder;
    wind->PlaysOnStart = false;
    wind->BirthArea = {1, 9};
    wind->Rate = 16;
    wind->Direction = {180, 180};
    wind->Speed = {4, 9};
    wind->LifeTime = {0.8f, 1.2f};
    wind->Size = {0.5f, 1};
    wind->StartColor = Colors::White.WithAlpha(0.7f);
}

void VehicleLook::OnFrame() {
    Follow();
    for (Animation& animation : animations) Step(animation);
    for (std::size_t i = 0; i < pinwheels.size(); ++i) {
        // From 90 degrees a second at a motor ratio of 0 up to 900 at 1; neighbours turn against
        // each other.
        const float degrees = FrameSeconds() * (90 + 810 * vehicle.GetMotorTimeRatio());
        pinwheels[i]->Transform.Rotate(i % 2 == 0 ? degrees : -degrees);
    }
    Nod();
    const bool isBoosted = vehicle.Brush.IsBoosted;
    // The flame's own active state remembers the last frame, so the wind is started and stopped
    // only when the boost changes.
    if (isBoosted != flame->Object().IsActiveItself()) {
        flame->Object().SetActive(isBoosted);
        if (isBoosted) {
            wind->Play();
        } else {
            wind->Stop();
        }
    }
    HearMotor();
}

void VehicleLook::Follow() const {
    const Vector2 position = vehicle.GetSeenPosition();
    const float angle = vehicle.GetSeenAngle();
    Object().Transform.Position = position;
    Object().Transform.SetAngle(angle);
    for (std::size_t i = 0; i < wheels.size(); ++i) {
        // Wheels are children of the body and turn with it, so its angle is taken off: a wheel at
        // 50 on a body at 20 gets 30.
        wheels[i]->Transform.SetAngle(vehicle.GetWheelAngle(i) - angle);
    }
    wind->Object().Transform.Position = position + Vector2(world.ScreenSize.X * 0.7f, -1);
}

void VehicleLook::Step(Animation& animation) const {
    const float perFrame = SecondsPerFrame(animation.Pace);
    animation.Timer += FrameSeconds();
    if (animation.Timer <= perFrame) return;
    // Keeps what is left over, but at most one picture's time. At 0.05 a timer of 0.07 leaves
    // 0.02, and a pause of a whole second leaves 0.05 instead of a long rush to catch up.
    animation.Timer = std::min(animation.Timer - perFrame, perFrame);
    // Reindeer that have nothing to do stand still.
    const bool isIdle = vehicle.IsOnGround() && !vehicle.Brush.IsBrushing;
    // They stop only at the first picture, so a stride that has begun is finished.
    if (animation.Pace == Kind::Reindeer && animation.Index == 0 && isIdle) return;
    animation.Index = (animation.Index + 1) % animation.Frames.size();
    animation.Picture->Sprite = animation.Frames[animation.Index];
}

float VehicleLook::SecondsPerFrame(Kind pace) const {
    // Full pace is reached at a velocity of 3; standing or going backwards counts as 0.
    const float speed = std::clamp(vehicle.GetVelocity().X / 3, 0.0f, 1.0f);
    const float motorShare = vehicle.GetMotorTimeRatio();
    switch (pace) {
        case Kind::Flag:
            return 0.05f / (0.75f + 1.25f * speed);
        case Kind::Jet:
            return 0.09f - 0.06f * motorShare;
        case Kind::Propeller:
            return 0.1f - 0.09f * motorShare;
        default:
            return 0.05f / (0.5f + speed);
    }
}

// The faster it goes, the faster the pilot nods.
void VehicleLook::Nod() {
    nodTime += FrameSeconds() * (0.75f + 1.25f * std::clamp(vehicle.GetVelocity().X / 3, 0.0f, 1.0f));
    // One way takes 1 s when standing and 0.375 s at full pace. Share 1 upwards and share 0
    // downwards give the same angle, so the head does not jump when it turns round.
    const float share = std::min(nodTime / NodSeconds, 1.0f);
    head->Transform.SetAngle(LowNod + (HighNod - LowNod) * (isHeadRising ? share : 1 - share));
    if (share < 1) return;
    nodTime = 0;
    isHeadRising = !isHeadRising;
}

// It rises with the motor, and higher in a boost.
void VehicleLook::HearMotor() {
    const float motorShare = vehicle.GetMotorTimeRatio();
    motor->Volume = GlobalSoundManager::GetAllowSound() ? 0.25f + 0.5f * motorShare : 0;
    const float wanted = world.IsChristmas ? 1 : 0.8f + 0.35f * motorShare + (vehicle.Brush.IsBoosted ? 0.35f : 0);
    const float step = FrameSeconds() * 0.6f;
    // Pitch moves by at most 0.6 a second: the 0.35 of a boost takes about 0.6 s. It begins at 1,
    // so the bells stay at their own pitch.
    pitch += std::clamp(wanted - pitch, -step, step);
    motor->Pitch = pitch;
}

}  // namespace App
