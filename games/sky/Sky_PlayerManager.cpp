/*
 * Builds a vehicle from a hull and hinged wheels and drives it by forces in each fixed step. The
 * brush state and BRAKE first fill or empty the motor timer; its ratio then sets the push and
 * lift, after which drag, walls, ceiling and righting torque are applied, and shaking comes last.
 * Sensors on the hull and wheels tell whether anything touches the ground. They also raise SOS,
 * which stays set until RespawnPlayer clears it.
 */
#include "games/sky/Sky_PlayerManager.h"

#include <algorithm>
#include <cmath>

#include "engine/physics/Collider.h"
#include "engine/physics/Hinge.h"
#include "engine/scene/GameObject.h"
#include "games/sky/Sky_WheelController.h"

namespace App {

namespace {

constexpr float BodyMass = 1;
constexpr float WheelMass = 0.15f;
constexpr float Inertia = 4;  // or it would somersault

constexpr float MostBrakeTime = 3;
constexpr float LeftWall = -10;
constexpr float SecondsBetweenShakes = 1;
constexpr float ShakeImpulse = 15;

// The reindeer pull upwards, but never onto the back.
constexpr float SleighLift = 0.6f;
constexpr float SleighLiftOnGround = 1;
constexpr float SteepestPull = 10;  // degrees

}  // namespace

void Sky_PlayerManager::OnCreated() {
    GameObject& hull = Object().AddChild("Body");
    Collider& shell = hull.Add<Collider>(BoxShape{{2.1f, 0.7f}});
    body = &hull.Add<Body>();
    body->Mass = BodyMass;
    body->Inertia = Inertia;
    sensors[0] = &AddSensor(shell);
    for (std::size_t i = 0; i < wheels.size(); ++i) {
        GameObject& wheel = hull.AddChild("Wheel");
        wheel.Transform.Position = WheelPlaces[i];
        Collider& rim = wheel.Add<Collider>(CircleShape{WheelRadius});
        wheels[i] = &wheel.Add<Body>();
        wheels[i]->Mass = WheelMass;
        wheel.Add<Hinge>(*body);
        sensors[i + 1] = &AddSensor(rim);
    }
}

Sky_WheelController& Sky_PlayerManager::AddSensor(Collider& collider) {
    auto& sensor = collider.Object().Add<Sky_WheelController>(collider);
    sensor.RedAlert.Add(this, [this] { SOS = true; });
    return sensor;
}

void Sky_PlayerManager::RespawnPlayer(Vector3 ground) {
    SOS = false;
    GameObject& hull = body->Object();
    hull.Transform.SetAngle(0);
    // Lifts the hull so that the wheels just touch the ground: with a wheel place of -0.5 and a
    // radius of 0.4 the hull is 0.9 above it and the wheel's centre 0.4.
    hull.SetWorldPosition(ground + Vector3(0, WheelRadius - WheelPlaces[0].Y));
    for (std::size_t i = 0; i < wheels.size(); ++i) wheels[i]->Object().Transform.Position = WheelPlaces[i];
    // Without this the parts would carry the speed and spin from before into the new start.
    for (Body* part : {body, wheels[0], wheels[1]}) {
        part->SetVelocity({});
        part->SetAngularVelocity(0);
    }
}

bool Sky_PlayerManager::IsOnGround() const {
    return std::ranges::any_of(sensors, &Sky_WheelController::IsOnGround);
}

float Sky_PlayerManager::GetAngle() const {
    // Brings the angle into the range from -180 to 180, which the comparisons below rely on; 350
    // becomes -10.
    return std::remainder(body->Object().Transform.GetAngle(), 360.0f);
}

void Sky_PlayerManager::OnFixedStep() {
    const float seconds = FixedSeconds();
    if (!BRAKE && Brush.IsBrushing) {
        // Fills five times as fast as it empties, so short pauses in brushing cost little lift.
        motorTimer = std::min(motorTimer + 5 * seconds, MotorMaxTime);
    } else {
        motorTimer = std::max(motorTimer - seconds, 0.0f);
    }
    CustomForceToPlayer(seconds);
    AutoForceToPlayer(seconds);
    Shake(seconds);
}

void Sky_PlayerManager::CustomForceToPlayer(float seconds) {
    const Vector2 velocity = body->GetVelocity();
    const float height = body->Object().WorldPosition().Y;
    const float motor = GetMotorTimeRatio();
    const bool isOnGround = IsOnGround();
    const float boost = Brush.IsBoosted ? BoostFactor : 1;

    Vector2 force{25 * std::clamp(height / world.PlayerMaxAltitude, 0.0f, 1.0f) + 75 * boost * motor, 0};
    const float excess = std::abs(velocity.X) - CruisingSpeed * boost;
    // Replaces the push instead of adding to it: the further above cruising speed, the harder it
    // is held back.
    if (excess > 0) force.X = -100 * std::copysign(excess, velocity.X);
    if (isOnGround) {
        brakeTimer = std::min(brakeTimer + seconds, MostBrakeTime);
        // The longer it is on the ground, the stronger the brake, up to 300 times the speed after
        // three seconds.
        force.X -= 100 * brakeTimer * velocity.X;
    } else {
        brakeTimer = std::max(brakeTimer - 5 * seconds, 0.0f);
    }
    // Comes after push and ground brake because it overrides both.
    if (Brush.IsTooFast) force.X = -100 * velocity.X;

    if (height < world.PlayerMaxAltitude && motor > 0) force.Y = 750 + 1000 * motor;
    if (velocity.Y < 0) force.Y -= 100 * velocity.Y;  // it lands softly
    body->AddForce(force * seconds);

    const bool canLift = world.IsChristmas && !BRAKE && !Brush.IsTooFast && GetAngle() < SteepestPull;
    // While not falling, the force passes 1000 only with a motor ratio above 0.25.
    if (canLift && !isOnGround && force.Y > 1000) body->AddTurnImpulse(SleighLift);
    if (canLift && isOnGround) body->AddTurnImpulse(SleighLiftOnGround);
}

void Sky_PlayerManager::AutoForceToPlayer(float seconds) {
    const float angle = GetAngle();
    if (IsOnGround()) {
        body->Drag = 0.4f;
        body->AngularDrag = 0.8f;
        if (BRAKE) body->SetVelocity({0, body->GetVelocity().Y});
    } else {
        body->Drag = 0.02f;
        // The more it is tilted, the more its turning is damped: 0.04 when level, 1.84 at 45
        // degrees.
        body->AngularDrag = 0.04f + 0.04f * std::abs(angle);
        KeepBelowCeiling();
    }
    GameObject& hull = body->Object();
    if (hull.Transform.Position.X < LeftWall) hull.Transform.Position.X = LeftWall;
    // Between 45 degrees up and down nothing pulls.
    if (angle > 45 || angle < -90) body->AddTorque(-720 * seconds);
    // Below -90 the torque above keeps its sign, so the vehicle turns on over its back and comes
    // down from 180 to 45. Only between -90 and -45 is it turned straight back.
    if (angle > -90 && angle < -45) body->AddTorque(720 * seconds);
}

void Sky_PlayerManager::KeepBelowCeiling() {
    Vector3& place = body->Object().Transform.Position;
    if (place.Y <= world.PlayerMaxAltitude) return;
    place.Y = world.PlayerMaxAltitude;
    // The wheels lose their upward speed too, or they would push the hull up again through the
    // hinges.
    for (Body* part : {body, wheels[0], wheels[1]}) {
        const Vector2 velocity = part->GetVelocity();
        part->SetVelocity({velocity.X, std::min(velocity.Y, 0.0f)});
    }
}

void Sky_PlayerManager::Shake(float seconds) {
    untilShake -= seconds;
    if (!Brush.IsTooFast || untilShake > 0) return;
    untilShake = SecondsBetweenShakes;
    // The jolt goes against the present tilt, so that repeated shakes do not add up to a
    // somersault. The wait runs on between spells of fast brushing, so a new spell can start with
    // a shake at once.
    body->AddTurnImpulse(GetAngle() > 0 ? -ShakeImpulse : ShakeImpulse);
}

}  // namespace App
