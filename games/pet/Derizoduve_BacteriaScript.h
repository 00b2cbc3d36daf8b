#pragma once

#include "app/shell/Namespace.h"
#include "engine/core/Event.h"
#include "engine/ui/Image.h"
#include "engine/ui/Widget.h"

namespace App {

// A bacterium on a tooth. It has to be scrubbed for a while, glows more and more, and bursts.
class Derizoduve_BacteriaScript final : public Widget {
public:
    enum class Kind { Static, Tougher, Jumping };

    explicit Derizoduve_BacteriaScript(Kind kind) : kind(kind) {}

    Event<> Gone;

    // While the brush lies on it; only a moving one cleans. True when that was enough.
    bool BrushingTooth(bool isMoving, float seconds);
    void LeaveAlone();
    bool IsClean() const { return currentdirt <= 0; }

    void OnCreated() override;
    void OnFrame() override;

private:
    void Die();

    const Kind kind;
    float currentdirt = 3;
    float glow = 0;
    float dying = 0;
    float hopcountdown = 3;
    int deathFrame = -1;
    bool isGone = false;
    Image* glowbacteria = nullptr;
    Image* body = nullptr;
};

}  // namespace App
