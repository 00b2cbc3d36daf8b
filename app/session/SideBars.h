#pragma once

#include <array>

#include "app/shell/AppState.h"
#include "engine/ui/Look.h"

namespace App {

// A bar for each side of the mouth, side by side as on every such picture. It empties while the
// side is brushed, and rests when that is done.
class SideBars final : public Widget {
public:
    // Without a number of seconds each side has its share of the time that is set now.
    void ShowBrushed(const std::array<float, SideCount>& seconds, float sideSeconds = 0);
    // Lets the side's bar pulse. NONE calms them all.
    void PointAt(Direction side);

    void OnCreated() override;
    void OnEnabled() override;

private:
    struct Bar {
        Image* Ground = nullptr;
        Image* Filled = nullptr;
        Image* Sign = nullptr;
        bool IsDone = false;
    };

    void PutBar(Direction side, int place);

    std::array<Bar, SideCount> bars;
    Direction pointedAt = Direction::NONE;
};

}  // namespace App
