/*
 * Draws a picture's colours from a shuffled copy of the crayons, so no crayon is used twice.
 */
#include "games/paint/Paint_GameColor.h"

#include <algorithm>

#include "engine/core/Loop.h"

namespace App {

PaintColours Paint_GameColor::Draw() {
    auto crayons = Crayons;
    Loop::Current().GetRandom().Shuffle(crayons);
    PaintColours colours;
    std::copy_n(crayons.begin(), colours.size(), colours.begin());
    return colours;
}

}  // namespace App
