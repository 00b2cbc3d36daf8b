#pragma once

#include "engine/core/Event.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Component.h"
#include "games/sky/SkyWorld.h"

namespace App {

// Notices whether a part of the vehicle, a wheel or its belly, touches the ground; and whether it
// has fallen through.
class Sky_WheelController final : public Component {
public:
    explicit Sky_WheelController(Collider& collider) {
        collider.Entered.Add(this, &Sky_WheelController::Touch);
        collider.Stayed.Add(this, &Sky_WheelController::Touch);
    }

    Event<> RedAlert;  // fallen through

    bool IsOnGround() const { return isOnGround; }

    // Contacts come after the steps, so what is touched counts until a step has passed without one.
    void OnFixedStep() override { isOnGround = std::exchange(hasTouched, false); }

private:
    void Touch(Collider& other) {
        if (other.Object().Layer == SkyWorld::GroundLayer) isOnGround = hasTouched = true;
        if (other.Object().Layer == SkyWorld::UndergroundLayer) RedAlert.Raise();
    }

    bool isOnGround = false;
    bool hasTouched = false;
};

}  // namespace App
