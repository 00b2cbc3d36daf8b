#pragma once

#include <compare>
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/core/Ref.h"

class b2World;

namespace Engine {

class Body;
class Collider;
class Hinge;

// The world in which bodies fall and colliders touch, stepped by the main loop.
//
// There is one at a time; make it before the Scene, which needs it to the end. Objects may be
// moved at will: what they touch then is found at the next step.
class Physics final : public Tracked {
public:
    Physics();
    ~Physics();

    static Physics& Current();

private:
    friend class Body;
    friend class Collider;
    friend class Hinge;

    struct Pair {
        Collider* First;
        Collider* Second;
        std::uint64_t FirstNumber;
        std::uint64_t SecondNumber;

        auto operator<=>(const Pair& other) const {
            if (const auto order = FirstNumber <=> other.FirstNumber; order != 0) return order;
            return SecondNumber <=> other.SecondNumber;
        }
        bool operator==(const Pair& other) const { return (*this <=> other) == 0; }
    };

    // How far this frame lies behind the last step, as a share of the time between two.
    static float ShareOfStep();
    void FollowObjects();
    void Step();
    void FindTouching();
    void RaiseContacts();
    static void RaiseLeft(const Pair& pair);
    // Ends all that the collider touches.
    void Leave(const Collider& collider);

    std::unique_ptr<b2World> world;
    std::vector<Body*> bodies;
    std::vector<Collider*> colliders;
    std::vector<Hinge*> hinges;
    std::uint64_t collidersMade = 0;
    std::vector<Pair> found;     // by the last step
    std::vector<Pair> touching;  // what the colliders have been told
};

}  // namespace Engine
