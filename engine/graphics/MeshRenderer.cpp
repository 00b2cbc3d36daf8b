/*
 * Hands the mesh and its look to the painter unchanged, placed by the object's matrix.
 */
#include "engine/graphics/MeshRenderer.h"

#include "engine/graphics/Painter.h"
#include "engine/scene/GameObject.h"

namespace Engine {

void MeshRenderer::Draw(Painter& painter) {
    painter.Draw(Object().ToWorld(), Mesh, Picture.get(), Tint, Material);
}

}  // namespace Engine
