#pragma once

#include "engine/scene/Component.h"

namespace Engine {

// Removes its object once it has been on the screen and is no longer: shots, clouds, passing cars.
//
// What counts is everything that the sprites on it and below it cover; without one, its place.
class LeavesScreen final : public Component {
public:
    void OnLateFrame() override;

private:
    bool IsSeen() const;

    bool wasSeen = false;
};

}  // namespace Engine
