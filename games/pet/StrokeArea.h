#pragma once

#include "engine/core/Event.h"
#include "engine/ui/Widget.h"
#include "games/pet/Rubbing.h"

namespace App {

// Feels a finger that strokes its box, and not one that only rests there.
class StrokeArea final : public Widget {
public:
    explicit StrokeArea(float memorySeconds) : rubbing(memorySeconds) {}

    // The seconds of each frame in which it is stroked.
    Event<float> Stroked;
    bool IsStroked() const { return isStroked; }

    void OnCreated() override;
    void OnFrame() override;
    void OnDisabled() override { isTouched = isStroked = false; }

private:
    Rubbing rubbing;
    Vector2 place;
    bool isTouched = false;
    bool isStroked = false;
};

}  // namespace App
