#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace Engine {

// The whole of a jointed figure, whose sprites and limbs lie below its object. It is built
// facing right.
class Figure final : public Component {
public:
    void SetFacingLeft(bool isLeft);
    bool IsFacingLeft() const;

    // Puts every part on that layer.
    void SetSortingLayer(const std::string& layer);
};

}  // namespace Engine
