#pragma once

#include "engine/ui/Widget.h"

namespace Engine {

// Shows what lies below its object only inside of it: where the object's Image is opaque, or in
// the whole upright box if it has none. Touches outside go elsewhere. Up to seven masks may lie
// in each other.
class Mask final : public Widget {
public:
    bool ShowsImage = true;  // or uses only its shape
};

}  // namespace Engine
