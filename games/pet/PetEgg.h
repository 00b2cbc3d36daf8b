#pragma once

#include "app/shell/Namespace.h"
#include "engine/core/Event.h"
#include "engine/ui/Image.h"
#include "engine/ui/Widget.h"

namespace App {

class Derizoduve_HeartEffects;
class StrokeArea;

// The pet before it hatches. A finger that rubs it makes it rock, and hearts rise.
class PetEgg final : public Widget {
public:
    // Where it feels a finger.
    StrokeArea& GetShell() const { return *shell; }

    // From 0, whole, to the one that is about to burst.
    void ShowStage(int stage);

    void OnCreated() override;
    void OnFrame() override;

private:
    Image* egg = nullptr;
    Derizoduve_HeartEffects* hearts = nullptr;
    StrokeArea* shell = nullptr;
    float untilRest = 0;    // of the hearts
    float restSeconds = 0;  // since it was stroked
};

}  // namespace App
