#pragma once

#include <functional>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/scene/Component.h"

class b2Body;

namespace Engine {

// Makes its object, with the colliders on it and below, take part in physics.
//
// A dynamic body falls, rolls and bounces, and moves its object. A kinematic one goes where the
// object is put, pushes nothing and cannot be pushed; its colliders only notice what they touch.
// Colliders without a body stand still, and notice bodies but not each other.
class Body final : public Component {
public:
    enum class Kind { Dynamic, Kinematic };

    explicit Body(Kind kind = Kind::Dynamic) : kind(kind) {}

    float Mass = 1;
    float Inertia = 0;  // how hard it is to turn; 0: as its colliders and its mass make it
    float GravityScale = 1;
    float Drag = 0;
    float AngularDrag = 0.05f;

    Vector2 GetVelocity() const;
    void SetVelocity(Vector2 unitsPerSecond);
    float GetAngularVelocity() const;  // degrees per second, counter-clockwise
    void SetAngularVelocity(float degreesPerSecond);

    // Frames come between steps, so pictures and cameras that follow a body look here, between its
    // places at the last two steps. The object itself stays where the last step has put it.
    Vector2 SeenPosition() const;
    float SeenAngle() const;  // degrees

    // Forces and torques act for one step, impulses change the movement at once. What the builder
    // of the object asks for happens at the first step.
    void AddForce(Vector2 force);
    void AddImpulse(Vector2 impulse);
    void AddTorque(float torque);
    void AddTurnImpulse(float impulse);

    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class Collider;
    friend class Hinge;
    friend class Physics;

    template <typename Action>
    void Push(Action push);

    // Before a step: takes over where the object was put, then how heavy it is with its colliders.
    void FollowObject();
    void TakeSettings();
    void NotePlace();
    // After a step.
    void MoveObject();

    const Kind kind;
    b2Body* simulated = nullptr;
    bool isWeighed = false;                            // with its colliders
    std::vector<std::function<void(b2Body&)>> pushes;  // from the time before that
    Matrix place;                                      // where the object was last seen or put
    Vector2 positionBefore;                            // the last step
    float angleBefore = 0;                             // in radians
};

}  // namespace Engine
