#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/core/Geometry.h"

namespace Engine {

class Canvas;
class GameObject;

// An object of the interface as it is to be seen.
struct SeenObject {
    GameObject* Object;
    const Engine::Canvas* Canvas;
    Rect Area;         // of its text, or else its box, in pixels of the screen
    bool IsInMask;     // which leaves only this area of it
    std::string Text;  // empty without a label
};

// Everything on the screen that nothing covers, in drawing order. Whoever seeks something says so: telling what is
// covered takes most of the time.
std::vector<SeenObject> LookAt(const std::function<bool(const SeenObject&)>& isSought = {});

}  // namespace Engine
