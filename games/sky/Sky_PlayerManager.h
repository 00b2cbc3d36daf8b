#pragma once

#include <array>

#include "engine/physics/Body.h"
#include "engine/scene/Component.h"
#include "games/sky/SkyWorld.h"

namespace Engine {
class Collider;
}

namespace App {

class Sky_WheelController;

// How the vehicle flies: a body with two wheels that a brushing child lifts and pushes.
//
// While the brush moves, a motor spins up that carries it to the ceiling and on to the right. A
// boost makes it three times as fast; brushing too fast brakes and shakes it. When nothing moves it
// sinks to the ground and rolls out.
class Sky_PlayerManager final : public Component {
public:
    static constexpr float CruisingSpeed = 3.5f;  // units per second
    static constexpr float BoostFactor = 3;

    // What it obeys, as of the last frame.
    struct Controls {
        bool IsBrushing = false;
        bool IsTooFast = false;
        bool IsBoosted = false;
    };

    explicit Sky_PlayerManager(const SkyWorld& world) : world(world) {}

    Controls Brush;
    bool BRAKE = false;  // held for the start
    bool SOS = false;    // has to be put back onto the ground

    // Puts it down at rest, its wheels on that height.
    void RespawnPlayer(Vector3 ground);

    float GetMotorTimeRatio() const { return motorTimer / MotorMaxTime; }
    bool IsOnGround() const;
    Vector2 GetVelocity() const { return body->GetVelocity(); }
    float GetAngle() const;  // degrees, -180 to 180; above 0 with the nose up

    // For pictures and the camera.
    Vector2 GetSeenPosition() const { return body->SeenPosition(); }
    float GetSeenAngle() const { return body->SeenAngle(); }
    float GetWheelAngle(std::size_t wheel) const { return wheels[wheel]->SeenAngle(); }

    // From the middle of the body.
    static constexpr std::array<Vector2, 2> WheelPlaces{{{-0.7f, -0.62f}, {0.7f, -0.62f}}};
    static constexpr float WheelRadius = 0.34f;
    static constexpr float HalfLength = 1.3f;

    void OnCreated() override;
    void OnFixedStep() override;

private:
    static constexpr float MotorMaxTime = 1.5f;  // seconds in which it runs down

    Sky_WheelController& AddSensor(Collider& collider);
    void CustomForceToPlayer(float seconds);
    void AutoForceToPlayer(float seconds);
    void KeepBelowCeiling();
    void Shake(float seconds);

    const SkyWorld& world;
    Body* body = nullptr;
    std::array<Body*, 2> wheels{};
    std::array<Sky_WheelController*, 3> sensors{};
    float motorTimer = 0;
    float brakeTimer = 0;
    float untilShake = 0;
};

}  // namespace App
