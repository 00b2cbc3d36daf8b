#pragma once

#include "engine/scene/GameObject.h"

namespace Engine {

// Whether an object is the root of a part of the tree or lies anywhere in it; nullptr lies nowhere.
inline bool IsBelow(const GameObject* object, const GameObject& root) {
    while (object != nullptr && object != &root) object = object->Parent();
    return object != nullptr;
}

}  // namespace Engine
