/*
 * Turns finger positions and movements into the coordinates of the box, and asks the object and
 * its parents whether the area may be used.
 */
#include "engine/ui/TouchArea.h"

#include "engine/ui/Group.h"

namespace Engine {

Vector2 TouchArea::WayOf(const Finger& finger) const {
    // Converts both ends and subtracts, as FromScreen takes a position and not a movement.
    return ToBox(finger) - GetBox().FromScreen(finger.Position - finger.Movement);
}

bool TouchArea::CanBeUsed() const {
    if (!IsInteractable || !IsEnabled()) return false;
    for (const GameObject* object = &Object(); object != nullptr; object = object->Parent()) {
        const Group* group = object->Get<Group>();
        if (group != nullptr && group->IsEnabled() && !group->IsInteractable) return false;
    }
    return true;
}

}  // namespace Engine
