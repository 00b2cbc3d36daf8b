#pragma once

#include "app/shell/Namespace.h"
#include "engine/core/Geometry.h"
#include "engine/graphics/Color.h"
#include "engine/graphics/Sprite.h"

namespace Engine {
class GameObject;
}

namespace App {

// Small pictures that fly apart from a place below that object, and are gone a moment later.
void ShowSparks(GameObject& parent, Vector2 position, const Sprite& picture, Color tint, int count = 12,
                float size = 1);

// One rocket, somewhere in the upper part of the area.
void ShowFirework(GameObject& parent, const Rect& area);

// Confetti that falls all over the area, for as long as a child cheers.
void ShowConfetti(GameObject& parent, const Rect& area);

// A Nubo token that a child has earned: it pops up, turns, and flies to the picture's upper edge.
void ShowToken(GameObject& parent, Vector2 position, float top);

}  // namespace App
