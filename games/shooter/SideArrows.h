#pragma once

#include <array>
#include <vector>

#include "app/shell/AppState.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/GameObject.h"

namespace App {

// A row of arrows at each edge of the screen, which go out one by one as that side is brushed.
class SideArrows final : public Component {
public:
    SideArrows(const Rect& area, Color tint) : area(area), tint(tint) {}

    // What is left of each side, from 0 to 1.
    void SetValues(const std::array<float, SideCount>& values);

    void OnCreated() override;

private:
    const Rect area;
    const Color tint;
    std::array<std::vector<SpriteRenderer*>, SideCount> rows;
};

}  // namespace App
