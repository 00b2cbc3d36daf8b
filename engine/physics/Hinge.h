#pragma once

#include "engine/core/Ref.h"
#include "engine/physics/Body.h"

class b2Joint;

namespace Engine {

// Holds the body on its object to another one at a point around which both can turn, as a
// wheel to a car.
class Hinge final : public Component {
public:
    // The point is in the object's own space. Where both bodies are when the hinge is made, it fits.
    explicit Hinge(Body& other, Vector2 point = {}) : other(other), point(point) {}

    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class Body;
    friend class Physics;

    void Join();

    Ref<Body> other;
    Vector2 point;
    b2Joint* joint = nullptr;
};

}  // namespace Engine
