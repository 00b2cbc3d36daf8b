#pragma once

#include "games/minigames/Playground.h"
#include "games/minigames/coach/Jaws.h"

namespace App {

// The brush that shows how it is done: it lives in a glass, where it gets impatient, flies to the
// area in turn, and scrubs there while the child does.
class CoachBrush final : public Component {
public:
    CoachBrush(Playground& ground, bool isElectric) : ground(ground), isElectric(isElectric) {}

    void Rest() { isResting = true; }
    void Scrub(BrushArea area, const Jaws::BrushWay& way);

    void OnCreated() override;
    void OnFrame() override;

private:
    Playground& ground;
    const bool isElectric;
    SpriteRenderer* brush = nullptr;
    bool isResting = true;
    const char* side = "rest";
    Jaws::BrushWay way{};
    float time = 0;
    float restingSeconds = 0;
    float untilFoam = 0;
};

}  // namespace App
