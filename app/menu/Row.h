#pragma once

#include "app/shell/Namespace.h"
#include "engine/ui/Place.h"

namespace App {

// A stripe from side to side, that far below the upper edge. The margin is kept left and right.
constexpr Place Row(float top, float height, float margin = 0) {
    return {.AnchorMin = Anchor::TopLeft,
            .AnchorMax = Anchor::TopRight,
            .Pivot = Anchor::Top,
            .Position = {0, -top},
            .Size = {-2 * margin, height}};
}

}  // namespace App
