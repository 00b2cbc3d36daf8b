/*
 * Runs the Box2D world from two phases of the main loop. Step brings bodies, colliders and hinges
 * up to date, advances the world, moves the objects and lists the touching pairs in found.
 * RaiseContacts later compares found with touching, which holds what the colliders were already
 * told, and raises the events. Leave cuts in between when a collider is switched off.
 */
#include "engine/physics/Physics.h"

#include <box2d/box2d.h>

#include <algorithm>
#include <iterator>

#include "engine/core/Loop.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Hinge.h"
#include "engine/physics/Pose.h"

namespace Engine {

namespace {

Physics* current = nullptr;

}  // namespace

Physics::Physics() : world(std::make_unique<b2World>(b2Vec2(0, -9.81f))) {
    current = this;
    world->SetAllowSleeping(false);  // what rests must go on being noticed
    Loop::Current().On(Phase::Physics).Add(this, &Physics::Step);
    Loop::Current().On(Phase::Contacts).Add(this, &Physics::RaiseContacts);
}

Physics::~Physics() {
    current = nullptr;
}

Physics& Physics::Current() {
    return *current;
}

// Steps are due at whole multiples of their length.
float Physics::ShareOfStep() {
    // With steps of 20 ms, a game time of 50 ms gives 10 / 20 = 0.5.
    return Seconds(Loop::Current().GameTime() % Loop::FixedStep) / Seconds(Loop::FixedStep);
}

// The order matters: new fixtures change a body's mass, so settings come after colliders, and
// joints need bodies that are in place. Body::Push calls this between steps too.
void Physics::FollowObjects() {
    for (Body* body : bodies) body->FollowObject();
    for (Collider* collider : colliders) collider->FollowObject();
    for (Body* body : bodies) body->TakeSettings();
    for (Hinge* hinge : hinges) hinge->Join();
}

void Physics::Step() {
    FollowObjects();
    // Comes after FollowObjects, so a body put elsewhere is not shown sliding there.
    for (Body* body : bodies) body->NotePlace();
    world->Step(Seconds(Loop::FixedStep), 8, 3);
    // Parents first, as they were made: moving one takes its children along.
    for (Body* body : bodies) body->MoveObject();
    FindTouching();
}

void Physics::FindTouching() {
    found.clear();
    for (b2Contact* contact = world->GetContactList(); contact != nullptr; contact = contact->GetNext()) {
        // Box2D also lists contacts whose bounding boxes merely overlap.
        if (!contact->IsTouching()) continue;
        const auto colliderOf = [](b2Fixture* fixture) {
            return reinterpret_cast<Collider*>(fixture->GetUserData().pointer);
        };
        Collider* first = colliderOf(contact->GetFixtureA());
        Collider* second = colliderOf(contact->GetFixtureB());
        // Gives a pair the same form whichever fixture Box2D names first.
        if (first->number > second->number) std::swap(first, second);
        found.push_back({first, second, first->number, second->number});
    }
    // An edge of many pieces counts once.
    std::ranges::sort(found);
    found.erase(std::ranges::unique(found).begin(), found.end());
}

void Physics::RaiseContacts() {
    std::vector<Pair> left;
    std::vector<Pair> entered;
    std::vector<Pair> stayed;
    // The set algorithms need both lists sorted. With touching {1-2, 1-3} and found {1-3, 2-3},
    // 1-2 is left, 2-3 entered and 1-3 stayed.
    std::ranges::set_difference(touching, found, std::back_inserter(left));
    std::ranges::set_difference(found, touching, std::back_inserter(entered));
    std::ranges::set_intersection(found, touching, std::back_inserter(stayed));

    // What is told may switch off or destroy colliders whose turn comes later.
    const auto isOn = [](const Pair& pair) {
        // Switching off sets the number to 0 and switching on gives a new one, so an old pair no
        // longer matches.
        return pair.First->number == pair.FirstNumber && pair.Second->number == pair.SecondNumber;
    };
    for (const Pair& pair : left) {
        // Nothing is erased when Leave, called from an earlier handler, has already told this
        // pair.
        if (std::erase(touching, pair) != 0) RaiseLeft(pair);
    }
    for (const Pair& pair : entered) {
        if (!isOn(pair)) continue;
        // Noted before the events, so that a handler that switches one of the two off makes Leave
        // report the pair as left.
        touching.insert(std::ranges::upper_bound(touching, pair), pair);
        pair.First->Entered.Raise(*pair.Second);
        if (isOn(pair)) pair.Second->Entered.Raise(*pair.First);
    }
    for (const Pair& pair : stayed) {
        if (isOn(pair)) pair.First->Stayed.Raise(*pair.Second);
        if (isOn(pair)) pair.Second->Stayed.Raise(*pair.First);
    }
}

void Physics::RaiseLeft(const Pair& pair) {
    if (pair.First->Object().IsActive()) pair.First->Left.Raise(*pair.Second);
    if (pair.Second->Object().IsActive()) pair.Second->Left.Raise(*pair.First);
}

void Physics::Leave(const Collider& collider) {
    const auto isPart = [&](const Pair& pair) { return pair.First == &collider || pair.Second == &collider; };
    std::erase_if(found, isPart);
    std::vector<Pair> left;
    std::ranges::copy_if(touching, std::back_inserter(left), isPart);
    // Taken out before the events, because their handlers may come back here.
    std::erase_if(touching, isPart);
    for (const Pair& pair : left) RaiseLeft(pair);
}

}  // namespace Engine
