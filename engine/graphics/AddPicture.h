#pragma once

#include <utility>

#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/GameObject.h"

namespace Engine {

// Puts a picture into the scene as a part of another thing, which takes it along. What has a higher
// order covers the others.
inline SpriteRenderer& AddPicture(GameObject& whole, Sprite picture, Vector2 position, int order = 0) {
    GameObject& object = whole.AddChild();
    object.Transform.Position = position;
    SpriteRenderer& shown = object.Add<SpriteRenderer>(std::move(picture));
    shown.OrderInLayer = order;
    return shown;
}

}  // namespace Engine
