#pragma once

#include <array>
#include <vector>

#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/Component.h"
#include "games/sky/SkyWorld.h"
#include "games/sky/VehicleParts.h"

namespace Engine {
class ParticleSystem;
class SoundSource;
}  // namespace Engine

namespace App {

class Sky_PlayerManager;

// What is seen and heard of the vehicle: its parts, each moving in its own way, the pilot who nods,
// the motor, and the wind of a boost. It follows the body smoothly, and never moves it.
class VehicleLook final : public Component {
public:
    VehicleLook(const SkyWorld& world, const Sky_PlayerManager& vehicle, Outfit outfit)
        : world(world), vehicle(vehicle), outfit(outfit) {}

    void OnCreated() override;
    void OnFrame() override;

private:
    using Kind = enum VehiclePart::Kind;
    // One that shows one picture after the other.
    struct Animation {
        SpriteRenderer* Picture;
        std::vector<Sprite> Frames;
        Kind Pace;
        std::size_t Index = 0;
        float Timer = 0;
    };

    SpriteRenderer& AddPart(const VehiclePart& part);
    void Animate(SpriteRenderer& picture, const std::string& firstFrame, Kind pace);
    void AddWind();

    void Follow() const;
    void Step(Animation& animation) const;
    float SecondsPerFrame(Kind pace) const;
    void Nod();
    void HearMotor();

    const SkyWorld& world;
    const Sky_PlayerManager& vehicle;
    const Outfit outfit;
    std::vector<GameObject*> wheels;
    std::vector<GameObject*> pinwheels;
    std::vector<Animation> animations;
    GameObject* head = nullptr;
    float nodTime = 0;
    bool isHeadRising = true;
    SpriteRenderer* flame = nullptr;  // of a boost
    ParticleSystem* wind = nullptr;
    SoundSource* motor = nullptr;
    float pitch = 1;
};

}  // namespace App
