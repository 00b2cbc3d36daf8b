#pragma once

#include "engine/graphics/Color.h"
#include "engine/graphics/Material.h"
#include "engine/ui/Widget.h"

namespace Engine {

class Painter;

// A widget that shows something in its box. What comes later in the tree lies above.
class Graphic : public Widget {
public:
    Color Tint;
    Engine::Material Material;
    // Touches end here instead of going through to what lies below.
    bool CatchesTouches = false;

    // The tint and the material are its own, changed by the groups and masks around it.
    virtual void Draw(Painter& painter, const Matrix& place, Color tint, const Engine::Material& material) = 0;
};

}  // namespace Engine
