#pragma once

#include "engine/core/Geometry.h"

namespace Engine {

// Takes a place straight towards a goal, as far as the distance allows. True once it is there.
inline bool MoveTowards(Vector2& place, Vector2 goal, float distance) {
    const Vector2 way = goal - place;
    const float length = way.Length();
    if (length <= distance) {
        place = goal;
        return true;
    }
    place += way * (distance / length);
    return false;
}

}  // namespace Engine
