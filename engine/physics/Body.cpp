/*
 * Ties an object to a Box2D body and carries movement both ways. Before a step, FollowObject takes
 * over where the object was put, and TakeSettings applies weight, damping and waiting pushes;
 * after it, MoveObject writes the result back to the object. Velocities, forces and impulses go
 * through Push, which acts on the weighed body or queues. Box2D's angles are in radians, the
 * public ones in degrees.
 */
#include "engine/physics/Body.h"

#include <box2d/box2d.h>

#include <algorithm>
#include <utility>

#include "engine/physics/Collider.h"
#include "engine/physics/Hinge.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Pose.h"

namespace Engine {

// Box2D reports no contact between two kinematic bodies, nor between one and a wall. So ours are
// dynamic ones that fall nowhere and whose colliders are in nobody's way.
void Body::OnEnabled() {
    place = Object().ToWorld();
    const Pose pose(place);
    b2BodyDef made;
    made.type = b2_dynamicBody;
    made.position = ToBox(pose.Position);
    made.angle = pose.Angle;
    made.fixedRotation = kind == Kind::Kinematic;
    Physics& physics = Physics::Current();
    simulated = physics.world->CreateBody(&made);
    isWeighed = false;
    // Without this, SeenPosition would slide in from the origin until the first step.
    NotePlace();
    physics.bodies.push_back(this);
}

// DestroyBody also frees the fixtures and joints on the body, so colliders and hinges must let go
// of theirs first. A collider left without a carrier builds itself anew at its next FollowObject.
void Body::OnDisabled() {
    Physics& physics = Physics::Current();
    for (Collider* collider : physics.colliders) {
        if (collider->carrier == simulated) collider->RemoveFixtures();
    }
    for (Hinge* hinge : physics.hinges) {
        if (hinge->other == this || &hinge->Object() == &Object()) hinge->joint = nullptr;
    }
    std::erase(physics.bodies, this);
    physics.world->DestroyBody(simulated);
    simulated = nullptr;
}

void Body::FollowObject() {
    const Matrix now = Object().ToWorld();
    // MoveObject keeps the very matrix it produced, so for a dynamic body a difference means that
    // something else moved the object.
    if (now == place) return;
    place = now;
    const Pose pose(place);
    simulated->SetTransform(ToBox(pose.Position), pose.Angle);
}

void Body::TakeSettings() {
    simulated->SetGravityScale(kind == Kind::Kinematic ? 0 : GravityScale);
    simulated->SetLinearDamping(Drag);
    simulated->SetAngularDamping(AngularDrag);
    if (Mass > 0 && (simulated->GetMass() != Mass || Inertia > 0)) {
        simulated->ResetMassData();
        b2MassData mass;
        simulated->GetMassData(&mass);
        // Inertia from the fixtures grows with the mass: a 2 by 1 box weighs 2 by itself, so Mass
        // 4 doubles it. Without any, Mass stands in.
        mass.I = mass.I > 0 ? mass.I * Mass / mass.mass : Mass;
        // b2MassData counts around the body's origin, and Box2D takes the shift to the centre off
        // again: with Mass 1, centre (0.5, 0) and Inertia 4, this passes 4.25 and leaves 4.
        if (Inertia > 0) mass.I = Inertia + Mass * b2Dot(mass.center, mass.center);
        mass.mass = Mass;
        simulated->SetMassData(&mass);
    }
    isWeighed = true;
    for (const auto& push : std::exchange(pushes, {})) push(*simulated);
}

template <typename Action>
void Body::Push(Action push) {
    if (kind == Kind::Kinematic) return;
    if (simulated == nullptr) {
        // A push on a body that is switched off is dropped, not kept for later.
        if (IsEnabled() && Object().IsActiveOrNew()) pushes.push_back(push);
        return;
    }
    // An impulse divides by the mass, so the fixtures and Mass must be in place before it acts.
    if (!isWeighed || simulated->GetMass() != Mass) Physics::Current().FollowObjects();
    push(*simulated);
}

void Body::NotePlace() {
    positionBefore = FromBox(simulated->GetPosition());
    angleBefore = simulated->GetAngle();
}

void Body::MoveObject() {
    if (kind == Kind::Kinematic) return;
    GameObject& object = Object();
    const Vector3 before = object.WorldPosition();
    object.SetWorldPosition({FromBox(simulated->GetPosition()), before.Z});
    // Transform holds the angle relative to the parent: 90 degrees in the world under a parent at
    // 30 becomes 60.
    const float parentAngle = object.Parent() != nullptr ? Pose(object.Parent()->ToWorld()).Angle : 0;
    object.Transform.SetAngle(ToDegrees(simulated->GetAngle() - parentAngle));
    place = object.ToWorld();
}

Vector2 Body::GetVelocity() const {
    return simulated != nullptr ? FromBox(simulated->GetLinearVelocity()) : Vector2();
}

void Body::SetVelocity(Vector2 unitsPerSecond) {
    Push([unitsPerSecond](b2Body& body) { body.SetLinearVelocity(ToBox(unitsPerSecond)); });
}

float Body::GetAngularVelocity() const {
    return simulated != nullptr ? ToDegrees(simulated->GetAngularVelocity()) : 0;
}

void Body::SetAngularVelocity(float degreesPerSecond) {
    Push([degreesPerSecond](b2Body& body) { body.SetAngularVelocity(ToRadians(degreesPerSecond)); });
}

Vector2 Body::SeenPosition() const {
    if (simulated == nullptr) return Object().WorldPosition().Flat();
    // From 2 to 3 with a quarter of the step gone, this gives 2.25.
    return positionBefore + (FromBox(simulated->GetPosition()) - positionBefore) * Physics::ShareOfStep();
}

float Body::SeenAngle() const {
    if (simulated == nullptr) return ToDegrees(Pose(Object().ToWorld()).Angle);
    return ToDegrees(angleBefore + (simulated->GetAngle() - angleBefore) * Physics::ShareOfStep());
}

void Body::AddForce(Vector2 force) {
    Push([force](b2Body& body) { body.ApplyForceToCenter(ToBox(force), true); });
}

void Body::AddImpulse(Vector2 impulse) {
    Push([impulse](b2Body& body) { body.ApplyLinearImpulseToCenter(ToBox(impulse), true); });
}

void Body::AddTorque(float torque) {
    Push([torque](b2Body& body) { body.ApplyTorque(torque, true); });
}

void Body::AddTurnImpulse(float impulse) {
    Push([impulse](b2Body& body) { body.ApplyAngularImpulse(impulse, true); });
}

}  // namespace Engine
