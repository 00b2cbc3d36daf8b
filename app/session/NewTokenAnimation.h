#pragma once

#include "app/shell/Namespace.h"
#include "engine/scene/GameObject.h"

namespace App {

// Lets a token turn like a coin that stands on its edge, so that children see it is there to be taken.
class NewTokenAnimation final : public Component {
public:
    void OnFrame() override {
        constexpr float DegreesPerSecond = 200;
        angle += DegreesPerSecond * FrameSeconds();
        Object().Transform.Rotation = Quaternion::Around({0, 1, 0}, angle);
    }

private:
    float angle = 0;
};

}  // namespace App
