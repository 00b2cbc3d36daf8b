/*
 * Turns a figure by the sign of its object's horizontal scale, and hands a sorting layer on to the
 * renderers below it.
 */
#include "engine/motion/Figure.h"

#include <cmath>

#include "engine/graphics/Renderer.h"
#include "engine/scene/GameObject.h"

namespace Engine {

void Figure::SetFacingLeft(bool isLeft) {
    float& width = Object().Transform.Scale.X;
    // Only the sign changes, so a width of 1.5 becomes -1.5 and asking twice for one side does no
    // harm.
    width = std::copysign(width, isLeft ? -1.0f : 1.0f);
}

bool Figure::IsFacingLeft() const {
    return Object().Transform.Scale.X < 0;
}

void Figure::SetSortingLayer(const std::string& layer) {
    for (Renderer* part : Object().GetBelow<Renderer>()) part->SortingLayer = layer;
}

}  // namespace Engine
