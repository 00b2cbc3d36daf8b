#pragma once

#include <string>

#include "engine/graphics/Sprite.h"
#include "engine/ui/Look.h"

// What several pages of the gallery use.
namespace Engine {

// A friendly tooth of 100 by 110 pixels.
Sprite Tooth();

// The page cut in two, side by side on a wide screen and one below the other on an upright one.
struct Halves {
    Box& First;
    Box& Second;
};
Halves PutHalves(Box& page);

// A panel with a line of text at its foot; gives back the room above that.
Box& PutCell(Ground ground, Vector2 size, std::string caption);

// A text that stays below an object of the world, that many of its units from the object's middle.
void PutCaption(Ground ground, GameObject& object, float distance, std::string text);

}  // namespace Engine
