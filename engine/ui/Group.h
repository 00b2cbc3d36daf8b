#pragma once

#include "engine/ui/Widget.h"

namespace Engine {

// Rules over everything on its object and below.
class Group final : public Widget {
public:
    float Alpha = 1;
    bool IsInteractable = true;  // otherwise buttons and fields rest
    bool CatchesTouches = true;  // otherwise touches go through to what lies below
};

}  // namespace Engine
