#pragma once

#include <cstdint>

#include "engine/core/Geometry.h"

namespace Engine {

enum class TextureUse {
    Shared,   // small images share a page
    Repeats,  // beyond its edge the image begins again
    Target,   // cameras draw into it
};

// Where a picture or a letter lies on the graphics card. Slots expire when their room is
// needed for something else; Textures knows.
struct TextureSlot {
    std::uint32_t Texture = 0;
    std::uint64_t Page = 0;  // never given twice
    Rect Area;               // from 0 to 1
    bool IsOpaque = false;
    Rect Seen{{0, 0}, {1, 1}};  // the part of it that has to be drawn
    bool HasClearEdge = false;
};

}  // namespace Engine
