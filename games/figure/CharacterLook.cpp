/*
 * Draws random looks from the colour lists and paints the head of a look into a square of a page.
 * The head is a stack of pictures, each tinted with one colour of the look, so the order of
 * painting decides what covers what. A look with a photo shows that photo instead of the stack.
 */
#include "games/figure/CharacterLook.h"

#include <fmt/format.h>

#include "engine/graphics/Pictures.h"

namespace App {

namespace {

// The parts lie on a square that is larger than what is seen of a head.
constexpr Rect PartArea{{-0.15f, -0.12f}, {1.3f, 1.3f}};
// Given as corner and size in shares of the square; 0.356 and half of 0.289 make about 0.5, which
// centres the neck.
constexpr Rect NeckArea{{0.356f, 0.14f}, {0.289f, 0.289f}};
constexpr Rect PhotoArea{{0.08f, 0.08f}, {0.84f, 0.84f}};

constexpr int FrontLogo = 1;
// In place of white, which belongs to the ball.
constexpr Color PaleTop = Color::Rgb(0xacacac);

template <std::size_t Count>
Color Pick(const std::array<std::uint32_t, Count>& colors, Random& random) {
    // Relies on Range leaving out its upper end, for Count itself would be one past the last
    // colour.
    return Color::Rgb(colors[static_cast<std::size_t>(random.Range(0, static_cast<int>(Count)))]);
}

}  // namespace

// The fields are drawn in the order written, so moving or adding one changes every later draw from
// the same random numbers.
CharacterLook CharacterLook::Randomise(Random& random) {
    CharacterLook look{.IsBoy = random.Range(0, 2) == 1,
                       .HairStyle = random.Range(0, HairStyleCount),
                       .Hair = Pick(LookColors::Hair, random),
                       .Skin = Pick(LookColors::Skin, random),
                       .Eyes = Pick(LookColors::Eyes, random),
                       .Top = Pick(LookColors::Top, random),
                       .Bottom = Pick(LookColors::Bottom, random),
                       .Shoes = Pick(LookColors::Top, random),
                       .Logo = FrontLogo};
    // Only the top is replaced; shoes come from the same list and may stay white.
    if (look.Top == Colors::White) look.Top = PaleTop;
    return look;
}

void PutHead(Ground square, const CharacterLook& look) {
    const char* gender = look.IsBoy ? "boy" : "girl";
    const auto put = [&square](const Sprite& picture, Color tint, const Rect& area = PartArea) {
        square.Put<Image>(Engine::Part(area), picture, tint).CatchesTouches = false;
    };
    if (look.Photo) return put(look.Photo, Colors::White, PhotoArea);
    // The hair goes first, behind everything, and the fringe of the same style last, over the
    // face.
    put(GetPicture(fmt::format("figure/hair-{}-{}", gender, look.HairStyle)), look.Hair);
    // Otherwise long hair would hang below the chin like a beard.
    put(GetPicture("figure/neck"), look.Skin, NeckArea);
    put(GetPicture("figure/shoulders"), look.Top);
    put(GetPicture("figure/head"), look.Skin);
    put(GetPicture("figure/eyes"), look.Eyes);
    put(GetPicture(fmt::format("figure/face-{}", gender)), Colors::White);
    put(GetPicture(fmt::format("figure/fringe-{}-{}", gender, look.HairStyle)), look.Hair);
}

}  // namespace App
