#include "engine/ui/TouchArea.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Group.h"

namespace Engine {

Vector2 TouchArea::ToBox(const Finger& finger) const {
    const Canvas* canvas = Object().GetAbove<Canvas>();
    return canvas != nullptr ? canvas->ToBox(finger.Position, GetBox()) : finger.Position;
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
