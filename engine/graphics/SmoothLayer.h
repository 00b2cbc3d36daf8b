#pragma once

#include <array>
#include <cstdint>

#include "engine/core/Geometry.h"

namespace Engine {

// A sheet over the screen on which edges are smooth and shapes can be cut out.
//
// Each pixel has several samples here, and a stencil, which makes drawing many times slower where
// there is no graphics card. So only what needs it is drawn here, and laid onto the rest as a picture.
class SmoothLayer {
public:
    SmoothLayer() = default;
    ~SmoothLayer();
    SmoothLayer(const SmoothLayer&) = delete;
    SmoothLayer& operator=(const SmoothLayer&) = delete;

    // Draws on it from now on; what was there before is gone when it has to grow.
    void Use(Vector2 size);
    void ClearStencil(const Rect& area);

    // Empties that area, in whole pixels, and returns the texture on which its picture now lies.
    std::uint32_t Take(const Rect& area);
    Vector2 Size() const { return size; }

private:
    void Free();

    Vector2 size;
    std::uint32_t drawn = 0;
    std::uint32_t finished = 0;
    std::uint32_t texture = 0;
    std::array<std::uint32_t, 2> buffers = {};
};

}  // namespace Engine
