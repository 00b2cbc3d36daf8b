/*
 * Links two bodies with a revolute joint, which Join makes as soon as both are simulated;
 * Physics::FollowObjects keeps trying before its steps.
 */
#include "engine/physics/Hinge.h"

#include <box2d/box2d.h>

#include "engine/physics/Physics.h"
#include "engine/physics/Pose.h"

namespace Engine {

void Hinge::OnEnabled() {
    Physics::Current().hinges.push_back(this);
}

void Hinge::OnDisabled() {
    Physics& physics = Physics::Current();
    if (joint != nullptr) physics.world->DestroyJoint(std::exchange(joint, nullptr));
    std::erase(physics.hinges, this);
}

void Hinge::Join() {
    const Body* body = Object().Get<Body>();
    if (joint != nullptr || body == nullptr || body->simulated == nullptr || !other || other->simulated == nullptr)
        return;
    b2RevoluteJointDef made;
    // Initialize derives both local anchors from where the bodies are now, so they must have
    // followed their objects already.
    made.Initialize(other->simulated, body->simulated, ToBox((Object().ToWorld() * point).Flat()));
    joint = Physics::Current().world->CreateJoint(&made);
}

}  // namespace Engine
