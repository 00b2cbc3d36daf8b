#pragma once

#include <memory>

#include "engine/graphics/Color.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/Picture.h"
#include "engine/graphics/Renderer.h"

namespace Engine {

// Shows a mesh at its object's place, filled with a picture or plain.
class MeshRenderer final : public Renderer {
public:
    Engine::Mesh Mesh;
    std::shared_ptr<const Engine::Picture> Picture;
    Color Tint;

    void Draw(Painter& painter) override;
};

}  // namespace Engine
