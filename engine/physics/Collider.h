#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/Event.h"
#include "engine/physics/Shape.h"
#include "engine/scene/Component.h"

class b2Body;
class b2Fixture;
class b2Shape;

namespace Engine {

// A shape that touches others.
//
//     star.Add<Collider>(CircleShape{0.3f}).Entered.Add(this, &Star::Collect);
//
// It belongs to the nearest Body on its object or above. The events name the other collider,
// whose Object() has the name, tag and layer. One that is switched off, or whose object goes,
// leaves at once; the others come with the physics steps: first what was left, then what was
// entered, then what goes on.
class Collider final : public Component {
public:
    explicit Collider(Shape shape, bool isTrigger = false) : IsTrigger(isTrigger), shape(std::move(shape)) {}

    bool IsTrigger;  // notices others without being in their way
    float Friction = 0.4f;
    float Bounciness = 0;

    Event<Collider&> Entered;
    Event<Collider&> Stayed;
    Event<Collider&> Left;

    void SetShape(Shape replacement);

    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class Body;
    friend class Physics;

    void FollowObject();
    void Build(b2Body& on, const Matrix& within);
    void AddFixture(const b2Shape& part);
    void RemoveFixtures();

    Shape shape;
    std::uint64_t number = 0;
    b2Body* ownBody = nullptr;  // while there is no Body
    b2Body* carrier = nullptr;  // has the fixtures
    Matrix builtWithin;
    bool isShapeNew = true;
    std::vector<b2Fixture*> fixtures;
};

}  // namespace Engine
