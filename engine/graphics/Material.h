#pragma once

#include <cstdint>

namespace Engine {

// Passes where (Reference & ReadMask) compares so to (what the buffer holds & ReadMask).
enum class StencilTest {
    Never = 1,
    Less = 2,
    Equal = 3,
    LessEqual = 4,
    Greater = 5,
    NotEqual = 6,
    GreaterEqual = 7,
    Always = 8,
};

// The stencil buffer remembers a number for each pixel of the screen: shapes that write it
// make a mask, and others are drawn only where the test passes.
struct Stencil {
    StencilTest Test = StencilTest::Always;
    std::uint8_t Reference = 0;
    std::uint8_t ReadMask = 255;
    // Leaves the reference wherever the shape is more than half opaque and the test passes.
    bool Writes = false;

    constexpr bool operator==(const Stencil&) const = default;
};

// How something is put on the screen.
struct Material {
    bool IsAdditive = false;  // adds light instead of covering
    bool Repeats = false;     // the picture begins again beyond its edge, for meshes whose uv leave it
    bool WritesColor = true;
    Engine::Stencil Stencil;
    int Queue = 3000;  // within a sorting layer, lower ones are drawn first

    constexpr bool operator==(const Material&) const = default;
};

}  // namespace Engine
