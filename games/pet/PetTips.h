#pragma once

#include <vector>

#include "app/shell/ToolTipSystem.h"

namespace App {

// Tips about the pet's home. Each is shown once on a phone, for all children, and has a number by which
// that is remembered.
struct PetTip {
    int Number;
    Ref<Box> Target;
    ToolTipSystem::maskShape Shape = ToolTipSystem::maskShape::SQUARE;
};

bool WasTipShown(int number);
void NoteTip(int number);

// Those that are new, unless another tip is on the screen. Forced, all of them.
void ShowTips(const std::vector<PetTip>& tips, bool force = false);

}  // namespace App
