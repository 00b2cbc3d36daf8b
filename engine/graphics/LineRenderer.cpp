/*
 * Rebuilds the mesh from the points at each draw, so changes to them show at once.
 */
#include "engine/graphics/LineRenderer.h"

#include "engine/graphics/Painter.h"
#include "engine/scene/GameObject.h"

namespace Engine {

void LineRenderer::Draw(Painter& painter) {
    Look.Build(Points, mesh);
    painter.Draw(Object().ToWorld(), mesh, Look.Picture.get(), {}, Material);
}

}  // namespace Engine
