#pragma once

#include <array>
#include <cstdint>

#include "app/shell/Namespace.h"
#include "engine/core/Random.h"
#include "engine/graphics/Color.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/Look.h"

namespace App {

// The colours and hair styles that children in games can have. Their places in these lists are
// stored.
namespace LookColors {
inline constexpr std::array<std::uint32_t, 6> Eyes{0x235fb2, 0x0d6b3b, 0x4b3224, 0x5c2a68, 0x655b26, 0x494949};
inline constexpr std::array<std::uint32_t, 6> Skin{0xffcfa0, 0xffc58d, 0xffbd91, 0xcd7e49, 0x915533, 0x714025};
inline constexpr std::array<std::uint32_t, 9> Hair{0xfff54d, 0xf6931f, 0xd3aa1a, 0x543522, 0x141211,
                                                   0x8a8a8a, 0x009e52, 0xac2a2a, 0x007ce5};
inline constexpr std::array<std::uint32_t, 9> Top{0xb0f3ff, 0x37c852, 0x264f94, 0x9354c8, 0xff524e,
                                                  0xff569a, 0xfffd4d, 0xffffff, 0x1a1a1e};
inline constexpr std::array<std::uint32_t, 9> Bottom{0x9addff, 0x285baf, 0x9663ff, 0xfffd4d, 0xac2a2a,
                                                     0x8a8a8a, 0xf6931f, 0xc83ea6, 0x141211};
}  // namespace LookColors

// How a child in a game looks.
struct CharacterLook {
    static constexpr int HairStyleCount = 8;
    static constexpr int LogoCount = 9;

    bool IsBoy = false;
    int HairStyle = 0;
    Color Hair;
    Color Skin;
    Color Eyes;
    Color Top;
    Color Bottom;
    Color Shoes = Color::Rgb(0x1e2740);
    int Logo = -1;      // none
    Sprite Photo = {};  // in place of the drawn face

    static CharacterLook Randomise(Random& random);
};

// Fills a square of a page with the head of such a child.
void PutHead(Engine::Ground square, const CharacterLook& look);

}  // namespace App
