#pragma once

#include <string>

#include "engine/graphics/Material.h"
#include "engine/scene/Component.h"

namespace Engine {

class Painter;

// A component that shows something.
//
// What is drawn later covers what was drawn before: the order is that of the sorting layers,
// then the material's queue, then the order in the layer, then the place in the tree.
class Renderer : public Component {
public:
    std::string SortingLayer = "Default";  // one of the Stage's
    int OrderInLayer = 0;
    Engine::Material Material;
    // Drawn after all cameras, in pixels of the screen from its lower left corner.
    bool IsOverScreen = false;

    virtual void Draw(Painter& painter) = 0;
};

}  // namespace Engine
