#pragma once

#include "engine/graphics/Sprite.h"

// White shapes for tinting, sharp at every size.
namespace Engine::Shapes {

// A square that keeps its round corners when it is stretched.
Sprite Rounded(float radius);
// Only its edge.
Sprite Frame(float radius, float width);
// The soft shadow of such a square, which reaches that far beyond it.
Sprite Shadow(float radius, float reach);
Sprite Circle();

enum class Icon { Check, Cross, Left, Right, Down, Star, Heart };
Sprite Of(Icon icon);

}  // namespace Engine::Shapes
